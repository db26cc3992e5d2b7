import AsyncStorage from '@react-native-async-storage/async-storage';
import { cleanup, configure } from '@testing-library/react';
import { afterAll, afterEach, beforeEach, vi } from 'vitest';
import { PATIENCE_MS } from './patience.mts';

configure({ asyncUtilTimeout: PATIENCE_MS });

const TABLET = { width: 1280, height: 800 };

beforeEach(() => {
  // happy-dom reports a width of 0, which every layout would take for a phone.
  window.innerWidth = TABLET.width;
  window.innerHeight = TABLET.height;
  for (const [name, value] of [
    ['clientWidth', TABLET.width],
    ['clientHeight', TABLET.height],
  ] as const) {
    Object.defineProperty(document.documentElement, name, { value, configurable: true });
  }
  window.dispatchEvent(new Event('resize'));
});

afterEach(async () => {
  cleanup();
  vi.clearAllMocks();
  await AsyncStorage.clear();
});

// A cart is written a moment after it has changed. The next file would begin with it.
afterAll(async () => {
  const { flushAllCartPersistence } = await import('../app/store/cart/persistence');
  void flushAllCartPersistence();
  await AsyncStorage.clear();
});
