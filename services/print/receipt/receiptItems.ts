import { at, firstText, listAt } from '../../../app/shared/fields';
import { bold, columnLine, escapeMarkup, type PrintMarkup } from '../markup';
import { leftText, moneyOfCents, slipText } from '../slipLines';
import { nameOf, type OrderLineRecord, quantityOf } from './orderFields';

/** A group's own name is left out: what was chosen in it says enough. */
function modifierNames(modifiers: unknown): string[] {
  if (!Array.isArray(modifiers)) return [];
  return modifiers
    .flatMap((modifier: unknown) =>
      Array.isArray(at(modifier, 'items')) ? listAt(modifier, 'items') : [modifier],
    )
    .map((modifier) => firstText(modifier, at(modifier, 'name'), at(modifier, 'title')))
    .filter(Boolean);
}

export function receiptItem(line: OrderLineRecord, toCents: (amount: unknown) => number): PrintMarkup {
  const quantity = quantityOf(line);
  const amount = toCents(line.price ?? line.unit_price ?? 0) * quantity;
  const note = firstText(line.special_instructions, line.instructions, line.notes);
  return [
    columnLine(bold(escapeMarkup(`${quantity}x ${nameOf(line)}`)), moneyOfCents(amount)),
    ...modifierNames(line.modifiers ?? line.selectedModifiers).map((name) => leftText(`  + ${name}`)),
    note ? leftText(`  * ${slipText('itemNote', { note })}`) : '',
  ].join('');
}
