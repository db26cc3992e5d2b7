import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeEach, describe, expect, it, test, vi } from 'vitest';
import { giveUpAwaited } from '../../app/store/openAfter';
import { useToastStore } from '../../app/store/toasts';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import * as documents from '../../platform/documents';
import { printService } from '../../services/print/PrintService';
import type { PrintResult } from '../../services/print/types';
import type { ReceiptOrderRecord } from '../../services/receiptOrder';
import { ReceiptPreviewModal } from './ReceiptPreviewModal';

const RESTAURANT = { name: 'Bread & "Butter" <Grill>', phone: '555 010 0100', email: 'hello@bread.test' };

const ORDER: ReceiptOrderRecord = {
  orderCode: '#1042',
  createdAt: '2027-01-15T17:05:00Z',
  status: 'ready',
  fulfillment_type: 'Dine-In',
  tableNumber: 4,
  isWalkInCustomer: true,
  customerName: 'x',
  driverName: 'Léa',
  driverPhone: '555 010 0199',
  items: [
    {
      id: 1,
      name: 'Pizza <b>',
      price: 1000,
      quantity: 2,
      modifiers: [
        '1*Olives',
        { name: 'Sauce', items: [{ price: 50, quantity: 2 }, null, '2* Basil'] },
        { name: 'Thin', price: 0 },
      ],
      comment: 'well done',
    },
    { id: 1, price: 300, total: 327 },
  ],
  subtotal: 2000,
  discount: 250,
  tip: 0,
  totalAmount: 1750,
  cashTender: { receivedCents: 2000, changeCents: 250 },
};

const sent: PrintResult = { success: true, sentPhysical: true, error: null };

const setPrinter = (ip: string) => printService.saveSettings({ ip });
const texts = () => screen.getByTestId('receipt-preview').textContent ?? '';
const press = (name: string) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
const toast = () => useToastStore.getState().toast;

const show = (props: Partial<Parameters<typeof ReceiptPreviewModal>[0]> = {}) => {
  const onClose = vi.fn();
  const view = render(
    <ReceiptPreviewModal visible order={ORDER} restaurant={RESTAURANT} onClose={onClose} {...props} />,
  );
  return { onClose, ...view };
};

beforeEach(() => {
  vi.restoreAllMocks();
  setActiveStoreTimeZone('UTC');
  useToastStore.setState({ toast: null });
});

test('shows the receipt as the guest knows the order', () => {
  show();
  for (const text of [
    'Receipt Preview · #104201/15/2027 05:05 PM',
    'Bread & "Butter" <Grill>Tel: (555) 010-0100ORDER RECEIPT',
    'Type:Dine-in (Table 4)',
    'Payment Status:Pending Payment',
    'Customer:Walk-in Customer',
    'Driver:Léa · (555) 010-0199',
    '2x Pizza <b>+ Olives+ 2x Modifier (+$1.00)+ 2* Basil+ ThinNote: well done$20.00',
    '1x Unknown Item$3.00',
    'Subtotal:$20.00Discount:-$2.50TOTAL:$17.50Cash Received:$20.00Change Back:$2.50',
  ]) {
    expect(texts()).toContain(text);
  }
});

test('says that the money went back', () => {
  show({ order: { ...ORDER, paymentStatus: 'refunded' } });
  expect(texts()).toContain('Payment Status:REFUNDED');
});

test('shows nothing without an order, and no Print button where the host prints', () => {
  const { rerender } = show({ order: null });
  expect(screen.queryByTestId('receipt-preview')).toBeNull();
  rerender(<ReceiptPreviewModal visible order={{ id: 1 }} showPrintButton={false} />);
  expect(texts()).toContain('No items');
  expect(screen.queryByRole('button', { name: 'Print' })).toBeNull();
});

