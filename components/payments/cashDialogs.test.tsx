import { fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, it, vi } from 'vitest';
import * as functions from '../../app/data/payments/functions';
import type { CashTenderEntry, ChangeDueSummary } from '../../app/services/checkout/paying/entries';
import { tellLeftCash } from '../../app/services/checkout/paying/leftCash';
import { transformOrder } from '../../app/services/orders/transformOrder';
import { orderService } from '../../app/services/OrderService';
import * as nativeAlert from '../../platform/alert';
import { storage } from '../../platform/storage';
import CashPaymentModal from './CashPaymentModal';
import ChangeDueModal from './ChangeDueModal';
import PaymentModal from './PaymentModal';

vi.mock('../../app/providers/TenantScope', () => ({ useTenantScope: () => ({}) }));

const button = (name: string | RegExp) => screen.getByRole('button', { name });
const press = (name: string | RegExp) => userEvent.click(button(name));
const received = () => screen.getByRole<HTMLInputElement>('textbox').value;

function open(remainingAmount: number) {
  const onPaymentSuccess = vi.fn<(entry: object) => void>();
  const onClose = vi.fn<() => void>();
  const dialog = (visible: boolean) => (
    <CashPaymentModal
      visible={visible}
      remainingAmount={remainingAmount}
      onPaymentSuccess={onPaymentSuccess}
      onClose={onClose}
    />
  );
  const { rerender } = render(dialog(true));
  return { onPaymentSuccess, onClose, show: (visible: boolean) => rerender(dialog(visible)) };
}

type Taken = Partial<CashTenderEntry>;

it.each<[number, (string | RegExp)[], string, string, Taken]>([
  [
    12.34,
    ['2', '0'],
    'Confirm $20.00 - Give $7.66 Back',
    '$7.66',
    { amount: 12.34, received: 20, change: 7.66, amountCents: 1234, receivedCents: 2000, changeCents: 766 },
  ],
  [
    12.34,
    [/^Due Amount/],
    'Confirm Exact $12.34',
    '$0.00',
    { amount: 12.34, received: 12.34, change: 0, isPartial: false },
  ],
  [
    30,
    ['+$10'],
    'Confirm Partial $10.00',
    '$20.00',
    { amount: 10, received: 10, change: 0, amountCents: 1000, isPartial: true },
  ],
  [41, ['$50', '+$20', '+$20', '$45'], 'Confirm $45.00 - Give $4.00 Back', '$4.00', { receivedCents: 4500 }],
])('of %d owed, %s offers "%s" and shows %s', async (due, presses, label, figure, entry) => {
  const { onPaymentSuccess, onClose } = open(due);
  for (const name of presses) await press(name);
  expect(screen.getByText(figure)).toBeTruthy();
  fireEvent.click(button(label));
  fireEvent.click(button(label));
  expect(onPaymentSuccess).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ method: 'cash', ...entry }),
  );
  expect(onClose).toHaveBeenCalledOnce();
});

it('starts anew each time, and takes nothing without an amount', async () => {
  const { onPaymentSuccess, show } = open(12.34);
  await press('+$20');
  await press('+$20');
  expect(received()).toBe('40.00');
  show(false);
  show(true);
  expect(received()).toBe('');
  await userEvent.type(screen.getByRole('textbox'), '.');
  fireEvent.click(button('Enter Amount'));
  expect(onPaymentSuccess).not.toHaveBeenCalled();
});

const summary = { orderCode: '#42', totalCents: 5000, receivedCents: 2500, changeCents: 500 };

it.each<[string, ChangeDueSummary, RegExp]>([
  ['with an order code', summary, /Customer#42Order Total:\$50.00Cash Received:\$25.00Give.*\$5.00.*1x\$5/],
  ['without one', { ...summary, orderCode: '' }, /CustomerOrder Total/],
  ['nothing to give', { ...summary, changeCents: 0 }, /^$/],
])('shows the change to hand over: %s', (_, given, text) => {
  render(<ChangeDueModal visible summary={given} onClose={() => {}} />);
  expect(document.body.textContent).toMatch(text);
});

it.each([
  {
    key: 'has paid',
    dialog: <PaymentModal visible totalAmount={5} onClose={() => {}} onPaymentComplete={async () => {}} />,
  },
  { key: 'has the change', dialog: <ChangeDueModal visible summary={summary} onClose={() => {}} /> },
])(
  'keeps what an earlier guest still gets back from the screen until this one $key',
  async ({ key, dialog }) => {
    const sale = { orderId: 5, orderKey: key, receivedCents: 2000, changeCents: 460 };
    await storage.setItem(`unread-cash-sale:${key}`, JSON.stringify(sale));
    vi.spyOn(orderService, 'getOrderById').mockResolvedValue(
      transformOrder({ id: 5, payment_status: 'paid' }),
    );
    vi.spyOn(functions, 'invokeCheckout').mockResolvedValue({});
    const alert = vi.spyOn(nativeAlert, 'showNativeAlert').mockReturnValue();
    const { unmount } = render(dialog);
    await tellLeftCash();
    expect(alert).not.toHaveBeenCalled();
    unmount();
    const text = expect.stringContaining('To give back: $4.60');
    await vi.waitFor(() =>
      expect(alert).toHaveBeenCalledExactlyOnceWith('Already Paid', text, expect.anything()),
    );
  },
);
