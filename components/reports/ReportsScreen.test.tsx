import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { answerWith, refusal, sentTo, type SentRequest } from '../../app/data/testing';
import type { Location } from '../../app/data/types';
import { useConnection } from '../../app/providers/network/connection';
import { hideToast, useToastStore } from '../../app/store/toasts';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import * as documents from '../../platform/documents';
import { printService } from '../../services/print/PrintService';
import ReportsScreen from './ReportsScreen';

vi.mock(
  '../../app/services/supabase/client',
  async () => (await import('../../app/data/testing')).recordingClient,
);
vi.mock('expo-router', () => {
  const router = { useRouter: () => ({ replace: vi.fn() }) };
  return { ...router, default: router };
});
const scope = vi.hoisted(() => ({ activeRestaurant: null as Location | null }));
vi.mock('../../app/providers/TenantScope', () => ({ useTenantScope: () => scope }));

const HARBOR: Location = { id: 2, business_id: 1, name: 'Harbor', timezone: 'America/New_York' };
const YESTERDAY = '2027-01-14T05:00:00.000Z';

const press = (name: string | RegExp) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1)!);
const choose = (name: string) => fireEvent.click(screen.getByRole('tab', { name }));
const isDisabled = (name: string) => screen.getByRole('button', { name }).hasAttribute('disabled');
const toasts: string[] = [];

/** Each day's only sale is as many dollars as the date of the day after it: $16.00 on the 15th. */
const salesOf = ({ target, filters }: SentRequest) => {
  if (target !== 'charges') return [];
  const day = /lt\.2027-01-(\d\d)/.exec(filters.created_at ?? '')?.[1];
  const sale = { id: 1, created_at: YESTERDAY, status: 'succeeded', payment_method: 'cash' };
  return day ? [{ ...sale, amount: Number(day) * 100 }] : [];
};

const show = (location = HARBOR) => {
  scope.activeRestaurant = location;
  setCurrentTenantScope({
    businessId: location.business_id,
    locationId: location.id,
    activeRestaurant: location,
  });
  return render(<ReportsScreen />);
};

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2027-01-16T04:50:00Z'), toFake: ['Date'] });
  answerWith(salesOf);
  toasts.length = 0;
});
afterEach(() => {
  vi.useRealTimers();
});
useToastStore.subscribe(({ toast }) => {
  if (toast) toasts.push(`${toast.title}: ${toast.text}`);
});

