import { act, fireEvent, render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';
import { Failure } from '../../app/services/failure';
import { useFleetStore } from '../../app/store/drivers/fleet';
import { useOrderStore } from '../../app/store/useOrderStore';
import { ErrorBanner } from './ErrorBanner';

const error = new Failure('offline');
const [failed, read] = [
  { error, isLoading: false },
  { error: null, isLoading: false },
];

it('stays closed for the rest of an outage, and tells of the next one', () => {
  const isShownAfter = (orders: object, fleet: object = {}) => {
    act(() => {
      useOrderStore.setState(orders);
      useFleetStore.setState(fleet);
    });
    return screen.queryByText('There is no connection.') !== null;
  };
  render(<ErrorBanner>{null}</ErrorBanner>);
  expect(isShownAfter(failed)).toBe(true);
  fireEvent.click(screen.getByRole('button', { name: 'Close' }));
  expect(isShownAfter({ error: null, isLoading: true })).toBe(false);
  expect(isShownAfter(failed, { error })).toBe(false);
  expect(isShownAfter(read)).toBe(false);
  expect(isShownAfter(failed)).toBe(false);
  expect(isShownAfter(read, { error: null })).toBe(false);
  expect(isShownAfter(failed)).toBe(true);
});
