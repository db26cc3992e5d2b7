import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { Failure } from '../../../app/services/failure';
import FilterBar from '../FilterBar';
import { dish } from '../testing';
import { countByCategory, filterProducts } from './menuFilters';
import { MenuUnavailable } from './MenuUnavailable';

const products = [
  dish({ name: 'Pizza Rustica', diet: ['vegan'], category_ids: [1, 2] }),
  dish({ name: 'Spicy pizza', diet: ['spicy', 'vegan'], category_ids: [2, null] }),
  dish({ name: 'Rosé' }),
];

it.each([
  ['piz', [], ['Pizza Rustica', 'Spicy pizza']],
  [' piz', [], ['Spicy pizza']],
  ['  ', [], ['Pizza Rustica', 'Spicy pizza', 'Rosé']],
  ['rose', [], ['Rosé']],
  ['', ['vegan'], ['Pizza Rustica', 'Spicy pizza']],
  ['', ['vegan', 'spicy'], ['Spicy pizza']],
  ['rust', ['spicy'], []],
])('of "%s" and the diets %j shows %j', (search, diet, names) => {
  expect(filterProducts(products, { search, diet }).map(({ name }) => name)).toEqual(names);
});

it('counts a dish in each of its categories', () => {
  expect(countByCategory(products)).toEqual({ all: 3, 1: 1, 2: 2 });
});

it('offers the diets of the menu, the usual ones when it is not told, and no empty bar', () => {
  const onToggleTag = vi.fn<(tag: string) => void>();
  const { rerender, container } = render(
    <FilterBar availablediet={['gluten_free']} selecteddiet={['gluten-free']} onToggleTag={onToggleTag} />,
  );
  const chip = screen.getByRole('button', { name: 'Gluten-Free' });
  expect(chip.getAttribute('aria-selected')).toBe('false');
  fireEvent.click(chip);
  expect(onToggleTag).toHaveBeenCalledWith('gluten_free');
  rerender(<FilterBar showSearch={false} />);
  expect(screen.getAllByRole('button')).toHaveLength(5);
  rerender(<FilterBar showSearch={false} availablediet={[]} />);
  expect(container.childElementCount).toBe(0);
});

const refreshData = vi.fn<() => void>();
const menu = { error: new Failure('offline'), refreshData };
vi.mock('../../../app/context/ProductContext', () => ({ useProducts: () => menu }));

it.each([
  [new Failure('offline'), 'There is no connection.'],
  [new Failure('refused', 'Missing locationId for menu lookup.'), 'Missing locationId for menu lookup.'],
])('explains %j', (error, text) => {
  menu.error = error;
  render(<MenuUnavailable />);
  expect(screen.getByText(text)).toBeTruthy();
  fireEvent.click(screen.getByRole('button', { name: 'Retry' }));
  expect(refreshData).toHaveBeenCalledOnce();
});
