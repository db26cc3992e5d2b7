import { render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { DriverPicker } from './DriverPicker';

vi.mock('../../app/providers/TenantScope', () => ({ useTenantScope: () => ({ activeRestaurant: null }) }));
vi.mock('../../app/context/DriverContext', () => ({
  useDrivers: () => ({
    drivers: [{ driverKey: 'profile:5', driverProfileId: 5, name: 'Swift Couriers', completedToday: 1841 }],
    deliveryAssignments: [
      { driver_id: 5, status: 'delivered', delivered_at: new Date().toISOString() },
      { driver_id: 5, status: 'delivered', delivered_at: '2020-01-01T12:00:00Z' },
      { driver_id: 5, status: 'picked_up', delivered_at: null },
    ],
    loading: false,
    ensureDriversLoaded: vi.fn(),
  }),
}));

it('says what each driver brought today', async () => {
  render(<DriverPicker visible onClose={vi.fn()} onPick={vi.fn()} />);
  expect(await screen.findByText(/1 delivery today/)).toBeTruthy();
});
