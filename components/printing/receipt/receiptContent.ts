import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { labelled } from '../../../app/i18n/labelled';
import { at, firstText } from '../../../app/shared/fields';
import { formatCents, formatOrderCode, formatUsPhone } from '../../../app/shared/formatters';
import { type NumberLike, readWhole } from '../../../app/shared/numbers';
import { formatUsDateTime } from '../../../app/utils/money';
import { formatRestaurantHeader, type RestaurantRecord } from '../../../services/print/restaurantHeader';
import type { ReceiptOrderRecord } from '../../../services/receiptOrder';
import {
  resolveReceiptCashTender,
  resolveReceiptPaymentMethod,
  resolveReceiptPaymentStatus,
  resolveReceiptPartialRefund,
} from '../../../services/receiptPayment';
import { resolveReceiptCustomerPhone, resolveReceiptDeliveryAddress } from '../../../services/receiptRules';
import { describeItems, type ReceiptItem } from './receiptItems';

interface BadgeStyle {
  color: string;
  background: string;
}

const GREEN: BadgeStyle = { color: '#047857', background: '#D1FAE5' };
const AMBER: BadgeStyle = { color: '#B45309', background: '#FEF3C7' };
const ORANGE: BadgeStyle = { color: '#C2410C', background: '#FFEDD5' };
const RED: BadgeStyle = { color: '#B91C1C', background: '#FEE2E2' };
const INDIGO: BadgeStyle = { color: '#4338CA', background: '#E0E7FF' };

export interface ReceiptRow {
  label: string;
  value: string;
  badge?: BadgeStyle;
  isStrong?: boolean;
  /** Follows the value on the screen; the customer's copy leaves it out. */
  forStaff?: string;
}

/** A receipt as the screen and the document show it: the same facts in the same order. */
export interface ReceiptContent {
  orderCode: string;
  createdAt: string;
  restaurant: { name: string; address: string; phone: string; email: string };
  rows: ReceiptRow[];
  items: ReceiptItem[];
  totals: ReceiptRow[];
  grandTotal: string;
  /** What was handed over and what was given back. */
  settlement: ReceiptRow[];
}

type Language = Pick<
  I18nContextValue,
  't' | 'formatOrderStatus' | 'formatFulfillmentType' | 'formatPaymentMethod'
>;

const getFulfillmentType = (order: ReceiptOrderRecord): string =>
  (order.fulfillment_type || order.fulfillmentType || 'pickup').toLowerCase();

function getFulfillmentStyle(type: string): BadgeStyle {
  if (type === 'dine-in' || type === 'dine_in') return INDIGO;
  return type === 'delivery' ? ORANGE : GREEN;
}

function describePaymentStatus(order: ReceiptOrderRecord, { t, formatOrderStatus }: Language) {
  const status = resolveReceiptPaymentStatus(order);
  if (status === 'paid') return { value: t('orders.receipt.statusPaid'), badge: GREEN };
  if (status === 'pending') return { value: t('orders.receipt.statusPending'), badge: AMBER };
  return { value: formatOrderStatus(status).toUpperCase(), badge: RED };
}

function describeOrder(order: ReceiptOrderRecord, language: Language): ReceiptRow[] {
  const { t, formatOrderStatus, formatFulfillmentType, formatPaymentMethod } = language;
  const type = getFulfillmentType(order);
  const rows: ReceiptRow[] = [
    { label: t('orders.receipt.orderNumber'), value: orderCodeOf(order) },
    { label: t('orders.receipt.date'), value: formatUsDateTime(order.createdAt) },
    {
      label: t('orders.receipt.type'),
      value: formatFulfillmentType(type, order.table_number ?? order.tableNumber),
      badge: getFulfillmentStyle(type),
    },
    { label: t('orders.receipt.payment'), value: formatPaymentMethod(resolveReceiptPaymentMethod(order)) },
    {
      label: t('orders.receipt.paymentStatus'),
      ...describePaymentStatus(order, language),
    },
    { label: t('orders.receipt.status'), value: order.status ? formatOrderStatus(order.status) : '' },
    {
      label: t('orders.receipt.customer'),
      value: order.isWalkInCustomer ? t('common.walkInCustomer') : (order.customerName ?? ''),
    },
    { label: t('orders.receipt.phone'), value: formatUsPhone(resolveReceiptCustomerPhone(order)) },
    { label: t('orders.receipt.address'), value: resolveReceiptDeliveryAddress(order) },
    {
      label: t('orders.receipt.driver'),
      value: firstText(order.driverName, at(order.assignment, 'driver', 'name')),
      ...(order.driverPhone && { forStaff: ` · ${formatUsPhone(order.driverPhone)}` }),
    },
    {
      label: t('orders.receipt.delivered'),
      value: order.deliveredAt ? formatUsDateTime(order.deliveredAt) : '',
    },
    {
      label: t('orders.receipt.notes'),
      value: order.deliveryInstructions || order.notes || order.instructions || '',
    },
  ];
  return rows.filter(({ value }) => value);
}

function describeTotals(order: ReceiptOrderRecord, { t }: Language): ReceiptRow[] {
  const amounts: [label: string, cents: NumberLike, sign?: string][] = [
    [t('orders.receipt.subtotal'), order.subtotal],
    [t('orders.receipt.tax'), order.tax],
    [t('orders.receipt.deliveryFee'), order.deliveryFee],
    [t('orders.receipt.serviceFee'), order.serviceFee],
    [t('orders.receipt.processingFee'), order.processingFeeCents ?? order.processing_fee_cents],
    [t('orders.receipt.discount'), order.discount, '-'],
    [t('orders.receipt.tip'), order.tip],
  ];
  return amounts
    .filter(([, cents]) => readWhole(cents) > 0)
    .map(([label, cents, sign = '']) => ({ label, value: sign + formatCents(cents) }));
}

function describeSettlement(order: ReceiptOrderRecord, { t, formatOrderStatus }: Language): ReceiptRow[] {
  const refundCents = resolveReceiptPartialRefund(order);
  const tender = resolveReceiptCashTender(order);
  const refund = {
    label: labelled(formatOrderStatus('refunded')),
    value: formatCents(-refundCents),
    isStrong: true,
  };
  return [
    ...(refundCents > 0 ? [refund] : []),
    ...(tender
      ? [
          { label: t('orders.receipt.cashReceived'), value: formatCents(tender.receivedCents) },
          { label: t('orders.receipt.changeBack'), value: formatCents(tender.changeCents), isStrong: true },
        ]
      : []),
  ];
}

const orderCodeOf = (order: ReceiptOrderRecord): string =>
  firstText(order.orderCode) || formatOrderCode(order);

/** All amounts of the order are cents. */
export function describeReceipt(
  order: ReceiptOrderRecord,
  restaurant: RestaurantRecord | null | undefined,
  language: Language,
): ReceiptContent {
  const { t } = language;
  const { name, address, phone } = formatRestaurantHeader(restaurant);
  return {
    orderCode: orderCodeOf(order),
    createdAt: formatUsDateTime(order.createdAt),
    restaurant: {
      name,
      address,
      phone: phone && t('orders.receipt.tel', { phone }),
      email: restaurant?.email ?? '',
    },
    rows: describeOrder(order, language),
    items: describeItems(order, t),
    totals: describeTotals(order, language),
    grandTotal: formatCents(order.totalAmount ?? order.total ?? 0),
    settlement: describeSettlement(order, language),
  };
}
