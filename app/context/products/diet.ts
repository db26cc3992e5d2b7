import type { MenuProduct } from './types';

/** Guests who name two diets keep to both. */
export const meetsDiets = ({ diet }: Pick<MenuProduct, 'diet'>, tags: readonly string[]): boolean =>
  tags.every((tag) => diet?.includes(tag));
