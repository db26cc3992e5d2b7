import { indexToppingOptions, toppingOptionId } from '../../../app/context/products/toppingOptions';
import type { ModifierGroup } from '../../../app/context/products/types';
import type { Id } from '../../../app/data/types';
import { comparable, isRecord } from '../../../app/shared/fields';
import { validateModifierSelection } from '../../../app/shared/modifiers';
import { readNumber, readQuantity, readWhole } from '../../../app/shared/numbers';
import type { ToppingOption, ToppingSelection } from '../../../app/store/cart/types';

/** Options in the order in which they were chosen. */
export type Selection = readonly ToppingSelection[];

/** An option as orders store it, under whatever names. */
type StoredTopping = ToppingOption & { option_name?: string | null; modifier_id?: Id | null };

const groupOf = ({ group_id, modifier_id }: StoredTopping) => group_id ?? modifier_id;

/** The prefix is the group's id and "_", as option ids begin. */
export function isToppingEntryInGroup(entry: unknown, prefix: string, groupId: Id): boolean {
  if (typeof entry === 'string') return entry.startsWith(prefix);
  if (!isRecord(entry)) return false;
  const { id } = entry;
  return String(groupOf(entry)) === String(groupId) || (typeof id === 'string' && id.startsWith(prefix));
}

export const isInGroup = (group: Pick<ModifierGroup, 'id'>) => (entry: unknown) =>
  isToppingEntryInGroup(entry, `${group.id}_`, group.id);

function findOptionId(topping: StoredTopping, groups: readonly ModifierGroup[]): string | undefined {
  const { id } = topping;
  const name = comparable(topping.name || topping.option_name);
  const groupId = groupOf(topping);
  for (const group of groups) {
    if (groupId != null && String(group.id) !== String(groupId)) continue;
    const index = group.items.findIndex(
      (option) =>
        (id != null && option.id != null && String(option.id) === String(id)) ||
        (name !== '' && comparable(option.name) === name),
    );
    if (index >= 0) return toppingOptionId(group, group.items[index], index);
  }
  return undefined;
}

/** The options of a cart line as the dialog marks them. What is no longer on the menu stays as it is. */
export function normalizeToppingSelectionsForGroups(
  stored: Selection | null = [],
  groups: readonly ModifierGroup[] | null = [],
): ToppingSelection[] {
  return (stored ?? []).flatMap((topping): ToppingSelection[] => {
    if (typeof topping === 'string') return topping ? [topping] : [];
    if (!isRecord(topping)) return [];
    if (typeof topping.id === 'string' && topping.id.includes('_')) return [topping.id];
    return [findOptionId(topping, groups ?? []) ?? topping];
  });
}

/** Records of an edited line that say more than the dialog's marks: there are two, or the menu has none at this price. */
export type KeptOptions = Readonly<Record<string, ToppingOption>>;

export function findKeptOptions(stored: Selection, groups: readonly ModifierGroup[]): KeptOptions {
  const onMenu = indexToppingOptions(groups);
  const kept: Record<string, ToppingOption> = {};
  for (const topping of stored) {
    const [mark] = normalizeToppingSelectionsForGroups([topping], groups);
    if (typeof topping === 'string' || typeof mark !== 'string') continue;
    const isAsOnMenu = onMenu.get(mark)?.price_cents === readWhole(topping.price_cents);
    if (readQuantity(topping.quantity) > 1 || !isAsOnMenu) kept[mark] = topping;
  }
  return kept;
}

export const withKeptOptions = (selection: Selection, kept: KeptOptions): ToppingSelection[] =>
  selection.map((entry) => (typeof entry === 'string' && kept[entry]) || entry);

/** What keeps a line from being saved. What the dialog doesn't show counts as chosen, but never as too much. */
export function findFaults(selection: Selection, kept: KeptOptions, groups: readonly ModifierGroup[]) {
  const onMenu = indexToppingOptions(groups);
  const portions = selection.flatMap((entry) => {
    const count = typeof entry === 'string' ? readQuantity(kept[entry]?.quantity) : 1;
    return Array<ToppingSelection>(count).fill(entry);
  });
  const gone = portions.filter((entry) => typeof entry !== 'string' || !onMenu.has(entry));
  const countGone = (id: Id) => gone.filter((entry) => isToppingEntryInGroup(entry, `${id}_`, id)).length;
  return {
    missing: validateModifierSelection(groups, portions).missing.filter(
      ({ groupId, required, selected }) => selected + countGone(groupId) < required,
    ),
    exceeded: validateModifierSelection(groups, selection).exceeded,
  };
}

/** The most options that a group lets one choose. */
export function limitOf({ type, limit, max_selections }: ModifierGroup): number {
  if (type === 'single') return 1;
  const limits = [readNumber(limit), readNumber(max_selections)];
  return limits.find((most) => most > 0) ?? Number.POSITIVE_INFINITY;
}

/** Null when the group is full. Where only one option can be chosen, it takes the place of the last one. */
export function toggleOption(
  selection: Selection,
  optionId: string,
  group: ModifierGroup,
): ToppingSelection[] | null {
  if (selection.includes(optionId)) return selection.filter((entry) => entry !== optionId);
  const isOfGroup = isInGroup(group);
  const limit = limitOf(group);
  if (limit === 1) return [...selection.filter((entry) => !isOfGroup(entry)), optionId];
  if (selection.filter(isOfGroup).length >= limit) return null;
  return [...selection, optionId];
}
