import { act, fireEvent, render, screen } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { type CustomerRecord, customerService } from '../../app/services/CustomerService';
import { useToastStore } from '../../app/store/toasts';
import { CustomerFormModal } from './CustomerFormModal';
import type { CustomerToEdit } from './form/formData';
import { formatPhoneForDisplay } from './form/phone';

const saved = { id: 5, name: 'Ann' } as CustomerRecord;
const create = vi.spyOn(customerService, 'createCustomer');
const update = vi.spyOn(customerService, 'updateCustomer');

beforeEach(() => {
  create.mockResolvedValue(saved);
  update.mockResolvedValue(saved);
});

function open(initialData?: CustomerToEdit, searchHint = '') {
  const onSubmit = vi.fn<(customer: CustomerRecord) => void>();
  const onClose = vi.fn<() => void>();
  const form = (isOpen: boolean) => (
    <CustomerFormModal
      isOpen={isOpen}
      initialData={initialData}
      searchHint={searchHint}
      onSubmit={onSubmit}
      onClose={onClose}
    />
  );
  const { rerender } = render(form(true));
  return { onSubmit, onClose, close: () => rerender(form(false)) };
}

const fill = (fields: Record<string, string>) => {
  for (const [label, value] of Object.entries(fields)) {
    fireEvent.change(screen.getByLabelText(label), { target: { value } });
  }
};
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));
const COMPLETE = { 'Phone Number': '5550100199', Name: ' Ann ', Address: '12 Elm St', 'APT/EXT': '4B' };

it.each([
  ['', ''],
  ['555', '555'],
  ['5550', '(555) 0'],
  ['555010', '(555) 010'],
  ['5550100', '(555) 010-0'],
  ['+1 802 555 9977', '(802) 555-9977'],
  ['18', '8'],
  ['80255599771', '(802) 555-9977'],
])('writes the phone %j as %j', (typed, shown) => {
  expect(formatPhoneForDisplay(typed)).toBe(shown);
});

it('creates a customer with a first address', async () => {
  const { onSubmit, onClose } = open({}, '555-010-0199');
  expect(screen.getByDisplayValue('(555) 010-0199')).toBeTruthy();
  fill({ ...COMPLETE, 'Email (Optional)': '  ' });
  await press('Create');
  expect(create).toHaveBeenCalledExactlyOnceWith({
    name: 'Ann',
    phone: '+5550100199',
    email: null,
    addresses: [{ street: '12 Elm St', apt: '4B', formatted: '12 Elm St, 4B' }],
    default_address: 0,
  });
  expect(onSubmit).toHaveBeenCalledWith(saved);
  expect(onClose).toHaveBeenCalledOnce();
});

it.each([
  [{ 'Phone Number': '' }, 'Phone Number is required'],
  [{ 'Phone Number': '5' }, 'Phone Number must be at least 2 characters'],
  [{ 'Phone Number': '555010019' }, 'Please enter a valid 10-digit phone number'],
  [{ Name: ' ' }, 'Name is required'],
  [{ Address: '1' }, 'Address must be at least 2 characters'],
])('refuses %j', async (fault, text) => {
  open();
  fill({ ...COMPLETE, ...fault });
  await press('Create');
  expect(screen.getByText(text)).toBeTruthy();
  expect(create).not.toHaveBeenCalled();
});

it('says when somebody has the phone already', async () => {
  const refusal = Object.assign(new Error('duplicate'), { code: 'PT409' });
  create.mockRejectedValueOnce(refusal);
  const { onClose } = open();
  fill(COMPLETE);
  await press('Create');
  expect(screen.getByText('This phone number is already registered')).toBeTruthy();
  expect(screen.queryByText('duplicate')).toBeNull();
  expect(onClose).not.toHaveBeenCalled();
});

it('shows a phone without its country code, and writes it back only when it was changed', async () => {
  open({ id: 5, name: 'An', phone: '+15550100199', email: 'ann@example.com' });
  expect(screen.getByDisplayValue('(555) 010-0199')).toBeTruthy();
  fill({ Name: 'Ann' });
  await press('Update');
  expect(update).toHaveBeenLastCalledWith(5, { name: 'Ann', email: 'ann@example.com' });
  fill({ 'Phone Number': '5550100188', Name: 'Ann' });
  await press('Update');
  expect(update).toHaveBeenLastCalledWith(5, { name: 'Ann', phone: '+5550100188', email: null });
});

it('keeps what was entered when saving fails', async () => {
  create.mockRejectedValueOnce(new Error(''));
  open();
  fill(COMPLETE);
  await press('Create');
  expect(screen.getByText('Failed to save customer. Please try again.')).toBeTruthy();
  expect(screen.getByDisplayValue('12 Elm St')).toBeTruthy();
});

it('leaves the order alone when a new customer is saved after the form was closed', async () => {
  let answer: (customer: CustomerRecord) => void = () => {};
  create.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const { onSubmit, onClose, close } = open();
  fill(COMPLETE);
  await press('Create');
  close();
  await act(async () => answer(saved));
  expect(create).toHaveBeenCalledOnce();
  expect(onSubmit).not.toHaveBeenCalled();
  expect(onClose).not.toHaveBeenCalled();
});

it('tells whoever closed the form that its customer could not be saved', async () => {
  let fail: (reason: Error) => void = () => {};
  create.mockReturnValue(new Promise((_, reject) => (fail = reject)));
  const { close } = open();
  fill(COMPLETE);
  await press('Create');
  close();
  await act(async () => fail(Object.assign(new Error('duplicate'), { code: 'PT409' })));
  const toast = { title: 'Customer Not Saved', text: 'This phone number is already registered' };
  expect(useToastStore.getState().toast).toMatchObject(toast);
});
