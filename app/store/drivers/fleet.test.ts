import { expect, it, vi } from 'vitest';
import type { DriverShift } from '../../data/types';
import { setCurrentTenantScope } from '../../utils/authStorage';
import { enterFleet, readShifts, useFleetStore } from './fleet';
import { openFleet } from './follower';

const answers = vi.hoisted(() => [] as ((shifts: Partial<DriverShift>[]) => void)[]);
vi.mock('../../data/drivers/shifts', () => ({
  fetchOpenDriverShifts: () => new Promise((resolve) => void answers.push(resolve)),
}));
vi.mock('../../data/drivers/deliveries', () => ({ fetchActiveDeliveryAssignments: async () => [] }));
vi.mock('../../data/drivers/roster', () => ({ fetchDriversForScope: async () => [] }));

const feed = vi.hoisted(() => ({ isJoined: false, report: () => {} }));
vi.mock('../../data/drivers/feed', () => ({
  subscribeDriverFleet({ onSubscribed }: { onSubscribed: () => void }) {
    feed.report = onSubscribed;
    return Object.assign(() => {}, { isJoined: () => feed.isJoined });
  },
}));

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

it('reads nothing each minute that it has no connection, which would only fail', () => {
  openFleet(1, 1);
  const asked = answers.length;
  feed.report();
  expect(answers).toHaveLength(asked);
  feed.isJoined = true;
  feed.report();
  expect(answers).toHaveLength(asked + 1);
});
