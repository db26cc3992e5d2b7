import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it, onTestFinished, vi } from 'vitest';
import { shieldLastTap, shieldNextOrder, TapGuard } from './TapGuard';

it('frees the place of the last tap after a moment, also when the clock was set back', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  render(<TapGuard testID="screen" />);
  const guarded = () => screen.getByTestId('screen').childElementCount > 0;

  fireEvent.mouseDown(screen.getByTestId('screen'));
  vi.setSystemTime(Date.now() - 3_600_000);
  act(shieldLastTap);
  expect(guarded()).toBe(true);
  act(() => void vi.advanceTimersByTime(400));
  expect(guarded()).toBe(false);
});

it('keeps the place longer once an order has ended, also when a dialog closes meanwhile', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  render(<TapGuard testID="screen" />);
  const dialog = render(<TapGuard />);
  const guarded = () => screen.getByTestId('screen').childElementCount > 0;

  fireEvent.mouseDown(screen.getByTestId('screen'));
  // The backend takes its time.
  act(() => void vi.advanceTimersByTime(2000));
  act(shieldNextOrder);
  dialog.unmount();
  act(() => void vi.advanceTimersByTime(799));
  expect(guarded()).toBe(true);
  act(() => void vi.advanceTimersByTime(1));
  expect(guarded()).toBe(false);
});
