import { afterEach, expect, it, vi } from 'vitest';
import type { DriverShift } from '../../data/types';
import { setCurrentTenantScope } from '../../utils/authStorage';
import { enterFleet, readShifts, useFleetStore } from './fleet';
import { openFleet } from './follower';

const answers = vi.hoisted(() => [] as ((shifts: Partial<DriverShift>[]) => void)[]);
vi.mock('../../data/drivers/shifts', () => ({
  fetchOpenDriverShifts: () => new Promise((resolve) => void answers.push(resolve)),
}));
const { readDeliveries, readRoster } = vi.hoisted(() => ({
  readDeliveries: vi.fn(async (): Promise<{ id: number }[]> => []),
  readRoster: vi.fn(async () => ({ profiles: [], employees: [] })),
}));
vi.mock('../../data/drivers/deliveries', () => ({ fetchActiveDeliveryAssignments: readDeliveries }));
vi.mock('../../data/drivers/roster', () => ({ fetchDriversForScope: readRoster }));

const feed = vi.hoisted(() => ({ isJoined: false, report: () => {} }));
vi.mock('../../data/drivers/feed', () => ({
  subscribeDriverFleet({ readAnew }: { readAnew: () => void }) {
    feed.report = readAnew;
    return Object.assign(() => {}, { isJoined: () => feed.isJoined });
  },
}));

afterEach(() => {
  vi.useRealTimers();
  feed.isJoined = false;
  // The next read would wait for them.
  for (const answer of answers.splice(0)) answer([]);
});

it('shows each answer while more is asked for, and none that a later one has overtaken', async () => {
  setCurrentTenantScope({ businessId: 1, locationId: 1 });
  enterFleet(1, 1);
  const reads = [readShifts(), readShifts(), readShifts()];
  const shownAfter = async (read: number) => {
    answers[read]([{ id: read }]);
    await reads[read];
    return useFleetStore.getState().driverShifts.map(({ id }) => id);
  };
  expect(await shownAfter(0)).toEqual([0]);
  expect(await shownAfter(2)).toEqual([2]);
  expect(await shownAfter(1)).toEqual([2]);
});

it('looks for news each minute without a feed, with no notice while there is no connection', async () => {
  vi.useFakeTimers();
  openFleet(1, 1);
  await vi.advanceTimersByTimeAsync(0);
  vi.clearAllMocks();
  answers.length = 0;
  const fail = async () => {
    throw new Error('Network request failed');
  };
  readDeliveries.mockImplementationOnce(fail);
  feed.report();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(readDeliveries).toHaveBeenCalledTimes(1);
  expect(readRoster).not.toHaveBeenCalled();
  expect(useFleetStore.getState().isRefreshing).toBe(false);

  feed.report();
  await vi.advanceTimersByTimeAsync(0);
  expect([readDeliveries.mock.calls.length, readRoster.mock.calls.length, answers.length]).toEqual([2, 1, 1]);
  answers[0]([]);

  // With one, staff must know that the board may be old.
  feed.isJoined = true;
  readDeliveries.mockImplementationOnce(fail);
  readRoster.mockImplementationOnce(fail);
  feed.report();
  await vi.advanceTimersByTimeAsync(0);
  expect(useFleetStore.getState().error).not.toBeNull();
});

it.each([
  ['with', true],
  ['without', false],
])(
  '%s a feed, takes no driver for idle whose last delivery has left the list before his status was read',
  async (_, isJoined) => {
    vi.useFakeTimers();
    feed.isJoined = isJoined;
    openFleet(1, 1);
    await vi.advanceTimersByTimeAsync(0);
    const isReading: boolean[] = [];
    const stop = useFleetStore.subscribe(({ deliveryAssignments, isRefreshing }, before) => {
      if (deliveryAssignments !== before.deliveryAssignments) isReading.push(isRefreshing);
    });
    readDeliveries.mockResolvedValueOnce([{ id: 1 }]);
    feed.report();
    await vi.advanceTimersByTimeAsync(0);
    stop();
    expect([...isReading, useFleetStore.getState().isRefreshing]).toEqual([true, false]);
  },
);
