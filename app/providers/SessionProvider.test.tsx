import AsyncStorage from '@react-native-async-storage/async-storage';
import type { AuthChangeEvent, Session } from '@supabase/supabase-js';
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import * as staff from '../data/restaurant/staff';
import type { AdminRow, EmployeeRow } from '../data/types';
import { resetCurrentTenantScope } from '../utils/authStorage';
import { useSessionState } from './session/state';
import { resolveUserBusinesses } from './session/userBusinesses';
import { SessionProvider, useSession } from './SessionProvider';

const { auth, router } = vi.hoisted(() => ({
  auth: {
    getSession: vi.fn<() => Promise<{ data: { session: unknown } }>>(),
    signOut: vi.fn<() => Promise<{ error: Error | null }>>(),
    onAuthStateChange: vi.fn<(listener: (event: AuthChangeEvent, session: unknown) => void) => object>(),
  },
  router: { replace: vi.fn<(route: string) => void>() },
}));
vi.mock('../services/supabase/client', () => ({ supabase: { auth } }));
vi.mock('expo-router', () => ({ default: { router } }));
vi.mock('../data/restaurant/staff', async (original) => ({
  ...(await original<typeof staff>()),
  fetchStaffMemberships: vi.fn(),
  fetchAllBusinesses: vi.fn(),
  fetchBusinessesByIds: vi.fn(),
}));
const repo = vi.mocked(staff);

const ada = { access_token: 'a', user: { id: 'ada', email: 'ada@one.test' } } as Session;
const names = new Map([
  [7, 'Anchor'],
  [9, 'Basil'],
  [11, 'Clove'],
]);
const admin = (business_id: number | null, role = 'manager'): AdminRow => ({
  id: 1,
  user_id: 'ada',
  business_id,
  role,
  name: 'Ada',
  email: null,
});
const employee = (business_id: number, role: string | null = 'cashier'): EmployeeRow => ({
  id: 2,
  user_id: 'ada',
  business_id,
  location_id: 3,
  role,
  data: { full_name: 'Ada L.' },
  settings: null,
});
const isMemberOf = (adminRows: AdminRow[], employeeRows: EmployeeRow[]) =>
  repo.fetchStaffMemberships.mockResolvedValue({ adminRows, employeeRows });

const store = (key: string, record: object) => AsyncStorage.setItem(key, JSON.stringify(record));
const read = async (key: string) => JSON.parse((await AsyncStorage.getItem(key)) ?? 'null');
let announce: (event: AuthChangeEvent, session: unknown) => void = () => {};

beforeEach(() => {
  resetCurrentTenantScope();
  useSessionState.setState(useSessionState.getInitialState());
  auth.getSession.mockResolvedValue({ data: { session: ada } });
  auth.signOut.mockResolvedValue({ error: null });
  auth.onAuthStateChange.mockImplementation((listener) => {
    announce = listener;
    return { data: { subscription: { unsubscribe: () => {} } } };
  });
  const rows = [...names].map(([id, name]) => ({ id, name, logo: null }));
  repo.fetchAllBusinesses.mockResolvedValue(rows);
  repo.fetchBusinessesByIds.mockImplementation(async (ids) => rows.filter(({ id }) => ids?.includes(id)));
});

async function start() {
  const { result } = renderHook(useSession, { wrapper: SessionProvider });
  await waitFor(() => expect(result.current.isReady).toBe(true));
  return result;
}

it('keeps the session when the stored profile is unreadable', async () => {
  await AsyncStorage.setItem('userProfile', '{"id":');
  const session = await start();
  expect(session.current).toMatchObject({ isAuthenticated: true, userProfile: null });
  expect(await AsyncStorage.getItem('userProfile')).toBeNull();
});

it('gets ready although neither store nor backend answers', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  auth.getSession.mockRejectedValue(new Error('broken'));
  expect((await start()).current.isAuthenticated).toBe(false);
});

it('signs out also when the backend can not be told', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  auth.signOut.mockRejectedValue(new Error('Network request failed'));
  await store('userProfile', { user_id: 'ada' });
  const session = await start();
  await act(() => session.current.signOut());
  expect(session.current).toMatchObject({ isAuthenticated: false, userProfile: null });
  expect(await AsyncStorage.getItem('userProfile')).toBeNull();
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/login');
});

