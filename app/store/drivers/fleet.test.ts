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
  readDeliveries: vi.fn(async () => []),
  readRoster: vi.fn(async () => ({ profiles: [], employees: [] })),
}));
vi.mock('../../data/drivers/deliveries', () => ({ fetchActiveDeliveryAssignments: readDeliveries }));
vi.mock('../../data/drivers/roster', () => ({ fetchDriversForScope: readRoster }));

const feed = vi.hoisted(() => ({ isJoined: false, report: () => {} }));
vi.mock('../../data/drivers/feed', () => ({
  subscribeDriverFleet({ onSubscribed }: { onSubscribed: () => void }) {
    feed.report = onSubscribed;
    return Object.assign(() => {}, { isJoined: () => feed.isJoined });
  },
}));

afterEach(() => {
  vi.useRealTimers();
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

it('reads the lists each minute one after the other, and tries no more when the deliveries can’t be read', async () => {
  vi.useFakeTimers();
  openFleet(1, 1);
  await vi.advanceTimersByTimeAsync(0);
  vi.clearAllMocks();
  answers.length = 0;
  readDeliveries.mockRejectedValueOnce(new Error('Network request failed'));
  feed.report();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(readDeliveries).toHaveBeenCalledTimes(1);
  expect(answers).toHaveLength(0);
  expect(readRoster).not.toHaveBeenCalled();
  expect(useFleetStore.getState().isRefreshing).toBe(false);

  feed.report();
  await vi.advanceTimersByTimeAsync(0);
  expect([readDeliveries.mock.calls.length, answers.length, readRoster.mock.calls.length]).toEqual([2, 1, 0]);
  // Else a driver whose last delivery has just left the list would be set free.
  expect(useFleetStore.getState().isRefreshing).toBe(true);
  answers[0]([]);
  await vi.advanceTimersByTimeAsync(0);
  expect(readRoster).toHaveBeenCalledTimes(1);
  expect(useFleetStore.getState().isRefreshing).toBe(false);
});
