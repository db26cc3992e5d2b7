import AsyncStorage from '@react-native-async-storage/async-storage';
import { cleanup } from '@testing-library/react';
import { afterAll, afterEach, beforeEach, vi } from 'vitest';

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

// Test files share one process; stores and services must not pass from one to the next.
afterAll(() => {
  vi.resetModules();
});
