import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { AlertProvider } from '../../app/context/AlertContext';
import * as locations from '../../app/data/restaurant/locations';
import * as timeClock from '../../app/data/restaurant/timeClock';
import type { WorkShift } from '../../app/data/types';
import { useToastStore } from '../../app/store/toasts';
import { LocationSection } from './LocationSection';
import { SignOutSection } from './SignOutSection';
import { TimeClock } from './timeClock';
import { WorkHoursSection } from './WorkHoursSection';

vi.mock('../../app/data/restaurant/locations');
vi.mock('../../app/data/restaurant/timeClock');
vi.mock('../../app/providers/SessionProvider', () => ({ useSession: () => ({}) }));
vi.mock('../../app/providers/TenantScope', () => ({
  useTenantScope: () => ({ businessId: 7, locationId: 3, activeRestaurant: { id: 3, name: 'Market' } }),
}));

const shift = { id: 'a', location_id: 3, clock_in: new Date().toISOString() } as WorkShift;
const openShift = vi.mocked(timeClock.fetchActiveWorkShift);
const offline = () => Promise.reject(new TypeError('Failed to fetch'));
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));
const networkIsBack = () => act(async () => window.dispatchEvent(new Event('online')));
const show = (page: ReactNode) => act(async () => render(<AlertProvider>{page}</AlertProvider>));

let clock: TimeClock;
beforeEach(() => {
  useToastStore.setState({ toast: null });
  clock = new TimeClock('ada', vi.fn());
  vi.mocked(timeClock.fetchWeeklyWorkShifts).mockResolvedValue([]);
  vi.mocked(timeClock.fetchRecentWorkShifts).mockResolvedValue([]);
  vi.mocked(locations.fetchLocationsForBusiness).mockResolvedValue([
    { id: 3, business_id: 7, name: 'Market' },
    { id: 4, business_id: 7, name: 'Harbour' },
  ]);
});

describe.each([
  ['Logout', 'Are you sure you want to logout?', 'Cannot Logout', SignOutSection],
  ['Select Location', 'Harbour', 'Cannot Switch', LocationSection],
])('%s, pressed before the shift is known,', (button, next, refusal, Section) => {
  it.each([
    ['is refused while one is open', async () => shift, refusal],
    ['goes on without one', async () => null, undefined],
    ['goes on without a network', offline, undefined],
  ])('%s', async (_case, answer, toast) => {
    openShift.mockImplementation(answer);
    await show(<Section clock={clock} />);
    await press(button);
    await waitFor(() => expect(useToastStore.getState().toast ?? screen.queryByText(next)).not.toBeNull());
    expect(useToastStore.getState().toast?.title).toBe(toast);
    expect(screen.queryByText(next) !== null).toBe(toast === undefined);
  });
});

it('lets nobody out whose shift became known while the question was open', async () => {
  openShift.mockImplementation(offline);
  await show(<SignOutSection clock={clock} />);
  await press('Logout');
  await screen.findByText('Are you sure you want to logout?');
  act(() => clock.store.setState({ shift }));
  await act(async () => fireEvent.click(screen.getAllByRole('button', { name: 'Logout' }).at(-1)!));
  expect(useToastStore.getState().toast?.title).toBe('Cannot Logout');
});

it('reads what was missing once the network is back', async () => {
  openShift.mockImplementation(offline);
  vi.mocked(timeClock.fetchWeeklyWorkShifts).mockImplementationOnce(offline);
  vi.mocked(locations.fetchLocationsForBusiness).mockImplementationOnce(offline);
  await show([<WorkHoursSection key="hours" clock={clock} />, <LocationSection key="place" clock={clock} />]);
  await act(clock.load);
  expect(screen.queryByText('0.00 hours')).toBeNull();
  expect(screen.queryByText('Clock In')).toBeNull();

  openShift.mockResolvedValue(shift);
  await networkIsBack();
  expect(screen.getByText('0.00 hours')).toBeTruthy();
  expect(screen.getByText('Clocked In')).toBeTruthy();
  expect(screen.getByText('Select Location')).toBeTruthy();
  clock.leave();
});
