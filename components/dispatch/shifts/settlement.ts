import type { DriverShift } from '../../../app/data/types';
import { sampleOf } from '../../../app/i18n/sampleOf';
import { type Translate, translate } from '../../../app/i18n/translate';
import type { OrderView } from '../../../app/services/orders/types';
import { formatCents } from '../../../app/shared/formatters';

export type SettlementCase = 'floatHeld' | 'driverOwes' | 'restaurantOwes' | 'even';

/** Who hands money to whom at the end of a shift. */
export function settlementOf(shift: Partial<DriverShift>): { kind: SettlementCase; amount: string } {
  const amount = formatCents(Math.abs(shift.net_settlement_cents ?? 0));
  const hasOnlyFloat = !shift.total_cash_orders_collected_cents && (shift.starting_cash_float_cents ?? 0) > 0;
  if (shift.settlement_direction === 'DRIVER_PAYS_RESTAURANT') {
    return { kind: hasOnlyFloat ? 'floatHeld' : 'driverOwes', amount };
  }
  const isOwedToDriver = shift.settlement_direction === 'RESTAURANT_PAYS_DRIVER';
  return { kind: isOwedToDriver ? 'restaurantOwes' : 'even', amount };
}

const SUMMARIES = {
  floatHeld: 'dispatch.confirmSettle.returnFloat',
  driverOwes: 'dispatch.confirmSettle.collectCash',
  restaurantOwes: 'dispatch.confirmSettle.payDriver',
  even: 'dispatch.confirmSettle.even',
} as const;

export function settleMessage(shift: DriverShift, t: Translate = translate): string {
  const driver = shift.driver?.name || t('common.roles.driver');
  const { kind, amount } = settlementOf(shift);
  const summary = t(SUMMARIES[kind], { amount, driver });
  return t('dispatch.confirmSettle.message', { driver, count: shift.total_deliveries ?? 0, summary });
}

const LISTED_ORDERS = 8;

/** What the driver may still get for the orders whose card is only held; nothing without such orders. */
export function tipsToCome(heldOrders: readonly OrderView[], t: Translate): string {
  const codes = heldOrders.map(({ orderCode }) => orderCode);
  return codes.length > 0 ? t('fleet.cardsHeld', { codes: sampleOf(codes, LISTED_ORDERS, t) }) : '';
}
