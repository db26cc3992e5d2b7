/* oxlint-disable typescript/no-unsafe-type-assertion -- a test names only the fields that it is about */
import type { MenuProduct, ModifierGroup } from '../../app/context/products/types';

export const dish = (fields: object) =>
  ({
    id: 1,
    name: 'Soup',
    type: 'single',
    price: 9,
    has_price_range: false,
    variations: [],
    ...fields,
  }) as unknown as MenuProduct;

export const group = (id: number, name: string, fields: object, ...options: object[]) =>
  ({ id, name, price: 0, ...fields, items: options }) as unknown as ModifierGroup;
