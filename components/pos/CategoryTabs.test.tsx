import { act, fireEvent, render, screen, within } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { Id } from '../../app/data/types';
import CategoryTabs from './CategoryTabs';
import { placePopover } from './menu/popoverPlacement';

const categories = [
  { id: 7, name: 'Pizza' },
  { id: 8, name: 'Pasta' },
];
const onSelect = vi.fn<(id: Id) => void>();

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const wait = () => act(() => vi.advanceTimersByTimeAsync(300));
const isChosen = (row: HTMLElement) => row.getAttribute('aria-selected') === 'true';
const trigger = () => screen.getByRole('button', { name: /^Category: / });

async function open(selectedCategory: Id) {
  const view = render(
    <CategoryTabs
      categories={categories}
      selectedCategory={selectedCategory}
      onSelectCategory={onSelect}
      categoryCounts={{ all: 3, 7: 0, 8: 'many' }}
    />,
  );
  fireEvent.click(trigger());
  await wait();
  const rows = within(screen.getByRole('dialog')).getAllByRole('button');
  return { ...view, rows };
}

it('marks the chosen category and tells how much each one holds', async () => {
  const { rows } = await open('7');
  expect(trigger().textContent).toBe('Pizza0');
  expect(rows.map((row) => row.textContent)).toEqual(['All3', 'Pizza0', 'Pasta']);
  expect(rows.map(isChosen)).toEqual([false, true, false]);
});

it('shows all when the chosen category is gone', async () => {
  const { rows } = await open(99);
  expect(trigger().textContent).toBe('All3');
  expect(isChosen(rows[0])).toBe(true);
});

it('reports a choice once the list is gone', async () => {
  const { rows } = await open('all');
  fireEvent.click(rows[2]);
  await wait();
  expect(onSelect).toHaveBeenCalledExactlyOnceWith(8);
  expect(screen.queryByRole('dialog')).toBeNull();
});

const tablet = { width: 1280, height: 800 };
it.each([
  [
    'under its button',
    { x: 124, y: 69, width: 378, height: 50 },
    tablet,
    { top: 125, left: 124, width: 340 },
  ],
  ['above it near the bottom', { x: 20, y: 700, width: 300, height: 46 }, tablet, { top: 272, width: 300 }],
  ['away from the right edge', { x: 1200, y: 69, width: 60, height: 50 }, tablet, { left: 984, width: 280 }],
  [
    'within a narrow window',
    { x: 0, y: 69, width: 60, height: 50 },
    { width: 300, height: 800 },
    { width: 268 },
  ],
  ['where the button usually is', null, tablet, { top: 162, left: 16, width: 300, maxHeight: 420 }],
])('places the list %s', (_, anchor, window, place) => {
  expect(placePopover(anchor, window)).toMatchObject(place);
});
