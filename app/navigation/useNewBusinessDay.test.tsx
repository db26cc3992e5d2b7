import { act, renderHook, waitFor } from '@testing-library/react';
import { AppState, type AppStateStatus } from 'react-native';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { openLocation, startOver } from '../context/products/locationMenu';
import { EMPTY_CONTEXT, fetchPosBootstrapContext } from '../data/payments/bootstrap';
import type { Location } from '../data/types';
import { menuService } from '../services/menuService';
import { useCartStore } from '../store/cart/store';
import { useOrderStore } from '../store/useOrderStore';
import { getCurrentTenantScope, setCurrentTenantScope } from '../utils/authStorage';
import { useNewBusinessDay } from './useNewBusinessDay';

vi.mock('../data/payments/bootstrap');

const oak: Location = { id: 3, business_id: 7, name: 'Oak', timezone: 'America/New_York', tax_rate: 8 };
const readMenu = vi.spyOn(menuService, 'getLocationMenuBundle');
const readOrders = vi.fn<() => Promise<void>>();
const fetchTaxRate = vi.fn<(place?: unknown) => Promise<number>>();

let turn: (state: AppStateStatus) => void = () => {};
const wakeAt = (time: string) => {
  vi.setSystemTime(time);
  return act(async () => turn('active'));
};

beforeEach(() => {
  // Ten at night.
  vi.useFakeTimers({ now: new Date('2027-01-16T03:00:00Z'), toFake: ['Date'] });
  vi.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    turn = listener;
    return { remove: () => {} };
  });
  useCartStore.setState({ fetchTaxRate });
  useOrderStore.setState({ initialize: readOrders });
  readMenu.mockResolvedValue(menuService.normalizeMenuBundle({}));
  vi.mocked(fetchPosBootstrapContext).mockResolvedValue({
    ...EMPTY_CONTEXT,
    business: { id: 7, name: 'Oak', stripe_test_mode: true },
    location: { ...oak, tax_rate: 9 },
  });
});
afterEach(() => {
  startOver();
  vi.useRealTimers();
});

it('takes over what has changed at six in the morning, and after days of sleep', async () => {
  setCurrentTenantScope({ businessId: 7, locationId: 3, activeRestaurant: oak });
  openLocation(oak);
  renderHook(useNewBusinessDay);
  await wakeAt('2027-01-16T10:59:00Z');
  expect(readMenu).toHaveBeenCalledTimes(1);
  await wakeAt('2027-01-16T11:00:00Z');
  await waitFor(() => expect(readOrders).toHaveBeenCalledWith(7, 3));
  expect(readMenu).toHaveBeenCalledTimes(2);
  expect(getCurrentTenantScope().activeRestaurant).toMatchObject({ tax_rate: 9 });
  expect(fetchTaxRate).toHaveBeenLastCalledWith(expect.objectContaining({ tax_rate: 9 }));
  await wakeAt('2027-01-19T21:00:00Z');
  await waitFor(() => expect(readMenu).toHaveBeenCalledTimes(3));
});

it('reads nothing while nobody is at work', async () => {
  renderHook(useNewBusinessDay);
  await wakeAt('2027-01-18T12:00:00Z');
  expect(fetchPosBootstrapContext).not.toHaveBeenCalled();
});
