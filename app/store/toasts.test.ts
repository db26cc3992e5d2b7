/*
 * Runs the toast module on fake timers and reads the visible title after each step, to see which
 * notices replace, wait or drop out.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { hideToast, showToast, useToastStore } from './toasts';

const shown = () => useToastStore.getState().toast?.title;

beforeEach(() => {
  vi.useFakeTimers();
  return () => {
    vi.runAllTimers();
    vi.useRealTimers();
  };
});

it('shows an outcome at once, and a remark only when the outcome has been read', () => {
  showToast('error', 'Card declined');
  showToast('success', 'Paid');
  expect(shown()).toBe('Paid');
  showToast('info', 'No printer');
  showToast('info', 'Reader update');
  // The repeat removes the earlier 'No printer' and joins the end, so 'Reader update' is now first
  // in line.
  showToast('info', 'No printer');
  expect(shown()).toBe('Paid');
  vi.advanceTimersByTime(4000);
  expect(shown()).toBe('Reader update');
  showToast('info', 'Update canceled');
  expect(shown()).toBe('Update canceled');
  hideToast();
  expect(shown()).toBe('No printer');
  vi.advanceTimersByTime(4000);
  expect(shown()).toBeUndefined();
});
