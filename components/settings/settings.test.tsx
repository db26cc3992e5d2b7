import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, describe, expect, it, onTestFinished, vi } from 'vitest';
import * as locations from '../../app/data/restaurant/locations';
import { setActiveLanguageStatic } from '../../app/i18n/activeLanguage';
import { ensureLocaleLoaded } from '../../app/i18n/dictionaries';
import { useTenantScope } from '../../app/providers/TenantScope';
import type { OrderView } from '../../app/services/orders/types';
import { type EndedShift, workHoursService, type WorkShift } from '../../app/services/workHoursService';
import { giveUpAwaited } from '../../app/store/openAfter';
import { hideToast, useToastStore } from '../../app/store/toasts';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import * as sales from '../../data/reports/sales';
import { showNativeAlert } from '../../platform/alert';
import { printService } from '../../services/print/PrintService';
import type { PrinterSettings } from '../../services/print/types';
import { activeDuration, countOrderChannels, sumSettledCharges } from './dashboardData';
import { getProfileInitials } from './profile';
import { useTerminalPreferences } from './terminalPreferences';
import { TimeClock } from './timeClock';

vi.mock('../../app/data/restaurant/locations');
vi.mock('../../app/providers/TenantScope', () => ({ useTenantScope: vi.fn() }));
vi.mock('../../data/reports/sales');
vi.mock('../../platform/alert');
// As on a tablet.
vi.mock('../../platform/cardReader', () => ({ ONLY_SIMULATED: false }));

it.each([
  ['ana maria lopez', 'AM'],
  ['ann  lee', 'AL'],
  ['Prince', 'PR'],
  ['  ', 'U'],
  [null, 'U'],
])('shortens the name %s to %s', (name, initials) => {
  expect(getProfileInitials(name)).toBe(initials);
});

describe('the dashboard', () => {
  it('counts what was paid, and calls only phone orders so', async () => {
    const order = (...charges: [string, number][]) =>
      ({ charges: charges.map(([status, amount]) => ({ status, amount })) }) as OrderView;
    const orders = [
      order(['succeeded', 1250], ['captured', 500]),
      order(['requires_capture', 900]),
      order(['refunded', 100]),
    ];
    const byTestCard = {
      status: 'succeeded',
      amount: 300,
      processor_transaction_id: 'pi_1',
      livemode: false,
    };
    orders.push({ charges: [byTestCard] } as OrderView);
    expect(sumSettledCharges(orders, true)).toEqual({ cents: 2050, orderCount: 2 });
    expect(sumSettledCharges(orders, false)).toEqual({ cents: 1750, orderCount: 1 });

    const row = (source: string | null, status = 'done') => ({ source, status });
    const rows = [row('phone'), row('Phone'), row(null), row('phone', 'cancelled'), row('web', 'void')];
    vi.mocked(sales.fetchOrderChannelsSummary).mockResolvedValue(rows as never);
    expect(await countOrderChannels(3)).toEqual({ phone: 1, other: 2, total: 3 });
  });

  it.each([
    [59, '59m'],
    [60, '1h 0m'],
    [75, '1h 15m'],
  ])('writes %i minutes as %s', (minutes, text) => {
    expect(activeDuration(new Date(Date.now() - minutes * 60_000).toISOString())).toBe(text);
  });
});

describe('the preferences of a tablet', () => {
  const openWith = (business: object | null, stripeTestMode: boolean) =>
    vi.mocked(useTenantScope).mockReturnValue({ business, stripeTestMode } as never);
  const stored = async () => JSON.parse((await AsyncStorage.getItem('terminalSettings')) ?? 'null');

  it('keep the simulation until it is known that payments are real', async () => {
    await AsyncStorage.setItem('terminalSettings', '{"isSimulationMode":true,"soundEnabled":false}');
    openWith(null, false);
    const { result, rerender } = renderHook(useTerminalPreferences);
    await waitFor(() => expect(result.current.soundEnabled).toBe(false));
    expect(result.current).toMatchObject({ isSimulationMode: false, autoRefresh: true });
    act(() => result.current.save({ autoRefresh: false }));
    expect(await stored()).toMatchObject({ isSimulationMode: true, autoRefresh: false });

    openWith({ id: 1 }, true);
    rerender();
    expect(result.current.isSimulationMode).toBe(true);
    openWith({ id: 1 }, false);
    rerender();
    expect(result.current.isSimulationMode).toBe(false);
    await waitFor(async () => expect(await stored()).toMatchObject({ isSimulationMode: false }));
  });
});

