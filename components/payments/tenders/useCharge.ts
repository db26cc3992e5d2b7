import { useEffect, useRef, useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import type { CardTenderEntry } from '../../../app/services/checkout/paying/entries';
import { sentenceOf } from '../../../app/services/failure';
import { messageOf } from '../../../app/shared/fields';
import { hideErrorToast, hideToast, showToast } from '../../../app/store/toasts';
import type { TranslationKey } from '../../../locales/types';
import { inTime } from '../../../platform/timeLimit';
import { Charge, EarlierChargeHeldError } from './charge';
import type { CardTenderDialogProps } from './props';

type Host = Omit<CardTenderDialogProps, 'visible' | 'remainingAmount' | 'includeServiceFee'>;

/** Without a network or an answer of the reader a release takes long; the payment dialog then goes on with it. */
const LONGEST_WAIT_MS = 3_000;

/** The charge of a card dialog: one at a time, which may be cancelled at any moment. */
export function useCharge(
  { updateActiveIntent, cancelActiveIntent, onPaymentSuccess, onClose }: Host,
  { logName, unknownError }: { logName: string; unknownError: TranslationKey },
) {
  const { t } = useI18n();
  const [step, setStep] = useState<'charging' | 'cancelling' | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const running = useRef<Charge | null>(null);
  const isLeaving = useRef(false);
  // Without the dialog nobody waits for the card.
  useEffect(() => () => running.current?.cancel(), []);

  const tellFailure = (error: unknown) => {
    const isHeld = error instanceof EarlierChargeHeldError;
    const text = isHeld ? t('payment.notReleasedText') : sentenceOf(error, t, unknownError);
    if (!isHeld) console.error(`[${logName}] Payment failed:`, messageOf(error));
    setFailure(text);
    showToast('error', t(isHeld ? 'payment.notReleasedTitle' : 'payments.toasts.paymentFailedTitle'), text);
  };

  const charge = async (takeMoney: (charge: Charge) => Promise<CardTenderEntry>) => {
    if (running.current || isLeaving.current) return;
    const attempt = new Charge({ updateActiveIntent, cancelActiveIntent });
    running.current = attempt;
    // The failure of the last try would read like one of this.
    hideToast();
    setFailure(null);
    setStep('charging');
    try {
      const entry = await attempt.run(takeMoney);
      running.current = null;
      if (!entry) return;
      updateActiveIntent();
      onPaymentSuccess(entry);
      onClose();
    } catch (error) {
      running.current = null;
      setStep(null);
      tellFailure(error);
    }
  };

  const cancel = async (stopDevice?: () => Promise<unknown>) => {
    if (isLeaving.current) return;
    isLeaving.current = true;
    running.current?.cancel();
    setStep('cancelling');
    hideErrorToast();
    // At once: after a reader that is slow to stop, it would release the next card.
    const released = Promise.all([cancelActiveIntent(), stopDevice?.()]);
    // The payment dialog shows a card that could not be released, and starts no other charge until it is.
    await inTime(released, LONGEST_WAIT_MS).catch(() => {});
    onClose();
  };

  return { step, failure, charge, cancel };
}
