import { at, firstText } from '../../../app/shared/fields';
import { formatOrderCode } from '../../../app/shared/formatters';
import { formatUsTime } from '../../../app/utils/money';
import type { ReceiptOrderRecord } from '../../receiptRules';
import { bold, escapeMarkup, leftLine, thickRule, thinRule, type PrintMarkup } from '../markup';
import type { RestaurantRecord } from '../restaurantHeader';
import { boldBig, boldTall, centerText, entry, leftText, slipText } from '../slipLines';
import {
  guestOf,
  nameOf,
  orderLinesOf,
  orderTypeLabel,
  type OrderLineRecord,
  quantityOf,
} from './orderFields';

function kitchenItem(line: OrderLineRecord, lineWidth: number): PrintMarkup {
  const modifiers = Array.isArray(line.modifiers) ? line.modifiers : [];
  const note = firstText(line.special_instructions, line.instructions);
  return [
    leftText(`${quantityOf(line)}x ${nameOf(line)}`, boldTall),
    ...modifiers
      .map((modifier: unknown) => firstText(modifier, at(modifier, 'name')))
      .filter(Boolean)
      .map((name) => leftLine(`   >> ${bold(escapeMarkup(name))}`)),
    note ? leftText(`   ** ${slipText('kitchenNote', { note })} **`) : '',
    thinRule(lineWidth),
  ].join('');
}

/** What the kitchen needs to cook: no prices. */
export function buildKitchenTicketMarkup(
  order: ReceiptOrderRecord,
  restaurant: RestaurantRecord | null | undefined,
  lineWidth: number,
): PrintMarkup {
  const notes = order.deliveryInstructions || order.instructions || order.notes;
  return [
    centerText(slipText('kitchenTicketBanner'), boldBig),
    centerText(order.station || restaurant?.name || slipText('mainKitchen'), bold),
    thickRule(lineWidth),
    centerText(slipText('kitchenOrderHeader', { code: formatOrderCode(order) }), boldBig),
    centerText(`[ ${orderTypeLabel(order)} ]`, boldTall),
    entry(slipText('timeLabel'), formatUsTime(new Date())),
    entry(slipText('guestLabel'), guestOf(order), bold),
    notes ? leftText(slipText('notesLabel', { notes }), bold) : '',
    thickRule(lineWidth),
    ...orderLinesOf(order).map((line) => kitchenItem(line, lineWidth)),
  ].join('');
}
