import { afterEach, expect, it, vi } from 'vitest';
import type { Location } from '../../app/data/types';
import type { FleetDriver } from '../../app/store/drivers/types';
import { reportService } from '../../services/ReportService';
import { readDriverRapport } from './driverRapport';

afterEach(() => {
  vi.useRealTimers();
});

it('has the whole evening on a driver’s statement, also after midnight', async () => {
  vi.useFakeTimers({ now: Date.parse('2027-03-06T01:30:00-05:00') });
  const generate = vi.spyOn(reportService, 'generateDriverReport').mockRejectedValue(new Error('Offline'));
  await readDriverRapport({ id: 5 } as FleetDriver, { id: 1, timezone: 'America/New_York' } as Location);
  const [, , , period] = generate.mock.lastCall ?? [];
  expect(period?.startIso).toBe('2027-03-05T11:00:00.000Z');
});