describe('with a receipt printer', () => {
  beforeEach(() => setPrinter('10.0.0.5'));

  test('two quick taps print once, and the drawer stays shut', async () => {
    const print = vi.spyOn(printService, 'printOrderMarkup').mockResolvedValue(sent);
    const { onClose } = show();
    press('Print');
    press('Print');
    await waitFor(() =>
      expect(toast()).toMatchObject({ kind: 'success', text: 'Order #1042 sent to printer' }),
    );
    expect(print.mock.calls).toEqual([[ORDER, RESTAURANT, { kickDrawer: false }]]);
    expect(onClose).toHaveBeenCalledOnce();
  });

  test('a failed print can be tried again', async () => {
    const failed = { success: false, sentPhysical: false, error: 'Printer off' };
    const print = vi.spyOn(printService, 'printOrderMarkup').mockResolvedValue(failed);
    const { onClose } = show();
    for (const tries of [1, 2]) {
      press('Print');
      await waitFor(() => expect(print).toHaveBeenCalledTimes(tries));
      await waitFor(() =>
        expect(screen.getByRole('button', { name: 'Print' })).toHaveProperty('disabled', false),
      );
    }
    expect(toast()).toMatchObject({ kind: 'error', title: 'Print Failed', text: 'Printer off' });
    expect(onClose).not.toHaveBeenCalled();
  });

  test('a print that ends late does not close the next receipt', async () => {
    let finish = (_result: PrintResult) => {};
    const print = vi.spyOn(printService, 'printOrderMarkup').mockReturnValue(
      new Promise((resolve) => {
        finish = resolve;
      }),
    );
    const { onClose, unmount } = show();
    press('Print');
    await waitFor(() => expect(print).toHaveBeenCalled());
    unmount();
    finish(sent);
    await waitFor(() => expect(toast()?.kind).toBe('success'));
    expect(onClose).not.toHaveBeenCalled();
  });
});

describe('without a receipt printer', () => {
  beforeEach(() => setPrinter('  '));

  test('the system prints a page that shows every name as typed', async () => {
    const printPdf = vi.spyOn(documents, 'printPdf').mockResolvedValue();
    const renderPdf = vi.spyOn(documents, 'renderPdf');
    const { onClose } = show();
    press('Print');
    await waitFor(() => expect(printPdf).toHaveBeenCalled());
    expect(onClose).toHaveBeenCalledOnce();

    const html = renderPdf.mock.calls[0]?.[0] ?? '';
    const page = new DOMParser().parseFromString(html, 'text/html');
    expect(page.querySelector('h1')?.textContent).toBe(RESTAURANT.name);
    expect(page.querySelector('header')?.textContent).toContain('hello@bread.test');
    expect(page.querySelector('td')?.textContent).toContain('2x Pizza <b>');
    expect(page.body.textContent).toContain('Driver:Léa\n');
    expect(html).not.toMatch(/<script|<title|<b>/);
  });

  it.each([
    ['Print', 'printPdf'],
    ['Share', 'shareFile'],
  ] as const)('%s opens nothing over what staff have turned to', async (button, opening) => {
    let finish = (_file: documents.DeviceFile) => {};
    const rendered = new Promise<documents.DeviceFile>((resolve) => {
      finish = resolve;
    });
    const renderPdf = vi.spyOn(documents, 'renderPdf').mockReturnValue(rendered);
    const opened = vi.spyOn(documents, opening).mockResolvedValue();
    show();
    press(button);
    await waitFor(() => expect(renderPdf).toHaveBeenCalled());
    giveUpAwaited();
    finish({ uri: 'page:receipt', name: 'receipt' });
    await new Promise((resolve) => setTimeout(resolve));
    expect(opened).not.toHaveBeenCalled();
  });

  test('a refused print dialog is reported', async () => {
    vi.spyOn(console, 'error').mockReturnValue();
    vi.spyOn(documents, 'printPdf').mockRejectedValue(new Error('No print dialog'));
    show();
    press('Print');
    await waitFor(() => expect(toast()).toMatchObject({ title: 'Print Failed', text: 'No print dialog' }));
  });
});

it.each([
  ['a device that cannot share', async () => false, 'Sharing is not available on this device'],
  ['a share that fails', () => Promise.reject(new Error('x')), 'Failed to share receipt'],
])('%s says so and keeps the receipt open', async (_name, canShareFiles, text) => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(documents, 'canShareFiles').mockImplementation(canShareFiles);
  const { onClose } = show();
  press('Share');
  await waitFor(() => expect(toast()).toMatchObject({ kind: 'error', text }));
  expect(onClose).not.toHaveBeenCalled();
});
