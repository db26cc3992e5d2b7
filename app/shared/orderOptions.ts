import type { Id } from '../data/types';
import { translate } from '../i18n/translate';
import { isRecord, textOf } from './fields';
import { readQuantity, readWhole } from './numbers';

/** An option of a dish as an order keeps it; both prices are the same cents. */
export interface OrderOption {
  id: Id | null;
  name: string;
  price: number;
  price_cents: number;
  quantity: number;
  group_id?: Id | null;
}

/** "12_Large" is an option of the group 12; a text that starts with the separator names no group. */
export function splitOptionId(text: string): { groupId?: string; name: string } {
  const separator = text.indexOf('_');
  return separator > 0
    ? { groupId: text.slice(0, separator), name: text.slice(separator + 1) }
    : { name: text };
}

type Entry = Record<string, unknown>;

const isId = (value: unknown): value is Id =>
  typeof value === 'number' || (typeof value === 'string' && value !== '');

/** The first of the names under which an entry keeps an id. */
const idAt = (entry: Entry, ...names: string[]): Id | undefined =>
  names.map((name) => entry[name]).find(isId);

/** `ownGroup` is that of the list in which the option stands. */
export function readStoredOption(entry: Entry, name = textOf(entry.name), ownGroup?: Id): OrderOption {
  const cents = readWhole(entry.price_cents ?? entry.price);
  const groupId = idAt(entry, 'group_id', 'groupId', 'modifier_id') ?? ownGroup;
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
const readText = (id: string | null, text: string, groupId: Id | undefined): OrderOption =>
  readStoredOption({ id }, text.replace(/^1\*/, '').trim(), groupId);

function readGroup(group: Entry, options: readonly unknown[]): OrderOption[] {
  const groupId = idAt(group, 'group_id', 'groupId', 'id');
  return options.flatMap((option) => {
    if (typeof option === 'string') return readText(null, option, groupId);
    if (!isRecord(option)) return [];
    return readStoredOption(option, textOf(option.name) || translate('common.modifier'), groupId);
  });
}

function readEntry(entry: unknown): OrderOption[] {
  if (typeof entry === 'string' && entry) {
    const { groupId, name } = splitOptionId(entry);
    return [readText(entry, name, groupId)];
  }
  if (!isRecord(entry)) return [];
  if (Array.isArray(entry.items)) return readGroup(entry, entry.items);
  return textOf(entry.name) ? [readStoredOption(entry)] : [];
}

/** The options of an order's line as one flat list, in whatever form this app, an older one or the web shop wrote them. */
export const readStoredModifiers = (modifiers: unknown): OrderOption[] =>
  Array.isArray(modifiers) ? modifiers.flatMap(readEntry) : [];
