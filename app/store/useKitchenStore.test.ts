/*
 * Renders the kitchen hook against a client whose answers are set per table, and checks which ids
 * count as the kitchen's. The store keeps its result between tests, so each one starts with a
 * scope and a reset, and sets its answers before the hook asks for them.
 */
import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { answerWith, refusal, sentTo } from '../data/testing';
import { bumpScopeVersion, resetScopeCaches, setCurrentTenantScope } from '../utils/authStorage';
import { useKitchenLogic } from './useKitchenLogic';
import { useKitchenStore } from './useKitchenStore';

vi.mock('../services/supabase/client', async () => (await import('../data/testing')).recordingClient);

const SOUP = 1;
const TEA = 2;
const LARGE_SOUP = 11;

/** Soup is in category 7 and has a large variation. */
const menu = (settings: unknown, variations: unknown = [{ id: LARGE_SOUP, parent: SOUP }]) =>
  answerWith(({ target, filters }) => {
    if (target === 'menu_settings') return settings;
    // Category 8 has no items, so naming it leaves an empty set, which the store turns into null:
    // everything is the kitchen's.
    if (target === 'item_categories') return filters.category_id.includes('7') ? [{ item_id: SOUP }] : [];
    return filters.parent?.includes(String(SOUP)) ? variations : [];
  });

async function openKitchen() {
  const { result } = renderHook(useKitchenLogic);
  await vi.waitFor(() => expect(result.current.isLoaded).toBe(true));
  return result.current;
}

beforeEach(() => {
  setCurrentTenantScope({ businessId: 1, locationId: 1 });
  useKitchenStore.getState().reset();
});

it.each([
  ['named items', [{ base_type: 'items', items: ['1'] }], [SOUP, LARGE_SOUP]],
  ['named categories', [{ base_type: 'categories', items: [7] }], [SOUP, LARGE_SOUP]],
  [
    'what is printed for dispatch, too',
    [{ base_type: 'categories', items: [7], dispatch_print: [TEA] }],
    [SOUP, LARGE_SOUP, TEA],
  ],
  ['everything, when nothing is named', [], [SOUP, LARGE_SOUP, TEA]],
  [
    'everything, when categories are empty',
    [{ base_type: 'categories', items: [8] }],
    [SOUP, LARGE_SOUP, TEA],
  ],
  ['everything, when the settings can’t be read', refusal('42501', 403), [SOUP, LARGE_SOUP, TEA]],
])('the kitchen prepares %s', async (_what, settings, expected) => {
  menu(settings);
  const { isKitchenItem } = await openKitchen();
  expect([SOUP, LARGE_SOUP, TEA].filter((id) => isKitchenItem(id))).toEqual(expected);
  // An id may come as text and is turned into a number before the look-up, since the set holds
  // numbers.
  expect(isKitchenItem('1')).toBe(true);
});

it('keeps the named items when their variations can’t be read', async () => {
  menu([{ base_type: 'items', items: [SOUP] }], refusal('42501', 403));
  const { isKitchenItem } = await openKitchen();
  // The refused look-up counts as an empty list, so the set is just {1} and the large soup isn't
  // in it.
  expect([isKitchenItem(SOUP), isKitchenItem(LARGE_SOUP)]).toEqual([true, false]);
});

it.each(['menu_settings', 'item_categories'])('reads again when %s was refused once', async (table) => {
  vi.useFakeTimers();
  const settings = [{ base_type: 'categories', items: [7] }];
  answerWith(({ target }) => (target === table ? refusal('57014', 500) : settings));
  const { result } = renderHook(useKitchenLogic);
  await vi.advanceTimersByTimeAsync(100);
  // Either refusal leaves the set empty, so for now even tea counts as the kitchen's.
  expect(result.current.isKitchenItem(TEA)).toBe(true);
  menu(settings);
  // The first read wasn't whole, so keepAsking reads again. act lets the hook render the new set
  // before it is checked.
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect([SOUP, TEA].map((id) => result.current.isKitchenItem(id))).toEqual([true, false]);
  vi.useRealTimers();
});

it('reads once for all who ask, and drops what comes after the location was left', async () => {
  menu([{ base_type: 'items', items: [SOUP] }]);
  const { fetchKitchenItems } = useKitchenStore.getState();
  const load = fetchKitchenItems();
  expect(fetchKitchenItems()).toBe(load);
  bumpScopeVersion();
  // Runs the store's reset while the read is under way. The reset count has then moved, so the
  // late answer is dropped instead of marking the new location as loaded.
  await resetScopeCaches();
  await load;
  expect(useKitchenStore.getState()).toMatchObject({ kitchenIds: null, isLoaded: false });
  await openKitchen();
  // One request served both early calls, and the other is from the kitchen opened afterwards.
  expect(sentTo('menu_settings', 'GET')).toHaveLength(2);
});
