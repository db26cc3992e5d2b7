import { act, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CustomerAddressEntry } from '../../app/data/types';
import { type CustomerRecord, customerService } from '../../app/services/CustomerService';
import { getAddressPlaceDetails, searchAddressSuggestions } from '../../app/services/GooglePlacesService';
import { useToastStore } from '../../app/store/toasts';
import { AddAddressModal } from './AddAddressModal';
import { AddressAutocompleteInput } from './AddressAutocompleteInput';
import { loadFullCustomer } from './fullCustomer';

vi.mock('../../app/services/GooglePlacesService', async (load) => ({
  ...(await load()),
  searchAddressSuggestions: vi.fn(),
  getAddressPlaceDetails: vi.fn(),
}));
const search = vi.mocked(searchAddressSuggestions);
const details = vi.mocked(getAddressPlaceDetails);

const suggestion = {
  placeId: 'p1',
  description: '1 Oak St, Salem, OR, USA',
  mainText: '1 Oak St',
  secondaryText: 'Salem, OR, USA',
};
const place: CustomerAddressEntry = {
  street: '1 Oak St',
  apt: '4B',
  formatted: '1 Oak St, Salem, OR 97301',
  city: 'Salem',
  state: 'OR',
  zip: '97301',
  place_id: 'p1',
};

beforeEach(() => {
  vi.useFakeTimers();
  search.mockResolvedValue({ status: 'ok', suggestions: [suggestion] });
  details.mockResolvedValue(place);
});
afterEach(() => vi.useRealTimers());

const pause = (ms = 300) => act(() => vi.advanceTimersByTimeAsync(ms));
const type = (text: string, field = 'Address') =>
  fireEvent.change(screen.getByLabelText(field), { target: { value: text } });
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

function showField() {
  const onSelectAddress = vi.fn<(address: CustomerAddressEntry | null) => void>();
  function Host() {
    const [value, setValue] = useState('');
    return (
      <AddressAutocompleteInput
        label="Address"
        value={value}
        onChangeText={setValue}
        onSelectAddress={onSelectAddress}
      />
    );
  }
  render(<Host />);
  return onSelectAddress;
}

it('searches once somebody pauses, for four letters and more', async () => {
  showField();
  type('1 Oa');
  await pause();
  expect(search).not.toHaveBeenCalled();
  type('1 Oak');
  await pause(200);
  type('1 Oak S');
  await pause();
  expect(search.mock.calls.map(([{ input }]) => input)).toEqual(['1 Oak S']);
  expect(screen.getByText('Salem, OR, USA')).toBeTruthy();
});

it('hands over what it knows of a picked address, then the rest, in one session', async () => {
  const onSelectAddress = showField();
  type('1 Oak');
  await pause();
  press(suggestion.description);
  expect(onSelectAddress).toHaveBeenLastCalledWith(
    expect.objectContaining({ street: '1 Oak St', formatted: suggestion.description, place_id: 'p1' }),
  );
  await pause();
  expect(onSelectAddress).toHaveBeenLastCalledWith({ ...place, description: place.formatted });
  expect(screen.getByDisplayValue('1 Oak St, Salem, OR 97301')).toBeTruthy();
  type('2 Elm');
  await pause();
  const [first, next] = search.mock.calls.map(([{ sessionToken }]) => sessionToken);
  expect(details.mock.calls[0]?.[0].sessionToken).toBe(first);
  expect(next).not.toBe(first);
});

it('drops answers that come after the text was changed', async () => {
  const onSelectAddress = showField();
  let answer: (found: CustomerAddressEntry) => void = () => {};
  details.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  type('1 Oak');
  await pause();
  press(suggestion.description);
  search.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 1000, { status: 'error' })));
  type('22 Elm');
  await pause();
  type('22');
  await act(async () => answer(place));
  await pause(1000);
  expect(onSelectAddress).toHaveBeenLastCalledWith(null);
  expect(screen.getByDisplayValue('22')).toBeTruthy();
  expect(screen.queryByText(/unavailable/)).toBeNull();
});

it.each([
  ['missing_key', 0],
  ['error', 1],
] as const)('stays a plain field after "%s"', async (status, remarks) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  showField();
  search.mockResolvedValue({ status, suggestions: [] });
  type('1 Oak');
  expect(screen.getByText('Searching addresses...')).toBeTruthy();
  await pause();
  expect(screen.queryByText('Searching addresses...')).toBeNull();
  expect(screen.queryAllByText(/^Address suggestions unavailable/)).toHaveLength(remarks);
  expect(warn).toHaveBeenCalledOnce();
  warn.mockRestore();
});

