import { useEffect, useState } from 'react';
import { fetchWorkingHoursById } from '../../../app/data/restaurant/locations';
import type { Location } from '../../../app/data/types';
import type { WorkingHours } from '../../../app/shared/hours';
import type { WorkingHoursSource } from './storeDays';

/** The hours to schedule against, fetched when neither the host nor the location has them; none until known. */
export function useWorkingHours(given: WorkingHoursSource, location?: Location | null): WorkingHoursSource {
  const [fetched, setFetched] = useState<{ id: number; hours: WorkingHours } | null>(null);
  const known = location ? (given ?? location.working_hours) : null;
  const missingId = known ? null : location?.working_hours_id;

  useEffect(() => {
    if (!missingId) return;
    fetchWorkingHoursById(missingId).then(
      (hours) => hours && setFetched({ id: missingId, hours }),
      () => {},
    );
  }, [missingId]);

  return known ?? (missingId && fetched?.id === missingId ? fetched.hours : null);
}
