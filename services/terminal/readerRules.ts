import { type NumberLike, readCents } from '../../app/shared/numbers';
import type { CollectParams, ReaderPaymentIntent, TerminalReader } from '../../platform/readerRecords';

/** @public Named here for other programs. */
export type { ReaderDisplayCart } from '../../platform/readerRecords';
/** @public Named here for other programs. */
export { buildReaderDisplayCart, type ReaderCart } from './displayCart';

const WITH_SCREEN: ReadonlySet<unknown> = new Set([
  'wisePosE',
  'wisePosEDevkit',
  'stripeS700',
  'stripeS700Devkit',
  'stripeS710',
  'stripeS710Devkit',
]);
const WITH_KEYPAD: ReadonlySet<unknown> = new Set(['wisePad3', 'wisePad3s']);

/** Whether the reader has a screen that shows the customer the order. */
export function isSmartScreenReader(reader: TerminalReader | null | undefined): boolean {
  return WITH_SCREEN.has(reader?.deviceType);
}

/** Whether the reader can ask the customer for a tip. */
export function supportsOnReaderTipping(reader: TerminalReader | null | undefined): boolean {
  return isSmartScreenReader(reader) || WITH_KEYPAD.has(reader?.deviceType);
}

/** How the reader asks for the card: with or without a tip, and a tip on which part of the charge. */
export function buildCollectPaymentMethodParams({
  paymentIntent,
  connectedReader = null,
  totalChargeCents = 0,
  tipEligibleAmountCents = null,
  skipTipping = false,
}: {
  paymentIntent: ReaderPaymentIntent;
  connectedReader?: TerminalReader | null;
  totalChargeCents?: NumberLike;
  tipEligibleAmountCents?: NumberLike;
  skipTipping?: boolean;
}): CollectParams {
  if (!supportsOnReaderTipping(connectedReader)) return { paymentIntent };
  if (skipTipping) return { paymentIntent, skipTipping };
  const tipEligibleAmount = readCents(tipEligibleAmountCents);
  const isPart = tipEligibleAmount > 0 && tipEligibleAmount < readCents(totalChargeCents);
  return { paymentIntent, skipTipping, ...(isPart && { tipEligibleAmount }) };
}

/** The tip that the customer added on the reader, and what the card was charged with it. */
export function extractTerminalTipCents({
  processedIntent = null,
  collectedIntent = null,
  preTipChargeCents = 0,
}: {
  processedIntent?: ReaderPaymentIntent | null;
  collectedIntent?: ReaderPaymentIntent | null;
  preTipChargeCents?: NumberLike;
}): { tipCents: number; finalChargedCents: number } {
  const chargeCents = readCents(preTipChargeCents);
  const { amountCapturable, amountReceived, amount } = processedIntent ?? {};
  const finalCents = readCents(amountCapturable || amountReceived || amount);
  const tipCents =
    readCents(processedIntent?.amountDetails?.tip?.amount) ||
    readCents(processedIntent?.amountTip || collectedIntent?.amountTip) ||
    (chargeCents && Math.max(0, finalCents - chargeCents));
  return { tipCents, finalChargedCents: Math.max(chargeCents + tipCents, finalCents) };
}
