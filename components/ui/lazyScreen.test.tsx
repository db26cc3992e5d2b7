import { fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { ErrorBoundary } from '../ErrorBoundary';
import { lazyDialog, lazyScreen, loadOtherScreens } from './lazyScreen';

const part = (text: string) => ({ default: () => <Text>{text}</Text> });

it('tries again to load what the network kept back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const load = vi.fn<() => Promise<ReturnType<typeof part>>>();
  load.mockRejectedValueOnce(new Error('offline')).mockResolvedValue(part('Orders'));
  const Orders = lazyScreen(load);
  render(<Orders />, { wrapper: ErrorBoundary });
  fireEvent.click(await screen.findByRole('button', { name: 'Try Again' }));
  expect(await screen.findByText('Orders')).toBeTruthy();
});

it('loads a dialog when it opens and keeps what it knows while it is closed', async () => {
  const load = vi.fn<() => Promise<ReturnType<typeof part>>>(async () => part('Dialog'));
  const Dialog = lazyDialog(load);
  const { rerender } = render(<Dialog visible={false} />);
  expect(load).not.toHaveBeenCalled();
  rerender(<Dialog visible />);
  const shown = await screen.findByText('Dialog');
  rerender(<Dialog visible={false} />);
  expect(screen.getByText('Dialog')).toBe(shown);
});

it('shows a screen at once when its code was loaded before', async () => {
  const Orders = lazyScreen(async () => part('Orders'));
  await loadOtherScreens();
  render(<Orders />);
  expect(screen.getByText('Orders')).toBeTruthy();
});

it('soon loads what belongs to a screen that is first shown after the start', async () => {
  await loadOtherScreens();
  const load = vi.fn<() => Promise<ReturnType<typeof part>>>(async () => part('Dialog'));
  lazyDialog(load);
  expect(load).toHaveBeenCalledOnce();
});
