import { expect, test, vi } from 'vitest';
import { randomUuid } from './uuid';

test('makes version-4 ids also where the browser has no randomUUID', () => {
  vi.stubGlobal('crypto', { getRandomValues: (bytes: Uint8Array) => bytes.fill(255) });
  expect(randomUuid()).toBe('ffffffff-ffff-4fff-bfff-ffffffffffff');
  vi.unstubAllGlobals();
  expect(randomUuid()).not.toBe(randomUuid());
});