describe('clocking out', () => {
  const shift = { id: 'a', location_id: 1 } as WorkShift;
  const clock = new TimeClock('ada', vi.fn());
  const asked = () => vi.mocked(showNativeAlert).mock.calls[0];
  const printerAt = (ip: string) =>
    vi.spyOn(printService, 'getSettings').mockResolvedValue({ ip } as PrinterSettings);
  beforeEach(() => {
    const activeRestaurant = { id: 1, business_id: 7, name: 'Riverside', timezone: 'America/New_York' };
    setCurrentTenantScope({ businessId: 7, locationId: 1, activeRestaurant });
    clock.store.setState({ ...clock.store.getInitialState(), shift });
    printerAt('');
  });

  it("asks about the orders of the shift's own location", async () => {
    const orders = ['pending', 'ready', 'pending'].map((status) => ({ status }));
    const read = vi.spyOn(workHoursService, 'getOpenOrders').mockResolvedValue(orders as never);
    vi.mocked(locations.fetchLocationById).mockResolvedValue({ id: 1, business_id: 7, name: 'Riverside' });
    await clock.clockOutWithConfirm(2);
    const [title, question, buttons] = asked();
    expect(read).toHaveBeenCalledWith(1);
    expect(title).toBe('Open Orders Found');
    expect(question).toContain('You have 3 open orders (Riverside - 2 Pending, 1 Ready).');
    expect(buttons.map(({ text }) => text)).toEqual(['Cancel', 'Clock Out', 'Mark All Done & Close']);
    buttons[0].onPress?.();
    expect(clock.store.getState()).toMatchObject({ shift, isBusy: false });

    onTestFinished(() => void setActiveLanguageStatic('en'));
    setActiveLanguageStatic('es');
    await ensureLocaleLoaded('es');
    await clock.clockOutWithConfirm(1);
    expect(vi.mocked(showNativeAlert).mock.lastCall?.[1]).toContain('(Pendiente: 2, Listo: 1)');
  });

  it('names the orders whose cards are only held, and prints the whole evening', async () => {
    vi.useFakeTimers({ now: new Date('2027-01-16T06:10:00Z'), toFake: ['Date'] });
    printerAt('127.0.0.1');
    const print = vi.spyOn(printService, 'printReportMarkup').mockResolvedValue({ success: true } as never);
    vi.mocked(sales.fetchShiftOrdersAndCharges).mockResolvedValue({ orders: [], charges: [] } as never);
    vi.spyOn(workHoursService, 'getOpenOrders').mockResolvedValue([{ status: 'ready' }] as never);
    vi.spyOn(clock, 'load').mockResolvedValue();
    const ended = { openOrderCount: 3, heldOrders: [{ number: 459 }, { number: 462 }] };
    vi.spyOn(workHoursService, 'clockOut').mockResolvedValue(ended as EndedShift);

    await clock.clockOutWithConfirm(1);
    asked()[2].at(-1)?.onPress?.();
    await waitFor(() =>
      expect(useToastStore.getState().toast).toMatchObject({
        title: '3 orders stay open',
        text: expect.stringMatching(/^Cards not charged yet: #459, #462\..*The others are not paid yet/),
      }),
    );
    await waitFor(() => expect(print).toHaveBeenCalled());
    vi.useRealTimers();
    expect(print.mock.calls[0][0]).toMatchObject({ period: 'Today (01/15/2027)' });
    expect(vi.mocked(sales.fetchShiftOrdersAndCharges).mock.calls[0][0].startIso).toBe(
      '2027-01-15T11:00:00.000Z',
    );
  });

  it('says so when the slip is missing', async () => {
    hideToast();
    printerAt('127.0.0.1');
    vi.mocked(sales.fetchShiftOrdersAndCharges).mockRejectedValue(new TypeError('Network request failed'));
    vi.spyOn(workHoursService, 'getOpenOrders').mockResolvedValue([]);
    vi.spyOn(clock, 'load').mockResolvedValue();
    vi.spyOn(workHoursService, 'clockOut').mockResolvedValue({ openOrderCount: 0, heldOrders: [] } as never);
    await clock.clockOutWithConfirm(1);
    asked()[2].at(-1)?.onPress?.();
    await waitFor(() =>
      expect(useToastStore.getState().toast?.text).toMatch(
        /^The shift report could not be printed. There is no/,
      ),
    );
  });

  it.each([true, false])("shows the day's figures to whoever waits for them (%s)", async (waits) => {
    hideToast();
    const showFigures = vi.fn();
    const own = new TimeClock('ada', showFigures);
    own.store.setState({ shift });
    vi.spyOn(own, 'load').mockResolvedValue();
    vi.spyOn(workHoursService, 'getOpenOrders').mockResolvedValue([]);
    const ended: EndedShift = { ...shift, openOrderCount: 0, heldOrders: [] };
    vi.spyOn(workHoursService, 'clockOut').mockResolvedValue(ended);
    await own.clockOutWithConfirm(1);
    asked()[2].at(-1)?.onPress?.();
    if (!waits) giveUpAwaited();
    await waitFor(() => expect(own.store.getState()).toMatchObject({ shift: null, isBusy: false }));
    expect(showFigures).toHaveBeenCalledTimes(waits ? 1 : 0);
    expect(useToastStore.getState().toast?.text).toBe(waits ? undefined : 'Clocked out successfully!');
  });

  it('only asks whether it is meant when nothing is open', async () => {
    vi.spyOn(workHoursService, 'getOpenOrders').mockResolvedValue([]);
    await clock.clockOutWithConfirm(1);
    expect(asked()[1]).toBe('Are you sure you want to clock out?');
  });
});
