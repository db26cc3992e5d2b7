import { optionText, type ReceiptLine } from '../../receiptRules';
import { bold, columnLine, escapeMarkup } from '../markup';
import { leftText, moneyOfCents, slipText } from '../slipLines';
import type { PrintMarkup } from '../types';
import { dishText } from './orderFields';

export function receiptItem(line: ReceiptLine): PrintMarkup {
  // A group's own name is left out: what was chosen in it says enough.
  const options = line.options.flatMap((option) => option.members ?? [option]).filter(({ name }) => name);
  return [
    columnLine(bold(escapeMarkup(dishText(line))), moneyOfCents(line.amountCents)),
    ...options.map((option) => leftText(`  + ${optionText(option)}`)),
    line.note ? leftText(`  * ${slipText('itemNote', { note: line.note })}`) : '',
  ].join('');
}
