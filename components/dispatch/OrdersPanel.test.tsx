import { act, render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';
import { Failure } from '../../app/services/failure';
import { useOrderStore } from '../../app/store/useOrderStore';
import { OrdersPanel } from './OrdersPanel';

it('takes deliveries that could not be loaded for none only once they are', () => {
  useOrderStore.setState({ orders: [], error: new Failure('offline') });
  render(<OrdersPanel />);
  expect(screen.getByText('Orders Could Not Be Loaded')).toBeTruthy();
  expect(screen.queryByText(/No delivery orders/)).toBeNull();
  act(() => {
    useOrderStore.setState({ error: null });
  });
  expect(screen.getByText(/No delivery orders/)).toBeTruthy();
});
