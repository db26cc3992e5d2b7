import Ionicons from '@expo/vector-icons/Ionicons';
import type { MenuCategory } from '../../../app/data/menu/types';
import type { Id } from '../../../app/data/types';
import type { IconName } from '../../ui/Button';

export type CategoryRecord = Pick<MenuCategory, 'id' | 'name'> & Partial<Pick<MenuCategory, 'icon'>>;

/** Products by the text of the category's id, and by "all". */
export type CategoryCounts = Record<string, unknown>;

export interface CategoryOption {
  id: Id;
  name: string;
  icon?: IconName;
  count?: number;
}

/** Categories may name an icon that this version of the app doesn't have. */
const isIcon = (name?: string | null): name is IconName =>
  Boolean(name) && Object.hasOwn(Ionicons.glyphMap ?? {}, String(name));

export function toCategoryOptions(
  categories: readonly CategoryRecord[],
  nameOfAll: string,
  counts: CategoryCounts = {},
): [CategoryOption, ...CategoryOption[]] {
  const countOf = (id: Id) => {
    const count = counts[id];
    return typeof count === 'number' ? count : undefined;
  };
  return [
    { id: 'all', name: nameOfAll, icon: 'grid-outline', count: countOf('all') },
    ...categories.map(({ id, name, icon }) => ({
      id,
      name,
      icon: isIcon(icon) ? icon : undefined,
      count: countOf(id),
    })),
  ];
}
