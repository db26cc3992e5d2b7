import { beforeEach, expect, it, vi } from 'vitest';
import type { MenuItem } from '../data/menu/types';
import * as menuRepo from '../data/menuRepo';
import { menuService } from './menuService';

vi.mock('../data/menu/bundle');
vi.mock('../data/menu/tables');
const repo = vi.mocked(menuRepo);

const item = (id: number, fields: Partial<MenuItem> = {}) =>
  ({ id, name: `Dish ${id}`, type: 'single', parent: null, price: 900, imgs: null, ...fields }) as MenuItem;
const variation = (id: number, parent: number, price: number, fields: Partial<MenuItem> = {}) =>
  item(id, { parent, price, type: 'variation', isActive: true, ...fields });

const pizza = item(1, { type: 'Variable', imgs: ['pizza.webp'], variation_label: ' ' });
const sizes = [
  variation(9, 1, 500, { variation_sort_order: 2 }),
  variation(8, 1, 350, { variation_sort_order: 1, imgs: ['small.webp'] }),
  variation(7, 1, 350, { variation_sort_order: 1 }),
];

beforeEach(() => void vi.resetAllMocks());

it('puts variations, links and price range into their item', () => {
  const { items } = menuService.normalizeMenuBundle({
    items: [pizza],
    variations: sizes,
    item_categories: JSON.parse('[{ "item_id": "1", "category_id": 4 }]'),
    item_modifiers: [
      { item_id: 7, modifier_id: 12 },
      { item_id: 7, modifier_id: 11 },
    ],
  });
  expect(items).toMatchObject([
    {
      price: 350,
      price_min_cents: 350,
      price_max_cents: 500,
      has_price_range: true,
      variation_label: 'Size',
      category_ids: [4],
      modifier_ids: [],
      image_url: 'pizza.webp',
      variations: [
        { id: 7, modifier_ids: [12, 11], image_url: 'pizza.webp' },
        { id: 8, modifier_ids: [], image_url: 'small.webp' },
        { id: 9, price: 500 },
      ],
    },
  ]);
});

it.each([
  ['leaves those off sale out', [{ isActive: false }, {}], [800, 800, false]],
  ['takes all when none is on sale', [{ isActive: false }, { isActive: false }], [300, 800, true]],
  ['prefers price_cents', [{ price_cents: 275 }, {}], [275, 800, true]],
])('ranges over the prices of the variations: %s', (_, [first, second], [min, max, hasRange]) => {
  const variations = [variation(2, 1, 300, first), variation(3, 1, 800, second)];
  const [sold] = menuService.normalizeMenuBundle({ items: [pizza], variations }).items;
  expect([sold.price_min_cents, sold.price_max_cents, sold.has_price_range]).toEqual([min, max, hasRange]);
  expect(sold.variations).toHaveLength(2);
});

it('keeps the order of the menu, with unlisted items last, and drops what has lost its variations', () => {
  const items = [item(5), item(2), pizza, item(6), item(3)];
  const menu = menuService.normalizeMenuBundle({ menu: { id: 1, name: '' }, item_ids: [3, 2, 1], items });
  expect(menu.items.map(({ id }) => id)).toEqual([3, 2, 5, 6]);
  expect(menu.menu).toEqual({ id: 1, name: 'Menu', itemIds: [3, 2, 1] });
  expect(menuService.normalizeMenuBundle(null).menu).toEqual({ id: null, name: 'No Menu', itemIds: [] });
});

it('reads the tables only when the backend can not put the menu together', async () => {
  repo.fetchLocationMenuBundle.mockResolvedValue(null);
  repo.fetchMenuByLocationId.mockResolvedValue({ id: 1, name: 'Lunch', itemIds: [2, 1] });
  repo.fetchItemsWithRelations.mockResolvedValue({
    items: [pizza, item(2)],
    variationItems: sizes,
    catRows: [
      { item_id: 1, category_id: 4 },
      { item_id: 2, category_id: 5 },
    ],
    modRows: [
      { item_id: 2, modifier_id: 11 },
      { item_id: 8, modifier_id: 12 },
      { item_id: 9, modifier_id: 11 },
    ],
  });
  const menu = await menuService.getLocationMenuBundle(3);
  expect(menu.items.map(({ id }) => id)).toEqual([2, 1]);
  expect(repo.fetchCategoriesByIds).toHaveBeenCalledWith([5, 4]);
  expect(repo.fetchModifiersByIds).toHaveBeenCalledWith([11, 12]);

  const refused = new Error('You have no access to this location.');
  repo.fetchLocationMenuBundle.mockRejectedValue(refused);
  await expect(menuService.getLocationMenuBundle(3)).rejects.toBe(refused);
  expect(repo.fetchMenuByLocationId).toHaveBeenCalledOnce();
});