it('goes to the sign-in once when the client announces the end by itself', async () => {
  const session = await start();
  auth.signOut.mockImplementation(async () => {
    announce('SIGNED_OUT', null);
    return { error: null };
  });
  await act(() => session.current.signOut());
  expect(router.replace).toHaveBeenCalledExactlyOnceWith('/login');
});

it('does not bring back a user whose session was being read when it ended', async () => {
  const session = await start();
  let answer: (value: { data: { session: unknown } }) => void = () => {};
  auth.getSession.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  act(() => void document.dispatchEvent(new Event('visibilitychange')));
  expect(auth.getSession).toHaveBeenCalledTimes(2);
  await act(() => session.current.signOut());
  await act(async () => answer({ data: { session: ada } }));
  expect(session.current.isAuthenticated).toBe(false);
});

describe('businesses of a user', () => {
  it.each([
    [
      'an office role wins over the counter',
      [admin(7)],
      [employee(7), employee(9)],
      { 7: 'manager', 9: 'cashier' },
    ],
    ['kitchen and drivers have none', [], [employee(7, 'driver'), employee(9, 'Kitchen')], {}],
    ['an employee without a role', [], [employee(9, null)], { 9: 'cashier' }],
    ['an admin of no business', [admin(null)], [], { 7: 'super_admin', 9: 'super_admin', 11: 'super_admin' }],
  ])('%s', async (_case, admins, employees, roles) => {
    isMemberOf(admins, employees);
    const { businesses } = await resolveUserBusinesses('ada');
    expect(Object.fromEntries(businesses.map(({ id, role }) => [id, role]))).toEqual(roles);
  });

  it('names an employee as the row says', async () => {
    isMemberOf([], [employee(9)]);
    expect((await resolveUserBusinesses('ada')).primaryProfile).toEqual({
      id: 2,
      user_id: 'ada',
      business_id: 9,
      location_id: 3,
      role: 'cashier',
      name: 'Ada L.',
      email: null,
    });
  });
});

describe('first route', () => {
  const profile = { user_id: 'ada', business_id: 7 };
  const anchor = { id: 3, business_id: 7 };
  it.each([
    ['profile and location are known', { profile, location: anchor }, [], '/(tabs)/pos'],
    ['two businesses, no location', {}, [employee(7), employee(9)], '/enter-business'],
    ['two businesses, one location known', { location: anchor }, [employee(7), employee(9)], '/(tabs)/pos'],
    ['one business, no location', {}, [employee(7)], '/select-location'],
    ['one business, its location known', { location: anchor }, [employee(7)], '/(tabs)/pos'],
    ['one business, the location of another', { location: anchor }, [employee(9)], '/select-location'],
    ['no business', {}, [employee(7, 'cook')], '/enter-business'],
  ])('%s', async (_case, stored: { profile?: object; location?: object }, employees, route) => {
    if (stored.profile) await store('userProfile', stored.profile);
    if (stored.location) await store('activeRestaurant', stored.location);
    isMemberOf([], employees);
    const session = await start();
    expect(await session.current.resolveAuthenticatedRoute(ada)).toBe(route);
  });

  it('remembers the only business', async () => {
    isMemberOf([], [employee(9)]);
    const session = await start();
    await act(() => session.current.resolveAuthenticatedRoute(ada));
    expect(session.current.userProfile).toMatchObject({ business_id: 9, role: 'cashier' });
    expect(await read('selected_business')).toMatchObject({ id: 9, role: 'cashier' });
  });

  it.each([
    ['/(tabs)/pos', anchor],
    ['/enter-business', null],
  ])('is %s without a network when the location is %o', async (route, location) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    repo.fetchStaffMemberships.mockRejectedValue(new TypeError('Network request failed'));
    if (location) await store('activeRestaurant', location);
    const session = await start();
    expect(await session.current.resolveAuthenticatedRoute(ada)).toBe(route);
  });
});
