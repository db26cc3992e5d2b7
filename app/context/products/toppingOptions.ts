import { toCents } from '../../shared/formatters';
import type { ModifierGroup, ModifierGroupOption, ToppingOptionEntry } from './types';

/** What cart lines call an option: "12_Extra cheese", or "12_3" for the fourth of group 12 when it has no name. */
export const toppingOptionId = (
  group: Pick<ModifierGroup, 'id'>,
  option: Pick<ModifierGroupOption, 'name'>,
  index: number,
) => `${group.id}_${option.name || index}`;

export function indexToppingOptions(
  groups: readonly ModifierGroup[],
): ReadonlyMap<string, ToppingOptionEntry> {
  const entries = groups.flatMap((group) =>
    group.items.map((option, index): [string, ToppingOptionEntry] => {
      const id = toppingOptionId(group, option, index);
      const { name = null, price } = option;
      return [id, { id, name, price, price_cents: toCents(price), group_id: group.id }];
    }),
  );
  return new Map(entries);
}
