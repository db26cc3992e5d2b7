import { act, fireEvent, render, screen } from '@testing-library/react';
import { type ComponentProps } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { translate } from '../../app/i18n/translate';
import type { CustomerRecord } from '../../app/services/CustomerService';
import type { CartCustomer } from '../../app/store/cart/types';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { CustomerSearchBox } from './CustomerSearchBox';

type Props = ComponentProps<typeof CustomerSearchBox>;

const addresses = [
  { street: '1 Oak St', apt: '4B', formatted: '1 Oak St, 4B, Salem' },
  { street: '2 Elm St' },
];
const ann = { id: 5, name: 'Ann', phone: '+5550100199', addresses } as CustomerRecord;
const searchCustomers = vi.fn<Props['searchCustomers']>();

const HOST = {
  orderTiming: 'asap',
  fulfillmentTime: null,
  deliveryInstructions: '',
  selectedCustomer: null,
  selectedAddressIndex: 0,
  language: 'en',
  searchResetKey: 0,
  searchCustomers,
  t: (key, params) => translate(key, params),
  onSelectCustomer: vi.fn<Props['onSelectCustomer']>(),
  onRemoveCustomer: vi.fn<() => void>(),
  onNewCustomer: vi.fn<(text: string) => void>(),
  onEditCustomer: vi.fn<() => void>(),
  onOpenPastOrders: vi.fn<() => void>(),
  onSelectAddressIndex: vi.fn<(position: number) => void>(),
  onAddAddress: vi.fn<() => void>(),
  onEditAddress: vi.fn<Props['onEditAddress']>(),
  onSetOrderTiming: vi.fn<Props['onSetOrderTiming']>(),
  onSetFulfillmentTime: vi.fn<Props['onSetFulfillmentTime']>(),
  onOpenTimeModal: vi.fn<() => void>(),
  onSetDeliveryInstructions: vi.fn<(text: string) => void>(),
} satisfies Props;

function show(props: Partial<Props> = {}) {
  const { rerender } = render(<CustomerSearchBox {...HOST} {...props} />);
  return (next: Partial<Props>) => rerender(<CustomerSearchBox {...HOST} {...next} />);
}

beforeEach(() => {
  vi.useFakeTimers();
  searchCustomers.mockResolvedValue([ann]);
});
afterEach(() => vi.useRealTimers());

const pause = (ms = 250) => act(() => vi.advanceTimersByTimeAsync(ms));
const field = () => screen.getByPlaceholderText<HTMLInputElement>('Search customer by name or phone');
const type = (value: string) => fireEvent.change(field(), { target: { value } });
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

it('searches after a pause, for three letters and more', async () => {
  show();
  type('an ');
  await pause();
  type('ann');
  await pause(200);
  type(' ann');
  await pause();
  expect(searchCustomers.mock.calls).toEqual([[' ann']]);
  expect(screen.getByText('(555) 010-0199')).toBeTruthy();
  press(/^Ann/);
  expect(HOST.onSelectCustomer).toHaveBeenCalledWith(ann);
  expect(field().value).toBe('');
});

it('shows nothing that was found for an earlier text', async () => {
  show();
  searchCustomers.mockImplementation(
    (text) =>
      new Promise((resolve) => setTimeout(resolve, text === 'ann' ? 1000 : 500, [{ ...ann, name: text }])),
  );
  type('ann');
  await pause();
  type('bob');
  await pause(1500);
  expect(screen.queryByText('ann')).toBeNull();
  expect(screen.getByText('bob')).toBeTruthy();
  type('carl');
  await pause();
  type('ca');
  await pause(1500);
  expect(screen.queryByText('carl')).toBeNull();
});

it('tells a search without a match from one that failed, and starts afresh when told to', async () => {
  const update = show();
  searchCustomers.mockResolvedValueOnce([]).mockRejectedValueOnce(new Error('offline'));
  type('nobody');
  await pause();
  expect(screen.getByText('No customers found')).toBeTruthy();
  type('nobody else');
  await pause();
  expect(screen.queryByText('No customers found')).toBeNull();
  update({ hasSearchFailed: true });
  type('nobody at all');
  await pause();
  searchCustomers.mockResolvedValueOnce([]);
  type('nobody');
  await pause();
  expect(screen.getByText('Unavailable offline')).toBeTruthy();
  // The network is back.
  await pause(3000);
  await pause();
  expect(screen.getByText('Ann')).toBeTruthy();
  update({ searchResetKey: 1 });
  expect(field().value).toBe('');
});

it.each<[string, Partial<Props> & { selectedCustomer: CartCustomer }]>([
  ['1 Oak St, 4B', { selectedCustomer: ann }],
  ['Select Address', { selectedCustomer: ann, selectedAddressIndex: 7 }],
  ['9 Ash St', { selectedCustomer: ann, selectedAddressIndex: -1, orderAddress: '9 Ash St' }],
  ['3 Fir St', { selectedCustomer: { ...ann, addresses: [], address: ' 3 Fir St ' } }],
  ['No address', { selectedCustomer: { ...ann, addresses: [] } }],
])('delivers to "%s"', (text, props) => {
  show(props);
  expect(screen.getByText(text)).toBeTruthy();
});

it('offers the addresses of the customer, to choose and to edit', () => {
  show({ selectedCustomer: ann });
  press('1 Oak St, 4B');
  press('Edit Delivery Address: 2 Elm St');
  expect(HOST.onEditAddress).toHaveBeenCalledWith(1, addresses[1]);
  press('2 Elm St');
  expect(HOST.onSelectAddressIndex).toHaveBeenCalledWith(1);
  expect(screen.queryByText('2 Elm St')).toBeNull();
});

it('asks for the time of a later order unless it is known, and shows it on the clock of the store', () => {
  setActiveStoreTimeZone('America/New_York');
  const update = show();
  press('Later');
  expect(HOST.onOpenTimeModal).toHaveBeenCalledOnce();
  update({ orderTiming: 'later', fulfillmentTime: '2027-01-16T02:05:00Z', deliveryInstructions: ' Gate 4 ' });
  press('Later');
  expect(HOST.onOpenTimeModal).toHaveBeenCalledOnce();
  expect(screen.getByText('9:05 PM')).toBeTruthy();
  expect(screen.getByText('Fri, Jan 15')).toBeTruthy();
  press('Gate 4');
  expect(HOST.onOpenTimeModal).toHaveBeenCalledTimes(2);
  press('ASAP');
  expect(HOST.onSetFulfillmentTime).toHaveBeenCalledWith(null);
  setActiveStoreTimeZone(null);
});
