import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { formatFulfillmentTypeStatic } from '../../app/i18n/formatters';
import { translate } from '../../app/i18n/translate';
import { CartTotalsFooter } from './CartTotalsFooter';
import { OrderTypeHeader } from './OrderTypeHeader';
import { getOrderTypes } from './orderTypes';

it.each([
  [
    ['delivery', 'dine-in'],
    ['Delivery', 'Dine-in'],
  ],
  [
    [' Dine-In ', 'PICKUP', 'pickup', 'takeout', '', null],
    ['Dine-in', 'Pickup'],
  ],
  [[], []],
  [null, ['Pickup']],
])('a location with %j offers %j', (types, labels) => {
  expect(getOrderTypes(types, formatFulfillmentTypeStatic).map(({ label }) => label)).toEqual(labels);
});

it('asks for the table only of guests who stay', () => {
  const onOrderTypeChange = vi.fn<(type: string) => void>();
  const onTableNumberChange = vi.fn<(table: string) => void>();
  const header = (orderType: string) => (
    <OrderTypeHeader
      orderTypes={getOrderTypes(['dine-in', 'pickup'], formatFulfillmentTypeStatic)}
      tableNumber="A12"
      t={translate}
      orderType={orderType}
      onOrderTypeChange={onOrderTypeChange}
      onTableNumberChange={onTableNumberChange}
    />
  );
  const { rerender } = render(header('Pickup'));
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Pickup');
  expect(screen.queryByPlaceholderText('Table #')).toBeNull();
  fireEvent.click(screen.getByRole('tab', { name: 'Dine-in' }));
  expect(onOrderTypeChange).toHaveBeenCalledExactlyOnceWith('dine-in');

  rerender(header('dine-in'));
  fireEvent.change(screen.getByDisplayValue('A12'), { target: { value: 'A1' } });
  expect(onTableNumberChange).toHaveBeenCalledExactlyOnceWith('A1');
});

it('adds up the order, and saves it once at a time', () => {
  const onSaveOrder = vi.fn<() => void>();
  const onPayment = vi.fn<() => void>();
  const footer = (deliveryFee: number, isSaving: boolean) => (
    <CartTotalsFooter
      subTotal={20}
      tax={1.45}
      serviceFee={0}
      tip={0}
      total={24.44}
      taxRate={0.0725}
      bottomInset={0}
      deliveryFee={deliveryFee}
      isSaving={isSaving}
      onSaveOrder={onSaveOrder}
      onPayment={onPayment}
      onCancelOrder={vi.fn<() => void>()}
      formatPrice={(dollars) => dollars.toFixed(2)}
      t={translate}
    />
  );
  const { rerender } = render(footer(2.99, true));
  for (const text of ['Tax (7%)', '$1.45', 'Delivery Fee', '$2.99', '$24.44']) {
    expect(screen.getByText(text)).toBeTruthy();
  }
  fireEvent.click(screen.getByRole('button', { name: 'Saving...' }));
  fireEvent.click(screen.getByRole('button', { name: 'Charge $24.44' }));
  expect(onSaveOrder).not.toHaveBeenCalled();
  expect(onPayment).toHaveBeenCalledOnce();

  rerender(footer(0, false));
  expect(screen.queryByText(/Fee/)).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Save' }));
  expect(onSaveOrder).toHaveBeenCalledOnce();
});