describe('the figures of a period', () => {
  it('are neither printed nor exported under the name of another one', async () => {
    const print = vi.spyOn(printService, 'printReportMarkup');
    show();
    await screen.findByText('Today (01/15/2027)');
    expect(isDisabled('Print 80mm')).toBe(false);

    answerWith(() => refusal('57014', 500));
    choose('Yesterday');
    await screen.findByText('Failed to load reports data. Refused: 57014');
    for (const name of ['Preview 80mm', 'Print 80mm', 'PDF', 'Excel', 'Close Shift']) {
      expect(isDisabled(name)).toBe(true);
    }
    expect(screen.getByText('Today (01/15/2027)')).toBeTruthy();
    press('Print 80mm');
    expect(print).not.toHaveBeenCalled();

    answerWith(salesOf);
    press('Retry');
    await screen.findByText('Yesterday (01/14/2027)');
    expect(screen.getAllByText('$15.00').length).toBeGreaterThan(0);
    expect(isDisabled('Print 80mm')).toBe(false);
  });

  it('are neither printed nor exported once newer ones failed to come', async () => {
    show();
    await screen.findByText('Today (01/15/2027)');
    answerWith(() => refusal('57014', 500));
    press('Refresh');
    await screen.findByText('Failed to load reports data. Refused: 57014');
    expect(screen.getAllByText('$16.00').length).toBeGreaterThan(0);
    for (const name of ['Preview 80mm', 'Print 80mm', 'PDF', 'Excel']) expect(isDisabled(name)).toBe(true);
    // Coming back to them doesn't make them newer.
    choose('Today');
    expect(isDisabled('Print 80mm')).toBe(true);
    await screen.findByText('Failed to load reports data. Refused: 57014');

    answerWith(salesOf);
    press('Retry');
    await waitFor(() => expect(isDisabled('Print 80mm')).toBe(false));
  });

  it('come by themselves once the network is back', async () => {
    useConnection.setState({ isConnected: false });
    answerWith(() => refusal('57014', 500));
    show();
    await screen.findByText('Failed to load reports data. Refused: 57014');
    answerWith(salesOf);
    act(() => useConnection.setState({ isConnected: true }));
    await screen.findByText('Today (01/15/2027)');
    expect(isDisabled('Print 80mm')).toBe(false);
  });

  it('are not taken for zero while they are unknown', async () => {
    show();
    await screen.findByText('Today (01/15/2027)');
    answerWith(() => refusal('57014', 500));
    for (const section of ['Drivers & Shifts', 'Delivery Audit & Print Log']) {
      choose(section);
      await screen.findByText('Failed to load reports data. Refused: 57014');
      expect(screen.queryByText('$0.00')).toBeNull();
    }
    expect(screen.queryByText('No Driver Shifts')).toBeNull();
  });

  it('are those of the new day after midnight, unless somebody has chosen the days', async () => {
    const wakeAt = (time: string) => {
      vi.setSystemTime(new Date(time));
      act(() => void document.dispatchEvent(new Event('visibilitychange')));
    };
    show();
    await screen.findByText('Today (01/15/2027)');
    wakeAt('2027-01-16T05:10:00Z');
    await screen.findByText('Today (01/16/2027)');
    expect(screen.getAllByText('$17.00').length).toBeGreaterThan(0);

    press(/^From.*Previous/);
    await screen.findByText('01/15/2027 - 01/16/2027');
    wakeAt('2027-01-17T05:10:00Z');
    expect(screen.getByText('01/15/2027 - 01/16/2027')).toBeTruthy();
  });

  it('tell what an hourly driver has earned by now', async () => {
    const shift = { id: 1, status: 'open', started_at: YESTERDAY, driver: { base_hourly_cents: 1500 } };
    answerWith((request) => {
      if (request.target === 'driver_shifts') return [{ ...shift, net_settlement_cents: -559 }];
      const isCounted = request.target === 'rpc/recalculate_driver_shift';
      return isCounted ? { ...shift, net_settlement_cents: 9269 } : salesOf(request);
    });
    show();
    await screen.findByText('Today (01/15/2027)');
    choose('Drivers & Shifts');
    expect((await screen.findAllByText('$92.69')).length).toBeGreaterThan(0);
  });

  it('come from the newest request, however late an older one is answered', async () => {
    show();
    await screen.findByText('Today (01/15/2027)');
    let answerLate = () => {};
    const late = new Promise<void>((resolve) => {
      answerLate = resolve;
    });
    answerWith(async (request) => {
      if (request.filters.created_at === `lt.2027-01-15T05:00:00.000Z`) await late;
      return salesOf(request);
    });
    choose('Yesterday');
    choose('7 Days');
    await screen.findByText('Last 7 Days (01/09 - 01/15)');
    await act(async () => {
      answerLate();
      await new Promise((resolve) => {
        setTimeout(resolve, 50);
      });
    });
    expect(screen.getByText('Last 7 Days (01/09 - 01/15)')).toBeTruthy();
    // Seen before, so it is there at once.
    choose('Today');
    expect(screen.getByText('Today (01/15/2027)')).toBeTruthy();
  });

  it('are printed with the time of which they tell, however long the tab has been open', async () => {
    show();
    await screen.findByText('Today (01/15/2027)');
    vi.setSystemTime(new Date('2027-01-16T04:58:00Z'));
    press('Preview 80mm');
    expect(await screen.findByText(/Generated: +01\/15\/2027 11:50 PM/)).toBeTruthy();
  });

  it('are exported with the deliveries of this moment, not with those of the last look at them', async () => {
    const write = vi.spyOn(documents, 'writeTextFile');
    vi.spyOn(documents, 'shareFile').mockResolvedValue();
    let shifts = [{ id: 1, status: 'open', started_at: YESTERDAY }];
    answerWith((request) => (request.target === 'driver_shifts' ? shifts : salesOf(request)));
    show();
    await screen.findByText('Today (01/15/2027)');
    choose('Drivers & Shifts');
    await screen.findByText(/Driver #--/);
    choose('Sales & Shift');
    await waitFor(() => expect(isDisabled('Excel')).toBe(false));

    shifts = [{ ...shifts[0], status: 'settled' }];
    press('Excel');
    await waitFor(() => expect(write.mock.calls[0]?.[1]).toContain('Settled - 0 deliveries'));
  });

  it('begin anew at another location', async () => {
    const { rerender } = show();
    await screen.findByText('Today (01/15/2027)');
    choose('Yesterday');
    await screen.findByText('Yesterday (01/14/2027)');
    scope.activeRestaurant = { ...HARBOR, id: 3, timezone: 'Asia/Tokyo' };
    setCurrentTenantScope({ locationId: 3, activeRestaurant: scope.activeRestaurant });
    rerender(<ReportsScreen />);
    await screen.findByText('Today (01/16/2027)');
    expect(sentTo('orders').at(-1)?.filters.location_id).toBe('eq.3');
  });
});

describe('closing the shift', () => {
  const old = [7, 8].map((id) => ({
    id,
    number: id,
    status: 'done',
    total: 2365,
    created_at: YESTERDAY,
    payment_method: 'cash',
    payment_status: 'paid',
  }));
  const open = async (...more: typeof old) => {
    const orders = [...old, ...more];
    answerWith((request) => {
      const { target, filters } = request;
      if (target !== 'orders') return salesOf(request);
      if (filters.id) return orders.filter(({ id }) => filters.id.includes(String(id)));
      return filters.closed === 'eq.false' ? orders : [];
    });
    show();
    await screen.findByText('Today (01/15/2027)');
    press('Close Shift');
    await screen.findByText(`Orders to Be Closed (${orders.length})`);
  };

  it('offers no orders of the location that was left meanwhile', async () => {
    let answerLate = () => {};
    const late = new Promise<void>((resolve) => {
      answerLate = resolve;
    });
    answerWith(async (request) => {
      if (!request.filters.closed) return salesOf(request);
      if (request.filters.location_id === 'eq.3') return new Promise(() => {});
      await late;
      return old;
    });
    const { rerender } = show();
    await screen.findByText('Today (01/15/2027)');
    press('Close Shift');
    scope.activeRestaurant = { ...HARBOR, id: 3 };
    setCurrentTenantScope({ locationId: 3, activeRestaurant: scope.activeRestaurant });
    rerender(<ReportsScreen />);
    await screen.findByText('Today (01/15/2027)');
    press('Close Shift');
    await act(async () => {
      answerLate();
      await new Promise((resolve) => {
        setTimeout(resolve, 50);
      });
    });
    expect(screen.getByText(/^Checking prior-day/)).toBeTruthy();
  });

  it('leaves the evening alone while it is still going on after midnight', async () => {
    vi.setSystemTime('2027-01-16T06:10:00Z');
    answerWith(salesOf);
    show();
    await screen.findByText('Today (01/16/2027)');
    press('Close Shift');
    await screen.findByText(/before 01\/15\/2027 06:00 AM/);
    await waitFor(() =>
      expect(sentTo('orders').map(({ filters }) => filters.created_at)).toContain(
        'lt.2027-01-15T11:00:00.000Z',
      ),
    );
  });

  it('takes the chosen orders once, however often it is pressed', async () => {
    await open();
    expect(isDisabled('Confirm Close (0)')).toBe(true);
    press('Select All');
    const confirm = screen.getByRole('button', { name: 'Confirm Close (2)' });
    act(() => {
      confirm.click();
      confirm.click();
    });
    await waitFor(() => expect(toasts).toContain('Shift Closed: 2 prior-day orders archived safely.'));
    expect(sentTo('orders', 'PATCH')).toHaveLength(1);
    expect(screen.queryByTestId('close-shift')).toBeNull();
  });

  it('shows what is left when the answer got lost', async () => {
    await open();
    press('Select All');
    answerWith(({ target, method, filters }) => {
      if (target !== 'orders') return [];
      if (method === 'PATCH') throw new TypeError('Failed to fetch');
      return filters.id ? old : [];
    });
    press('Confirm Close (2)');
    await screen.findByText('Orders to Be Closed (0)');
    expect(toasts.at(-1)).toMatch(/^Close Shift Failed/);
    expect(isDisabled('Confirm Close (0)')).toBe(true);
  });

  it('files no unpaid order away unless somebody ticks it', async () => {
    const unpaid = { ...old[0], status: 'ready', payment_status: '' };
    await open({ ...unpaid, id: 9, number: 9 }, { ...unpaid, id: 10, number: 10, status: 'cancelled' });
    expect(screen.getByRole('checkbox', { name: '#9' }).textContent).toMatch(/· Unpaid/);
    expect(screen.getByRole('checkbox', { name: '#10' }).textContent).toMatch(/· Cash/);
    press('Select All');
    expect(screen.getByText(/^1 order is not paid/)).toBeTruthy();
    expect(isDisabled('Confirm Close (3)')).toBe(false);

    fireEvent.click(screen.getByRole('checkbox', { name: '#9' }));
    press('Confirm Close (4)');
    await waitFor(() => expect(sentTo('orders', 'PATCH')[0]?.filters.id).toBe('in.(7,8,9,10)'));
  });

  it('says so when the summary can’t be read, and that the shift is closed', async () => {
    await open();
    fireEvent.click(screen.getByRole('checkbox', { name: '#7' }));
    fireEvent.click(screen.getByRole('checkbox', { name: /^Print 80mm/ }));
    vi.spyOn(printService, 'printReportMarkup').mockRejectedValueOnce(new Error('No paper'));
    press('Confirm Close (1)');
    await waitFor(() => expect(toasts).toContain('Print Failed: No paper'));
    // It was taken at midnight, and its business day lasted until six.
    expect(sentTo('charges').at(-1)?.filters.created_at).toBe('lt.2027-01-14T11:00:00.000Z');
    await waitFor(() => expect(screen.queryByTestId('close-shift')).toBeNull());
    act(hideToast);
    expect(toasts.at(-1)).toBe('Shift Closed: 1 prior-day order archived safely.');
  });
});
