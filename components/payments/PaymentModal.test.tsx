import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, it, vi } from 'vitest';
import type { PaymentModalProps } from './dialog/types';
import PaymentModal from './PaymentModal';

const network = vi.hoisted(() => ({ isConnected: true }));
vi.mock('../../app/providers/NetworkProvider', () => ({ useNetwork: () => network }));
const scope = vi.hoisted(() => ({ business: {} as object | null }));
vi.mock('../../app/providers/TenantScope', () => ({ useTenantScope: () => scope }));

const calls: [string, object?][] = [];
const host: PaymentModalProps = {
  visible: true,
  totalAmount: 13.5,
  onClose: () => calls.push(['onClose']),
  onPaymentComplete: (completion) => calls.push(['onPaymentComplete', completion]),
  onPayLater: (request) => calls.push(['onPayLater', request]),
};

beforeEach(() => {
  calls.length = 0;
  network.isConnected = true;
  scope.business = {};
});

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => userEvent.click(button(name));
const due = () => screen.getByTestId('due-amount').textContent;

async function complete() {
  await waitFor(() => expect(button('Process Payment').hasAttribute('disabled')).toBe(false));
  await press('Process Payment');
}

async function payCash(dollars: string) {
  await press('Cash');
  await userEvent.type(screen.getByRole('textbox'), dollars);
  await press(/^Confirm/);
}

it.each([
  ['pickup', true, ['Cash', 'Card (Terminal)', 'Keyed-In Card']],
  [' Delivery ', true, ['Card (Terminal)', 'Keyed-In Card']],
  [undefined, false, ['Cash']],
])('for %s, online %s, offers %j', (fulfillmentType, isConnected, methods) => {
  network.isConnected = isConnected;
  render(<PaymentModal {...host} fulfillmentType={fulfillmentType} />);
  const tiles = screen.getAllByRole('button', { name: /^(Cash|Card|Keyed)/ });
  const usable = tiles.filter((tile) => !tile.hasAttribute('disabled'));
  expect(usable.map((tile) => tile.getAttribute('aria-label'))).toEqual(methods);
  expect(screen.queryAllByText('Unavailable offline')).toHaveLength(isConnected ? 0 : 2);
});

it('takes no cash without a network for an order that the backend has already', () => {
  network.isConnected = false;
  const { rerender } = render(<PaymentModal {...host} isRecorded />);
  expect(button('Cash').hasAttribute('disabled')).toBe(true);
  expect(screen.getAllByText('Unavailable offline')).toHaveLength(3);
  network.isConnected = true;
  rerender(<PaymentModal {...host} isRecorded />);
  expect(button('Cash').hasAttribute('disabled')).toBe(false);
});

it('takes no card before the fees are known, and says so', () => {
  scope.business = null;
  render(<PaymentModal {...host} />);
  expect(screen.getAllByText('Waiting for the card fees')).toHaveLength(2);
  expect(button('Cash').hasAttribute('disabled')).toBe(false);
  for (const card of ['Card (Terminal)', 'Keyed-In Card']) {
    expect(button(card).hasAttribute('disabled')).toBe(true);
  }
});

it('adds up what was received, and says what to give back', async () => {
  render(<PaymentModal {...host} />);
  await payCash('4');
  expect(due()).toBe('$9.50');
  expect(screen.queryByText('Pay Later')).toBeNull();
  await payCash('20');
  expect(due()).toBe('$0.00');
  screen.getByText('Cash Received: $24.00 | Give Back: $10.50');
  await complete();
  expect(calls).toMatchObject([
    [
      'onPaymentComplete',
      {
        payments: [{ amount: 4 }, { amount: 9.5, change: 10.5 }],
        totalPaid: 13.5,
        totalAmount: 13.5,
        cashReceivedCents: 2400,
        cashChangeCents: 1050,
        remainingAmount: 0,
      },
    ],
  ]);
});

it('completes nothing by the second tap on a cash confirmation', async () => {
  render(<PaymentModal {...host} />);
  await payCash('20');
  button('Process Payment').click();
  expect(calls).toEqual([]);
  await complete();
  expect(calls).toHaveLength(1);
});

it('asks for what the order comes to by now, less what was taken', async () => {
  const { rerender } = render(<PaymentModal {...host} />);
  rerender(<PaymentModal {...host} totalAmount={20} />);
  expect(due()).toBe('$20.00');
  await payCash('5');
  rerender(<PaymentModal {...host} totalAmount={30} />);
  expect(due()).toBe('$25.00');
  // Nobody pays more than is owed by now.
  rerender(<PaymentModal {...host} totalAmount={3} />);
  await complete();
  expect(calls).toEqual([]);
  await press(/^Remove/);
  expect(due()).toBe('$3.00');
});

it('ends once there is nothing to collect, but not before a listed payment was given back', async () => {
  const calledOff = <PaymentModal {...host} onCalledOff={() => calls.push(['onCalledOff'])} />;
  const { rerender } = render(<PaymentModal {...host} />);
  await payCash('5');
  rerender(calledOff);
  expect(calls).toEqual([]);
  screen.getByText(/already paid or cancelled/);
  expect(screen.queryByRole('button', { name: /^(Cash|Card|Keyed)/ })).toBeNull();
  await press(/^Remove/);
  expect(calls).toEqual([['onCalledOff']]);

  rerender(<PaymentModal {...host} visible={false} />);
  rerender(<PaymentModal {...host} />);
  await press('Cash');
  rerender(calledOff);
  expect(calls).toEqual([['onCalledOff'], ['onCalledOff']]);
});

it('closes before the order is left unpaid', async () => {
  render(<PaymentModal {...host} />);
  await press('Pay Later');
  screen.getByText('Save this order as unpaid? The customer will pay $13.50 later.');
  await userEvent.dblClick(button('Save Order'));
  expect(calls).toMatchObject([['onClose'], ['onPayLater', { isPayLater: true, totalAmount: 13.5 }]]);
});

it('completes an order of nothing without a payment', async () => {
  render(<PaymentModal {...host} totalAmount={0} />);
  expect(screen.queryByText('Select Payment Method')).toBeNull();
  await complete();
  expect(calls).toMatchObject([['onPaymentComplete', { payments: [], totalPaid: 0 }]]);
});
