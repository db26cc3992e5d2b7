import type { Id } from '../../data/types';
import { translate } from '../../i18n/translate';
import { isRecord, textOf } from '../../shared/fields';
import { readQuantity, readWhole } from '../../shared/numbers';
import type { OrderViewModifier } from './types';

type Entry = Record<string, unknown>;

const isId = (value: unknown): value is Id =>
  typeof value === 'number' || (typeof value === 'string' && value !== '');

/** The first of the names under which an entry keeps an id. */
const idAt = (entry: Entry, ...names: string[]): Id | undefined =>
  names.map((name) => entry[name]).find(isId);

/** "12_Large" is an option of the group 12; a text that starts with the separator names no group. */
export function splitOptionId(text: string): { groupId?: string; name: string } {
  const separator = text.indexOf('_');
  return separator > 0
    ? { groupId: text.slice(0, separator), name: text.slice(separator + 1) }
    : { name: text };
}

function priced(entry: Entry, name: string, groupId: Id | undefined): OrderViewModifier {
  const cents = readWhole(entry.price_cents ?? entry.price);
  return {
    id: idAt(entry, 'id') ?? null,
    name,
    price: cents,
    price_cents: cents,
    quantity: readQuantity(entry.quantity ?? entry.qty),
    ...(groupId !== undefined && { group_id: groupId }),
  };
}

/** Orders from elsewhere list options as "1* Extra cheese". */
const unpriced = (id: string | null, text: string, groupId: Id | undefined): OrderViewModifier => ({
  ...priced({}, text.replace(/^1\*/, '').trim(), groupId),
  id,
});

function readGroup(group: Entry, options: readonly unknown[]): OrderViewModifier[] {
  const groupId = idAt(group, 'group_id', 'groupId', 'id');
  return options.flatMap((option) => {
    if (typeof option === 'string') return unpriced(null, option, groupId);
    if (!isRecord(option)) return [];
    const name = textOf(option.name) || translate('common.modifier');
    return priced(option, name, idAt(option, 'group_id', 'groupId', 'modifier_id') ?? groupId);
  });
}

function readEntry(entry: unknown): OrderViewModifier[] {
  if (typeof entry === 'string' && entry) {
    const { groupId, name } = splitOptionId(entry);
    return [unpriced(entry, name, groupId)];
  }
  if (!isRecord(entry)) return [];
  if (Array.isArray(entry.items)) return readGroup(entry, entry.items);
  const name = textOf(entry.name);
  return name ? [priced(entry, name, idAt(entry, 'group_id', 'groupId', 'modifier_id'))] : [];
}

/** The options of a stored line as one flat list, whatever wrote them: this app, older ones or the web shop. */
export const readStoredModifiers = (modifiers: unknown): OrderViewModifier[] =>
  Array.isArray(modifiers) ? modifiers.flatMap(readEntry) : [];
