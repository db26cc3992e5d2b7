import { act, renderHook } from '@testing-library/react';
import { AppState, type AppStateStatus } from 'react-native';
import { beforeEach, expect, it, vi } from 'vitest';
import { useLocationMenu } from '../context/products/locationMenu';
import { useOrderBook } from './useOrderBook';

const world = vi.hoisted(() => ({
  user: { id: 'ada' } as { id: string } | null,
  location: { id: 3, business_id: 7 },
  book: {
    initialize: vi.fn<(businessId: number, locationId: number) => Promise<void>>(),
    cleanup: vi.fn<() => void>(),
    reconcileOnForeground: vi.fn<(businessId: number, locationId: number) => Promise<void>>(),
  },
}));
vi.mock('../providers/SessionProvider', () => ({ useSession: () => ({ user: world.user }) }));
vi.mock('../providers/TenantScope', () => ({ useTenantScope: () => ({ activeRestaurant: world.location }) }));
vi.mock('../store/useOrderStore', () => ({ useOrderStore: { getState: () => world.book } }));
const showMenu = (loading: boolean) => act(() => useLocationMenu.setState({ loading }));

let turn: (state: AppStateStatus) => void = () => {};
beforeEach(() => {
  Object.assign(world, { user: { id: 'ada' }, location: { id: 3, business_id: 7 } });
  vi.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    turn = listener;
    return { remove: () => {} };
  });
});

it('follows the location once its menu is there, and lets go at sign-out, once', () => {
  vi.useFakeTimers();
  const { rerender } = renderHook(useOrderBook, { initialProps: true });
  vi.runAllTimers();
  rerender(false);
  vi.runAllTimers();
  expect(world.book.initialize).not.toHaveBeenCalled();
  showMenu(false);
  vi.runAllTimers();
  world.location = { id: 4, business_id: 7 };
  rerender(false);
  vi.runAllTimers();
  expect(world.book.initialize.mock.calls).toEqual([
    [7, 3],
    [7, 4],
  ]);
  expect(world.book.cleanup).not.toHaveBeenCalled();
  world.user = null;
  rerender(false);
  world.location = { id: 5, business_id: 7 };
  rerender(false);
  expect(world.book.cleanup).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

it('catches up on each return to the foreground, but not twice in a moment', () => {
  const now = vi.spyOn(Date, 'now').mockReturnValue(10_000);
  renderHook(() => useOrderBook(false));
  for (const state of ['active', 'background', 'active', 'background', 'active'] as const) turn(state);
  expect(world.book.reconcileOnForeground.mock.calls).toEqual([[7, 3]]);
  now.mockReturnValue(11_500);
  for (const state of ['inactive', 'active'] as const) turn(state);
  expect(world.book.reconcileOnForeground).toHaveBeenCalledTimes(2);
  now.mockRestore();
});