const customer = { id: 5, addresses: [place] } as CustomerRecord;
const add = vi.spyOn(customerService, 'addCustomerAddress');
const update = vi.spyOn(customerService, 'updateCustomerAddress');

function openDialog(edited?: CustomerAddressEntry) {
  const onSubmit = vi.fn<(customer: CustomerRecord) => void>();
  const onClose = vi.fn<() => void>();
  const initial = edited && {
    addressIndex: 0,
    initialAddressObj: edited,
    initialAddress: edited.formatted ?? '',
    initialApt: edited.apt ?? '',
  };
  const dialog = (isOpen: boolean) => (
    <AddAddressModal isOpen={isOpen} onSubmit={onSubmit} onClose={onClose} {...initial} customerId={5} />
  );
  const { rerender } = render(dialog(true));
  return { onSubmit, onClose, show: (isOpen: boolean) => rerender(dialog(isOpen)) };
}

it('keeps all that is known of an address when only its apartment changes', async () => {
  update.mockResolvedValue(customer);
  const { onSubmit, onClose } = openDialog({ ...place, formatted: '1 Oak St, 4B, Salem, OR 97301' });
  expect(screen.getByDisplayValue('1 Oak St, Salem, OR 97301')).toBeTruthy();
  type('', 'APT/EXT');
  press('Update Address');
  await pause();
  const { apt: _, ...rest } = place;
  expect(update).toHaveBeenCalledExactlyOnceWith(5, 0, { ...rest, postcode: '97301' });
  expect(onSubmit).toHaveBeenCalledWith(customer);
  expect(onClose).toHaveBeenCalledOnce();
});

it('replaces the apartment of an address that was typed by hand', async () => {
  update.mockResolvedValue(customer);
  openDialog({ street: '12 Elm St, Salem', apt: '4B', formatted: '12 Elm St, Salem, 4B' });
  type('5C', 'APT/EXT');
  press('Update Address');
  await pause();
  const corrected = { street: '12 Elm St, Salem', apt: '5C', formatted: '12 Elm St, Salem, 5C' };
  expect(update).toHaveBeenLastCalledWith(5, 0, corrected);
});

it('adds what was typed, once, and stays open when that fails', async () => {
  add.mockRejectedValueOnce(new Error('Customer not found')).mockResolvedValue(customer);
  const { onClose } = openDialog();
  type(' 1');
  press('Add Address');
  expect(screen.getByText('Address is required')).toBeTruthy();
  type(' 12 Elm St ');
  type(' 4B ', 'APT/EXT');
  press('Add Address');
  await pause();
  expect(screen.getByText('Customer not found')).toBeTruthy();
  press('Add Address');
  press('Add Address');
  await pause();
  expect(add).toHaveBeenCalledTimes(2);
  expect(add).toHaveBeenLastCalledWith(5, { street: '12 Elm St', apt: '4B', formatted: '12 Elm St, 4B' });
  expect(onClose).toHaveBeenCalledOnce();
});

it('does not close the dialog that was opened after a slow save', async () => {
  add.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 1000, customer)));
  const { onSubmit, onClose, show } = openDialog();
  type('12 Elm St');
  press('Add Address');
  show(false);
  show(true);
  type('9 Ash St');
  await pause(1000);
  expect(onSubmit).toHaveBeenCalledWith(customer);
  expect(onClose).not.toHaveBeenCalled();
  expect(screen.getByDisplayValue('9 Ash St')).toBeTruthy();
});

it('tells whoever went on that an address could not be saved', async () => {
  add.mockImplementation(
    () => new Promise((_, fail) => setTimeout(fail, 1000, new Error('Customer not found'))),
  );
  const { show } = openDialog();
  type('12 Elm St');
  press('Add Address');
  show(false);
  await pause(1000);
  const toast = { title: 'Address Not Saved', text: 'Customer not found' };
  expect(useToastStore.getState().toast).toMatchObject(toast);
});

it.each([
  ['2 Elm St, 7, Salem, OR 97301', 1],
  ['3 Ash St', -1],
])('finds the address of an order, %s, among those of its customer', async (street, addressIndex) => {
  const second = { street: '2 Elm St', apt: '7', city: 'Salem', state: 'OR', zip: '97301' };
  const full = { ...customer, addresses: [place, second] };
  vi.spyOn(customerService, 'getCustomerById').mockResolvedValueOnce(full);
  expect(await loadFullCustomer({ id: 5, addresses: [{ street }] })).toEqual({
    customer: full,
    addressIndex,
  });
});
