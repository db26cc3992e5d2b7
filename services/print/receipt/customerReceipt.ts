import { formatOrderStatusStatic, formatPaymentMethodStatic } from '../../../app/i18n/formatters';
import { labelled } from '../../../app/i18n/labelled';
import { translate } from '../../../app/i18n/translate';
import { at, comparable, firstText } from '../../../app/shared/fields';
import { formatOrderCode, formatUsPhone } from '../../../app/shared/formatters';
import { readCents } from '../../../app/shared/numbers';
import { TERMINAL_ORDER_STATUSES } from '../../../app/shared/vocab';
import { formatUsDateTime } from '../../../app/utils/money';
import type { ReceiptOrderRecord } from '../../receiptOrder';
import {
  type ReceiptPaymentStatus,
  resolveReceiptCashTender,
  resolveReceiptPaymentMethod,
  resolveReceiptPaymentStatus,
  resolveReceiptPartialRefund,
} from '../../receiptPayment';
import {
  readReceiptLines,
  receiptAmountReader,
  resolveReceiptCustomerPhone,
  resolveReceiptDeliveryAddress,
  resolveReceiptFulfillmentRecord,
} from '../../receiptRules';
import { bold, thickRule, thinRule } from '../markup';
import { contactLines, formatRestaurantHeader, type RestaurantRecord } from '../restaurantHeader';
import {
  boldBig,
  boldTall,
  centerText,
  entry,
  leftText,
  moneyOfCents,
  slipText,
  strongEntry,
} from '../slipLines';
import type { PrintMarkup } from '../types';
import { guestOf, orderTypeLabel, orderTypeOf } from './orderFields';
import { receiptItem } from './receiptItems';

const USUAL_LINE_WIDTH = 42;

export interface OrderReceipt {
  markup: PrintMarkup;
  orderCode: string;
  /** The method as a word, not as a text: it decides about the cash drawer. */
  rawPaymentMethod: string;
}

function statusText(status: ReceiptPaymentStatus): string {
  if (status === 'paid') return slipText('paymentStatusPaid');
  if (status === 'pending') return slipText('paymentStatusPending');
  return formatOrderStatusStatic(status).toUpperCase();
}

const isDelivery = (order: ReceiptOrderRecord) => comparable(orderTypeOf(order)) === 'delivery';

function deliveryLines(order: ReceiptOrderRecord): PrintMarkup[] {
  const address = resolveReceiptDeliveryAddress(order);
  const driver = firstText(order.driverName, at(order.assignment, 'driver', 'name'));
  const notes = order.deliveryInstructions || order.notes || order.instructions;
  return [
    address ? leftText(slipText('addressLabel', { address })) : '',
    driver ? entry(slipText('driverLabel'), driver) : '',
    notes ? leftText(slipText('notesLabel', { notes })) : '',
  ];
}

function amountLines(order: ReceiptOrderRecord): PrintMarkup[] {
  const toCents = receiptAmountReader(order);
  const fee = order.deliveryFee ?? order.delivery_fee ?? resolveReceiptFulfillmentRecord(order)?.fee;
  const always = [
    [slipText('subtotalLabel'), toCents(order.subtotal ?? order.subTotal)],
    [slipText('salesTaxLabel'), toCents(order.tax ?? order.salesTax)],
  ] as const;
  const whenCharged = [
    [slipText('deliveryFeeLabel'), toCents(fee)],
    [slipText('serviceFeeLabel'), toCents(order.serviceFee ?? order.service_fee)],
    [slipText('processingFeeLabel'), readCents(order.processing_fee_cents ?? order.processingFeeCents)],
    [translate('orders.receipt.discount'), toCents(order.discount), '-'],
    [slipText('tipLabel'), toCents(order.tip)],
  ] as const;
  return [...always, ...whenCharged.filter(([, cents]) => cents > 0)].map(([label, cents, sign = '']) =>
    entry(label, sign + moneyOfCents(cents)),
  );
}

function refundLine(order: ReceiptOrderRecord): PrintMarkup {
  const cents = resolveReceiptPartialRefund(order);
  return cents > 0
    ? strongEntry(labelled(formatOrderStatusStatic('refunded')), `-${moneyOfCents(cents)}`)
    : '';
}

function cashLines(order: ReceiptOrderRecord): PrintMarkup[] {
  const tender = resolveReceiptCashTender(order);
  if (!tender) return [];
  return [
    entry(slipText('cashReceivedLabel'), moneyOfCents(tender.receivedCents)),
    strongEntry(slipText('changeBackLabel'), moneyOfCents(tender.changeCents)),
  ];
}

/** Tells the driver at the door whether there is money to collect. */
function paymentBanner(order: ReceiptOrderRecord, totalCents: number, lineWidth: number): PrintMarkup {
  const status = resolveReceiptPaymentStatus(order);
  if (status === 'paid' || status === 'refunded') return centerText(`*** ${statusText(status)} ***`, bold);
  if (TERMINAL_ORDER_STATUSES.includes(order.status ?? '')) return '';
  const banner = slipText('paymentPendingCollectBanner', { amount: (totalCents / 100).toFixed(2) });
  // On narrow paper the amount stays with the word that asks for it.
  const lines = banner.length > lineWidth ? banner.split(' - ') : [banner];
  return lines.map((line) => centerText(line, bold)).join('');
}

export function buildOrderReceiptMarkup(
  order: ReceiptOrderRecord,
  restaurant?: RestaurantRecord | null,
  options?: { lineWidth?: number } | null,
): OrderReceipt {
  const lineWidth = options?.lineWidth || USUAL_LINE_WIDTH;
  const header = formatRestaurantHeader(restaurant);
  const orderCode = formatOrderCode(order);
  const rawPaymentMethod = resolveReceiptPaymentMethod(order);
  const phone = formatUsPhone(resolveReceiptCustomerPhone(order));
  const toCents = receiptAmountReader(order);
  const totalCents = toCents(order.totalAmount ?? order.total);
  const createdAt = order.createdAt || order.created_at || new Date();

  // A sale without a network has no number yet.
  const heading = slipText('orderHeader', { code: orderCode, fulfillment: orderTypeLabel(order) });
  const markup = [
    centerText(header.name, boldBig),
    ...contactLines(header),
    thickRule(lineWidth),
    centerText(heading.replace(/\s+/g, ' '), boldTall),
    thinRule(lineWidth),
    entry(slipText('dateLabel'), formatUsDateTime(createdAt)),
    entry(slipText('customerLabel'), guestOf(order)),
    phone ? entry(slipText('phoneLabel'), phone) : '',
    entry(slipText('paymentLabel'), formatPaymentMethodStatic(rawPaymentMethod).toUpperCase(), bold),
    entry(slipText('paymentStatusLabel'), statusText(resolveReceiptPaymentStatus(order)), bold),
    ...(isDelivery(order) ? deliveryLines(order) : []),
    thinRule(lineWidth),
    ...readReceiptLines(order).map(receiptItem),
    thinRule(lineWidth),
    ...amountLines(order),
    thickRule(lineWidth),
    strongEntry(slipText('totalLabel'), moneyOfCents(totalCents), boldTall),
    refundLine(order),
    ...cashLines(order),
    isDelivery(order) ? paymentBanner(order, totalCents, lineWidth) : '',
    thickRule(lineWidth),
    centerText(slipText('thankYou'), bold),
  ].join('');
  return { markup, orderCode, rawPaymentMethod };
}
