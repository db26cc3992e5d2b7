import {
  type ChosenModifier,
  findOptionInGroup,
  type ModifierGroup,
  readModifierGroups,
} from './modifierGroups';
import { type ModifierSelection, readModifierSelections } from './modifierSelections';

export type { ChosenModifier, ModifierOption } from './modifierGroups';

export interface MissingModifierGroup {
  groupId: string | number;
  name: string;
  required: number;
  selected: number;
}

export interface ExceededModifierGroup {
  groupId: string | number;
  name: string;
  limit: number;
  selected: number;
}

export interface InvalidModifierSelection {
  /** Absent when the selection named no group. */
  groupId?: string;
  selection: unknown;
  reason: 'option_not_in_group' | 'unknown_group' | 'option_not_found';
}

export interface ModifierValidation {
  valid: boolean;
  errors: string[];
  missing: MissingModifierGroup[];
  exceeded: ExceededModifierGroup[];
  invalid: InvalidModifierSelection[];
  missingGroup: MissingModifierGroup | null;
  resolvedByGroup: Record<string, ChosenModifier[]>;
}

type Choices = Map<string, ChosenModifier[]>;
type Rejection = Pick<InvalidModifierSelection, 'reason'> & { error: string };

/** Adds the selected option to its group's choices, or tells why there is none. */
function resolveSelection(
  { groupKey, choice, quantity, label, notInGroup }: ModifierSelection,
  groups: ReadonlyMap<string, ModifierGroup>,
  choices: Choices,
): Rejection | null {
  const named = groups.get(groupKey);
  if (groupKey && !named) {
    return { reason: 'unknown_group', error: `Modifier group "${groupKey}" is not linked to this item.` };
  }
  for (const group of named ? [named] : groups.values()) {
    const option = findOptionInGroup(group, choice);
    if (option) {
      choices.get(group.key)?.push({ ...option, quantity, group_id: named ? group.id : group.key });
      return null;
    }
  }
  if (named) return { reason: 'option_not_in_group', error: notInGroup(named.name) };
  if (groups.size === 0) return null;
  return { reason: 'option_not_found', error: `Modifier "${label}" is not valid for this item.` };
}

/** Tests the options chosen for an item against its modifier groups. */
export function validateModifierSelection(
  groupList: unknown = [],
  selections: unknown = {},
): ModifierValidation {
  const groups = readModifierGroups(groupList);
  const choices: Choices = new Map([...groups.keys()].map((key) => [key, []]));
  const errors: string[] = [];
  const invalid: InvalidModifierSelection[] = [];
  const missing: MissingModifierGroup[] = [];
  const exceeded: ExceededModifierGroup[] = [];

  for (const selection of readModifierSelections(selections, groups)) {
    const rejection = resolveSelection(selection, groups, choices);
    if (!rejection) continue;
    const groupId = selection.groupKey ? { groupId: selection.groupKey } : {};
    invalid.push({ ...groupId, selection: selection.raw, reason: rejection.reason });
    errors.push(rejection.error);
  }

  for (const { key, id: groupId, name, required, limit } of groups.values()) {
    const selected = (choices.get(key) ?? []).reduce((sum, { quantity }) => sum + quantity, 0);
    if (selected < required) {
      missing.push({ groupId, name, required, selected });
      errors.push(`${name} requires at least ${required} selection(s).`);
    }
    if (limit > 0 && selected > limit) {
      exceeded.push({ groupId, name, limit, selected });
      errors.push(`${name} allows at most ${limit} selection(s).`);
    }
  }

  return {
    valid: errors.length === 0,
    errors,
    missing,
    exceeded,
    invalid,
    missingGroup: missing[0] ?? null,
    resolvedByGroup: Object.fromEntries(choices),
  };
}
