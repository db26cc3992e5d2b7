import { formatOrderCode } from '../../../app/shared/formatters';
import { formatUsTime } from '../../../app/utils/money';
import type { ReceiptOrderRecord } from '../../receiptOrder';
import { optionText, type ReceiptLine, readReceiptLines } from '../../receiptRules';
import { bold, escapeMarkup, leftLine, thickRule, thinRule } from '../markup';
import type { RestaurantRecord } from '../restaurantHeader';
import { boldBig, boldTall, centerText, entry, leftText, slipText } from '../slipLines';
import type { PrintMarkup } from '../types';
import { dishText, guestOf, orderTypeLabel } from './orderFields';

function kitchenItem(line: ReceiptLine, lineWidth: number): PrintMarkup {
  return [
    leftText(dishText(line), boldTall),
    ...line.options
      .filter(({ name }) => name)
      .map((option) => leftLine(`   >> ${bold(escapeMarkup(optionText(option)))}`)),
    line.note ? leftText(`   ** ${slipText('kitchenNote', { note: line.note })} **`) : '',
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
    ...readReceiptLines(order).map((line) => kitchenItem(line, lineWidth)),
  ].join('');
}
