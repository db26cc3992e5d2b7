import type { DriverRef, FleetDriver } from './types';

const REFERENCE = /^(?:(profile|emp):)?(\d+)$/;

/** A key only finds its own kind of id, since the numbers of both may be equal. A bare number is a profile's first. */
export function resolveDriverMatch(drivers: readonly FleetDriver[], driver: DriverRef): FleetDriver | null {
  const [, kind, id] = REFERENCE.exec(String(driver ?? '')) ?? [];
  const number = Number(id);
  const ofProfile = drivers.find(({ driverProfileId }) => driverProfileId === number);
  const withoutProfile = () =>
    drivers.find((each) => !each.driverProfileId && each.employeeId === number) ?? null;
  if (kind === 'emp') return withoutProfile();
  return ofProfile ?? (kind ? null : (drivers.find((each) => each.id === number) ?? null));
}

/** The profile that a reference names itself, for a driver whom the fleet doesn't hold; NaN or 0 when it names none. */
export const profileIdOf = (driver: DriverRef): number =>
  Number(String(driver ?? '').replace(/^profile:/, ''));
