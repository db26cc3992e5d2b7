import { cleanup, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { enterFleet, readShifts } from '../../../app/store/drivers/fleet';
import { setCurrentTenantScope } from '../../../app/utils/authStorage';
import { ShiftSettlementModal } from './ShiftSettlementModal';

const backend = vi.hoisted(() => ({
  isDown: false,
  shift: { id: 7, status: 'open', started_at: '2027-01-01T17:00:00Z', base_hourly_pay_cents: 1500 },
}));
vi.mock('../../../app/data/drivers/shifts', async (original) => ({
  ...(await original<object>()),
  fetchOpenDriverShifts: async () => {
    if (backend.isDown) throw new Error('Down');
    return [{ ...backend.shift, driver: { name: 'Marcus Cole', base_hourly_cents: 1500 } }];
  },
  updateDriverShiftCashFields: () => new Promise(() => {}),
  recalculateDriverShiftRpc: async () => Object.assign(backend.shift, { base_hourly_pay_cents: 2376 }),
}));

beforeEach(() => {
  setCurrentTenantScope({ businessId: 1, locationId: 1 });
  enterFleet(1, 1);
});
afterEach(cleanup);

it('shows the hourly pay of this moment, as the printed statement has it', async () => {
  await readShifts();
  render(<ShiftSettlementModal onClose={vi.fn()} />);
  expect(await screen.findByText('Base Hourly Pay: $23.76')).toBeTruthy();
});

it('takes no amount any more while the ledger is being saved', async () => {
  await readShifts();
  render(<ShiftSettlementModal onClose={vi.fn()} />);
  await userEvent.click(await screen.findByRole('button', { name: 'Edit Float / Drop' }));
  const float = screen.getByLabelText<HTMLInputElement>('Starting Float ($)');
  await userEvent.type(float, '5');
  await userEvent.click(screen.getByRole('button', { name: 'Save & Recalculate' }));
  const saved = float.value;
  await userEvent.type(float, '7');
  expect(float.value).toBe(saved);
});

it('never says that there are no shifts when they could not be read', async () => {
  backend.isDown = true;
  await readShifts();
  render(<ShiftSettlementModal onClose={vi.fn()} />);
  expect(await screen.findByText(/could not be loaded/)).toBeTruthy();
  expect(screen.queryByText(/No active driver shifts/)).toBeNull();
});
