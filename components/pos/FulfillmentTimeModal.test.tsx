import { act, fireEvent, render, screen } from '@testing-library/react';
import { type EmitterSubscription, Keyboard, type KeyboardEventListener } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { fetchWorkingHoursById } from '../../app/data/restaurant/locations';
import type { Location } from '../../app/data/types';
import type { WorkingHours } from '../../app/shared/hours';
import { useCartStore } from '../../app/store/cart/store';
import FulfillmentTimeModal from './FulfillmentTimeModal';

vi.mock('../../app/data/restaurant/locations');

const DAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];
const makeHours = (): WorkingHours => ({
  hours: DAYS.map((day) => ({ day, delivery: [{ from: '11:00', to: '14:00' }] })),
  hdays: ['2027-01-05'],
  timezone: 'Pacific/Honolulu',
});
const LOCATION: Location = { id: 1, business_id: 1, name: 'Harbour', timezone: 'Europe/Paris' };

const onSelectTime = vi.fn<(time: string) => void>();
const onClose = vi.fn<() => void>();
const dialog = (hours: WorkingHours | null, fulfillmentType: string, location = LOCATION) => (
  <FulfillmentTimeModal
    visible
    locations={[location]}
    workingHours={hours}
    fulfillmentType={fulfillmentType}
    onSelectTime={onSelectTime}
    onClose={onClose}
  />
);
const button = (name: string) => screen.getByRole<HTMLButtonElement>('button', { name });
const isLocked = (element: HTMLElement) => element.getAttribute('aria-disabled') === 'true';

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] });
  // Monday noon in Honolulu, where the clock never changes.
  vi.setSystemTime(new Date('2027-01-04T22:00Z'));
});
afterEach(() => {
  vi.useRealTimers();
});

it('hands over the instant at which the store’s clock shows the chosen time', () => {
  const { rerender } = render(dialog(makeHours(), 'delivery'));
  expect(screen.getByText('January 2027')).toBeTruthy();
  expect(screen.getByText('MONDAY HOURS: 11:00 AM – 2:00 PM')).toBeTruthy();
  expect(isLocked(button('12:15 PM'))).toBe(true);
  expect(isLocked(screen.getByTestId('day-2027-01-05'))).toBe(true);

  fireEvent.click(button('12:30 PM'));
  fireEvent.click(screen.getByTestId('day-2027-01-06'));
  expect(screen.getByText('Available Times for Wed, Jan 6')).toBeTruthy();
  expect(isLocked(button('SET FULFILLMENT TIME'))).toBe(true);

  fireEvent.click(button('11:00 AM'));
  rerender(dialog(makeHours(), 'delivery'));
  fireEvent.click(button('SET FULFILLMENT TIME'));
  expect(onSelectTime).toHaveBeenCalledExactlyOnceWith('2027-01-06T21:00:00.000Z');
  expect(onClose).toHaveBeenCalledOnce();
});

it('goes by the location’s clock where the hours have none of their own', () => {
  render(dialog({ ...makeHours(), timezone: null }, 'delivery'));
  fireEvent.click(button('11:00 AM'));
  fireEvent.click(button('SET FULFILLMENT TIME'));
  expect(onSelectTime).toHaveBeenCalledExactlyOnceWith('2027-01-06T10:00:00.000Z');
});

it('begins with the next day on which there is still a time to choose, and with its month', () => {
  vi.setSystemTime(new Date('2027-01-30T23:45Z'));
  render(dialog(makeHours(), 'delivery'));
  expect(screen.getByText('Available Times for Mon, Feb 1')).toBeTruthy();
  expect(screen.getByText('February 2027')).toBeTruthy();
});

it('keeps the delivery instructions, also when no time is chosen', () => {
  render(dialog(makeHours(), 'delivery'));
  const field = screen.getByPlaceholderText('E.g., Gate code, leave at door...');
  fireEvent.change(field, { target: { value: 'Ring twice' } });
  fireEvent.click(button('CANCEL'));
  expect(useCartStore.getState().deliveryInstructions).toBe('Ring twice');
  expect(onSelectTime).not.toHaveBeenCalled();
  expect(onClose).toHaveBeenCalledOnce();
});

it('says when a day has no hours for this kind of order', () => {
  render(dialog(makeHours(), 'pickup'));
  expect(screen.getByText('MONDAY HOURS: Closed')).toBeTruthy();
  expect(screen.getByText('No times available for this date.')).toBeTruthy();
  expect(screen.queryByText('Delivery Instructions')).toBeNull();
});

it('fetches the hours that neither the register nor the location has', async () => {
  vi.mocked(fetchWorkingHoursById).mockResolvedValue(makeHours());
  render(dialog(null, 'delivery', { ...LOCATION, working_hours_id: 4 }));
  expect(screen.getByText('Loading store hours...')).toBeTruthy();
  expect(await screen.findByText('Schedule Order')).toBeTruthy();
  expect(fetchWorkingHoursById).toHaveBeenCalledExactlyOnceWith(4);
});

it.each([600, 800])('makes way for a keyboard at a height of %i, not for its strip', (height) => {
  Object.defineProperty(document.documentElement, 'clientHeight', { value: height, configurable: true });
  window.dispatchEvent(new Event('resize'));
  const listeners: Record<string, KeyboardEventListener> = {};
  vi.spyOn(Keyboard, 'addListener').mockImplementation((event, listener) => {
    listeners[event] = listener;
    return { remove() {} } as EmitterSubscription;
  });
  const tell = (event: string, covered: number) => {
    const endCoordinates = { screenX: 0, screenY: height - covered, width: 1280, height: covered };
    act(() => listeners[event]({ duration: 0, easing: 'keyboard', endCoordinates }));
  };

  render(dialog(makeHours(), 'delivery'));
  const field = screen.getByRole('textbox');
  field.focus();
  tell('keyboardDidShow', 52);
  expect(screen.getByText(/^Available Times/)).toBeTruthy();
  tell('keyboardDidHide', 0);
  tell('keyboardDidShow', 252);
  expect(screen.queryByText(/^Available Times/)).toBeNull();
  expect(document.activeElement).toBe(field);
  tell('keyboardDidHide', 0);
  expect(screen.getByText(/^Available Times/)).toBeTruthy();
});
