import { render, screen } from '@testing-library/react';
import { ExpoRoot } from 'expo-router';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, it, onTestFinished, vi } from 'vitest';
import TabsLayout from '../(tabs)/_layout';
import MenuTab from '../(tabs)/pos';
import { pagesOf } from '../../test/pagesOf';
import RootLayout from '../_layout';

/** A tablet's store: each look into it takes a while, and several at once take no longer. */
const device = vi.hoisted(() => {
  const HOUR_S = 3600;
  const user = { id: 'a0000000-0000-4000-8000-000000000001', email: 'ada@one.test' };
  const session = {
    access_token: 'a.b.c',
    refresh_token: 'd',
    token_type: 'bearer',
    expires_in: HOUR_S,
    expires_at: Math.floor(Date.now() / 1000) + HOUR_S,
    user,
  };
  const stored: Record<string, unknown> = {
    userProfile: { user_id: user.id, business_id: 7, role: 'cashier' },
    activeRestaurant: { id: 3, business_id: 7, name: 'Market' },
    '@pos_menu_cache:7:3': {
      products: [{ id: 1, name: 'Soup', price: 5, fulfillment_types: ['pickup'] }],
      categories: [],
      modifiers: [],
      diet: [],
    },
  };
  const reads: { key: string; round: number }[] = [];
  let round = 0;
  let answer: Promise<void> | null = null;
  const look = <Value,>(key: string, value: Value): Promise<Value> => {
    reads.push({ key, round });
    answer ??= new Promise((resolve) => {
      setTimeout(() => {
        round += 1;
        answer = null;
        resolve();
      }, 50);
    });
    return answer.then(() => value);
  };
  const base = {
    getItem: (key: string) => {
      const value = key.startsWith('sb-') ? session : stored[key];
      return look(key, value === undefined ? null : JSON.stringify(value));
    },
    getAllKeys: () => look('all keys', Object.keys(stored)),
    multiSet: async () => {},
    multiRemove: async () => {},
  };
  return { base, reads };
});
vi.mock('@react-native-async-storage/async-storage', () => ({ default: device.base }));
vi.mock('../../platform/storage', () => import('../../platform/storage.native'));
vi.mock('./pages', () => ({ pages: Object.assign(() => {}, { keys: () => [] }) }));

const metrics = {
  insets: { top: 0, bottom: 0, left: 0, right: 0 },
  frame: { x: 0, y: 0, width: 1280, height: 800 },
};
const pages = pagesOf({
  './_layout.tsx': () => (
    <SafeAreaProvider initialMetrics={metrics}>
      <RootLayout />
    </SafeAreaProvider>
  ),
  './(tabs)/_layout.tsx': TabsLayout,
  './(tabs)/pos.tsx': MenuTab,
});

it('looks each thing up once, and the menu as soon as it knows whose', async () => {
  // What is still to be tried again ends with the test.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  vi.stubGlobal('fetch', () => new Promise(() => {}));
  onTestFinished(() => void vi.unstubAllGlobals());
  vi.spyOn(console, 'warn').mockReturnValue();

  render(<ExpoRoot context={pages} location="/pos" />);
  expect(await screen.findByText('Soup')).toBeTruthy();
  const keys = device.reads.map(({ key }) => key);
  expect(keys.filter((key, index) => keys.indexOf(key) !== index)).toEqual([]);
  const roundOf = (wanted: string) => device.reads.find(({ key }) => key === wanted)?.round ?? NaN;
  expect(roundOf('@pos_menu_cache:7:3')).toBe(roundOf('activeRestaurant') + 1);
});
