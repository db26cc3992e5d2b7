import { comparable, isRecord, textOf } from './fields';
import { readWhole } from './numbers';

export interface ModifierOption {
  id?: string | number | null;
  name?: string | null;
  [field: string]: unknown;
}

export type ChosenModifier = ModifierOption & { quantity: number; group_id: string | number };

export interface ModifierGroup {
  /** The group's id as text, or its name when it has none. */
  key: string;
  id: string | number;
  name: string;
  options: ModifierOption[];
  /** How many options must be chosen. */
  required: number;
  /** How many can be chosen; 0 for any number. */
  limit: number;
}

/** What a selection says about the option it means. */
export interface ModifierChoice {
  id?: unknown;
  name: string;
  /** Names an option without a name by its place: "12_0" is the first one of group 12. */
  place: string;
}

function parseGroupOptions(items: unknown): ModifierOption[] {
  if (typeof items !== 'string') return Array.isArray(items) ? items.filter(isRecord) : [];
  try {
    const parsed: unknown = JSON.parse(items);
    return Array.isArray(parsed) ? parsed.filter(isRecord) : [];
  } catch {
    return [];
  }
}

function readGroup(entry: unknown): ModifierGroup[] {
  if (!isRecord(entry)) return [];
  const group = isRecord(entry.modifiers) ? entry.modifiers : entry;
  const id = typeof group.id === 'number' ? group.id : textOf(group.id);
  const key = textOf(id) || textOf(group.name);
  if (!key) return [];
  return [
    {
      key,
      id: id === '' ? key : id,
      name: textOf(group.name) || key,
      options: parseGroupOptions(group.items),
      required: Math.max(readWhole(group.min), group.required === true ? 1 : 0),
      limit: comparable(group.type) === 'single' ? 1 : Math.max(0, readWhole(group.limit)),
    },
  ];
}

/** An item's groups by key, each either the group itself or a link that carries it under `modifiers`. */
export function readModifierGroups(groups: unknown): Map<string, ModifierGroup> {
  const list = Array.isArray(groups) ? groups.flatMap(readGroup) : [];
  return new Map(list.map((group) => [group.key, group]));
}

export function findOptionInGroup(group: ModifierGroup, choice: ModifierChoice): ModifierOption | undefined {
  const id = textOf(choice.id).trim();
  const name = comparable(choice.name);
  return group.options.find((option, index) => {
    const optionName = comparable(option.name);
    return (
      (id !== '' && textOf(option.id).trim() === id) ||
      (name !== '' && optionName === name) ||
      (optionName === '' && choice.place === `${group.key}_${index}`)
    );
  });
}
