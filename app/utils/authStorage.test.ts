import AsyncStorage from '@react-native-async-storage/async-storage';
import { beforeEach, expect, it, vi } from 'vitest';
import { getBusinessId } from '../services/getBusinessId';
import {
  clearAuthKeys,
  getCurrentTenantScope,
  readCachedActiveRestaurantOnce,
  registerResetOnScopeChange,
  resetCurrentTenantScope,
  resetScopeCaches,
  scopedStorageKey,
  setCurrentTenantScope,
} from './authStorage';

beforeEach(resetCurrentTenantScope);

it.each([
  [12, 34, 'cache:12:34'],
  [12, null, 'cache:12:all'],
  [null, undefined, 'cache:none:all'],
  [0, 34, 'cache:0:34'],
])('the cache of business %s and location %s is %s', (businessId, locationId, key) => {
  expect(scopedStorageKey('cache', businessId, locationId)).toBe(key);
});

it('reads the stored location once for callers at the same time', async () => {
  await AsyncStorage.setItem('activeRestaurant', '{"id":3}');
  const read = vi.spyOn(AsyncStorage, 'getItem');
  expect(await Promise.all([readCachedActiveRestaurantOnce(), readCachedActiveRestaurantOnce()])).toEqual([
    { id: 3 },
    { id: 3 },
  ]);
  expect(read).toHaveBeenCalledOnce();
  read.mockRestore();
  for (const unusable of ['{"name":"Oak"}', '{broken']) {
    await AsyncStorage.setItem('activeRestaurant', unusable);
    expect(await readCachedActiveRestaurantOnce()).toBeNull();
  }
});

it('empties every registered cache, whatever another one does', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const cache = vi.fn<() => void>();
  const unregister = [
    registerResetOnScopeChange(() => Promise.reject(new Error('reader is busy'))),
    registerResetOnScopeChange(cache),
    registerResetOnScopeChange(cache),
  ];
  await resetScopeCaches();
  expect(cache).toHaveBeenCalledOnce();
  for (const stop of unregister) stop();
  await resetScopeCaches();
  expect(cache).toHaveBeenCalledOnce();
});

it('forgets the person at sign-out and keeps the device as it is, also when the store fails', async () => {
  await AsyncStorage.multiSet([
    ['auth', '{}'],
    ['sb-127-auth-token', '{}'],
    ['supabase.auth.token', '{}'],
    ['offline-sync-queue', '[]'],
    ['pendingLoginEmail', 'ana@example.com'],
  ]);
  await clearAuthKeys();
  expect([...(await AsyncStorage.getAllKeys())].sort()).toEqual(['offline-sync-queue', 'pendingLoginEmail']);

  setCurrentTenantScope({ businessId: 7 });
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(AsyncStorage, 'getAllKeys').mockRejectedValueOnce(new Error('disk'));
  await clearAuthKeys();
  expect(getCurrentTenantScope().businessId).toBeNull();
});

it.each([
  [{ activeRestaurant: '{"business_id":0}', userProfile: '{"business_id":"7"}' }, 7],
  [{ activeRestaurant: '{broken', userProfile: '{"business_id":7}' }, null],
  [{ auth: '{"business_id":8,"profile":{"business_id":9}}' }, 9],
  [{ auth: '{"business_id":8,"profile":{"name":"Ana"}}' }, 8],
  [{}, null],
])('finds the business in %j: %s', async (stored, id) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  await AsyncStorage.multiSet(Object.entries(stored));
  expect(await getBusinessId()).toBe(id);
});
