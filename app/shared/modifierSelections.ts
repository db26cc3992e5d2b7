import { isRecord, textOf } from './fields';
import { type ModifierChoice, type ModifierGroup } from './modifierGroups';
import { readQuantity } from './numbers';

/** One selected option, whatever shape it came in. */
export interface ModifierSelection {
  raw: unknown;
  /** Empty when the selection names no group. */
  groupKey: string;
  choice: ModifierChoice;
  quantity: number;
  /** What messages call the option. */
  label: string;
  notInGroup: (groupName: string) => string;
}

/** "12_Large" or "12-Large": a group and its option. A text without a separator is an option alone. */
function readText(text: string): ModifierSelection {
  const underscore = text.indexOf('_');
  const separator = underscore > 0 ? underscore : text.indexOf('-');
  const groupKey = separator > 0 ? text.slice(0, separator) : '';
  const option = separator > 0 ? text.slice(separator + 1) : text;
  return {
    raw: text,
    groupKey,
    choice: { name: option, place: `${groupKey}_${option}` },
    quantity: 1,
    label: option,
    notInGroup: (groupName) => `Option "${option}" does not belong to modifier group "${groupName}".`,
  };
}

function readRecord(record: Record<string, unknown>): ModifierSelection {
  const name = textOf(record.name ?? record.label);
  const label = textOf(record.name ?? record.id);
  return {
    raw: record,
    groupKey: textOf(record.group_id ?? record.modifier_id),
    choice: { id: record.id, name, place: name },
    quantity: readQuantity(record.quantity),
    label,
    notInGroup: (groupName) => `Option "${label}" does not belong to "${groupName}".`,
  };
}

function readListEntry(entry: unknown): ModifierSelection[] {
  if (isRecord(entry)) return [readRecord(entry)];
  return typeof entry === 'string' && entry ? [readText(entry)] : [];
}

function readGroupEntry(groupKey: string, value: unknown, isLinked: boolean): ModifierSelection[] {
  const entries = (Array.isArray(value) ? value : [value]).filter(Boolean);
  if (entries.length === 0) return [];
  // A group that the item lacks is reported once, with all that was chosen in it.
  return (isLinked ? entries : [entries]).map((raw) => {
    const text = textOf(raw);
    const selection = isRecord(raw)
      ? readRecord(raw)
      : { choice: { name: text, place: text }, quantity: 1, label: text };
    return {
      ...selection,
      raw,
      groupKey,
      notInGroup: (groupName) => `Option does not belong to modifier group "${groupName}".`,
    };
  });
}

/** Reads a list of texts and records, or a record from group keys to one option or several. */
export function readModifierSelections(
  selections: unknown,
  groups: ReadonlyMap<string, ModifierGroup>,
): ModifierSelection[] {
  if (Array.isArray(selections)) return selections.flatMap(readListEntry);
  if (!isRecord(selections)) return [];
  return Object.entries(selections).flatMap(([key, value]) => readGroupEntry(key, value, groups.has(key)));
}
