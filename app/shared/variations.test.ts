import { describe, expect, it } from 'vitest';
import {
  type CatalogItem,
  formatVariablePriceLabel,
  formatVariationFullName,
  getVariablePriceRangeCents,
  getVariationDisplayLabel,
  groupCatalogItemsWithVariations,
  resolveOrderItemDisplayName,
  sortVariations,
  stripVariationSuffix,
} from './variations';

describe('names', () => {
  it('join an item and its variation once', () => {
    expect(formatVariationFullName(' Pizza ', 'Large')).toBe('Pizza - Large');
    expect(formatVariationFullName('Pizza - LARGE', 'Large')).toBe('Pizza - LARGE');
    expect(formatVariationFullName('', 'Large')).toBe('Large');
    expect(stripVariationSuffix('Pizza - LARGE', 'Large')).toBe('Pizza');
    expect(stripVariationSuffix('Pizza', 'Large')).toBe('Pizza');
  });

  it.each([
    [{ name: 'Pizza - Large' }, 'pizza', 'Large'],
    [{ name: 'Pizza - Large', variation_label: ' ' }, 'Burger', 'Pizza - Large'],
    [{ name: 'Pizza - Large', variation_label: 'L' }, 'Pizza', 'L'],
  ])('label %j of %s as %s', (variation, parent, label) => {
    expect(getVariationDisplayLabel(variation, parent)).toBe(label);
  });

  it.each([
    [{ items: { name: 'Coke', variation_label: 'Large' } }, 'Coke - Large'],
    [{ name: 'Large Coke', variation_label: 'large' }, 'Large Coke'],
    [{ item: { name: 'Coke' }, name: 'Old name' }, 'Coke'],
    [{ item_id: 7 }, 'Item #7'],
    [{}, 'Item'],
  ])('show order line %j as %s', (line, name) => {
    expect(resolveOrderItemDisplayName(line)).toBe(name);
  });
});

describe('prices', () => {
  const small = { id: 1, price_cents: 899, isActive: true };
  const large = { id: 2, price: 1299, isActive: true };

  it('span the active variations', () => {
    expect(formatVariablePriceLabel([large, small])).toBe('From $8.99');
    expect(formatVariablePriceLabel([small, { ...large, isActive: false }])).toBe('$8.99');
    expect(formatVariablePriceLabel([], (cents) => `${cents} c`)).toBe('0 c');
  });

  it('span all variations when none is active', () => {
    const inactive = [small, large].map((variation) => ({ ...variation, isActive: false }));
    expect(getVariablePriceRangeCents(inactive)).toEqual({ minCents: 899, maxCents: 1299, hasRange: true });
  });
});

it('sorts by order, then by id as a number, without touching the list', () => {
  const list = [{ id: '10' }, { id: 9 }, { id: 1, variation_sort_order: 2 }, null];
  expect(sortVariations(list).map(({ id }) => id)).toEqual([9, '10', 1]);
  expect(list[0]).toEqual({ id: '10' });
});

describe('a grouped catalogue', () => {
  const items: CatalogItem[] = [
    { id: 1, type: 'variable', name: 'Pizza' },
    { id: 2, type: 'single', name: 'Fries' },
    { id: 3, type: 'variable', name: 'Seasonal' },
    { id: 4, type: 'single', name: 'Hidden', isActive: false },
    { id: 5, type: 'variation', parent: 1, name: 'Pizza - Large', price: 1299 },
    { id: 7, type: 'archived_variation', name: 'Pizza - Huge' },
  ];
  const variations: CatalogItem[] = [
    { id: 5, type: 'variation', parent: 1, name: 'Pizza - Large', price: 1299 },
    { id: 6, type: 'variation', parent: '1', name: 'Pizza - Small', price: 899, variation_sort_order: -1 },
    { id: 8, type: 'variation', parent: 3, name: 'Seasonal - One', price: 500, isActive: false },
  ];

  it('shows what can be sold', () => {
    const grouped = groupCatalogItemsWithVariations(items, variations);
    expect(grouped.map((item) => [item.name, item.variations.map(({ id }) => id)])).toEqual([
      ['Pizza', [6, 5]],
      ['Fries', []],
    ]);
    expect(grouped[0]).toMatchObject({
      variation_label: 'Size',
      price_min_cents: 899,
      has_price_range: true,
    });
  });

  it('shows everything on request', () => {
    const grouped = groupCatalogItemsWithVariations(items, variations, { activeOnly: false });
    expect(grouped.map((item) => item.name)).toEqual(['Pizza', 'Fries', 'Seasonal', 'Hidden']);
    expect(grouped[2].variations).toHaveLength(1);
  });
});
