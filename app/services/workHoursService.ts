import { type DevicePosition, getDevicePosition, requestLocationPermission } from '../../platform/location';
import { inTime } from '../../platform/timeLimit';
import {
  closeTerminalOrdersForLocation,
  fetchHeldAmong,
  fetchOpenOrdersSummaryForLocation,
  markShiftOpenOrdersDone,
  type OpenOrderSummary,
} from '../data/orders/clockOut';
import {
  fetchActiveWorkShift,
  fetchRecentWorkShifts,
  fetchWeeklyWorkShifts,
  fetchWorkShiftById,
  insertWorkShift,
  updateWorkShift,
  type WeeklyWorkShift,
} from '../data/restaurant/timeClock';
import type { Id, WorkShift } from '../data/types';
import { translate } from '../i18n/translate';
import { textField } from '../shared/fields';

export type { WorkShift };

interface ClockOutOptions {
  markOpenOrdersDone?: boolean;
  /** Marks only these done: what came in since staff were asked is still to be cooked. */
  knownOrderIds?: readonly Id[];
}

const NEARBY_METRES = 100;
/** Nobody who goes home waits for a position that decides nothing. */
const LEAVING_MS = 2000;
const EARTH_RADIUS_METRES = 6_371_000;
const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

const ERRORS = {
  ALREADY_CLOCKED_IN: 'common.errors.alreadyClockedIn',
  OUT_OF_RANGE: 'common.errors.mustBeAtLocation',
  INVALID_SHIFT_ID: 'common.errors.invalidShiftId',
  INVALID_USER_ID: 'common.errors.invalidUserId',
  SHIFT_NOT_FOUND: 'common.errors.shiftNotFound',
  SHIFT_ACCESS_DENIED: 'common.errors.shiftAccessDenied',
} as const;

/** A refusal by the time clock; its message is fit for the user. */
export class ServiceError extends Error {
  override readonly name = 'ServiceError';

  constructor(
    readonly code: keyof typeof ERRORS,
    values: Record<string, string> = {},
  ) {
    super(translate(ERRORS[code], values));
  }
}

export interface EndedShift extends WorkShift {
  /** Of its location, after it; null when the orders could not be seen to. */
  openOrderCount: number | null;
  /** The open ones whose money comes only when they are completed. */
  heldOrders: OpenOrderSummary[];
}

const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** The time clock. The backend stamps when a shift begins and ends, since tablets' clocks don't agree. */
export class WorkHoursService {
  isValidUUID(value: unknown): value is string {
    return typeof value === 'string' && UUID.test(value.trim());
  }

  /** Null when the device doesn't tell, or may not, or only tells the part of the town. */
  async getCurrentLocation(): Promise<DevicePosition | null> {
    try {
      if (!(await requestLocationPermission())) return null;
      const { lat, lng, accuracy } = await getDevicePosition();
      return (accuracy ?? 0) <= NEARBY_METRES ? { lat, lng } : null;
    } catch {
      return null;
    }
  }

  /** In metres, along the surface. */
  calculateDistance(latitude1: number, longitude1: number, latitude2: number, longitude2: number): number {
    const halfLatitude = radians(latitude2 - latitude1) / 2;
    const halfLongitude = radians(longitude2 - longitude1) / 2;
    const chord =
      Math.sin(halfLatitude) ** 2 +
      Math.cos(radians(latitude1)) * Math.cos(radians(latitude2)) * Math.sin(halfLongitude) ** 2;
    return EARTH_RADIUS_METRES * 2 * Math.atan2(Math.sqrt(chord), Math.sqrt(1 - chord));
  }

  /** A location without coordinates is near everybody. */
  verifyLocationProximity(
    deviceLatitude: number,
    deviceLongitude: number,
    locationLatitude?: number | null,
    locationLongitude?: number | null,
  ): boolean {
    if (!locationLatitude || !locationLongitude) return true;
    const distance = this.calculateDistance(
      deviceLatitude,
      deviceLongitude,
      locationLatitude,
      locationLongitude,
    );
    return distance <= NEARBY_METRES;
  }

  async clockIn(userId: string, locationId: Id, location: DevicePosition | null = null): Promise<WorkShift> {
    // When this can't be read, the backend still keeps a second shift from opening.
    if (await this.getActiveShift(userId).catch(() => null)) throw new ServiceError('ALREADY_CLOCKED_IN');
    const device = await this.getCurrentLocation();
    if (
      device &&
      location &&
      !this.verifyLocationProximity(device.lat, device.lng, location.lat, location.lng)
    ) {
      throw new ServiceError('OUT_OF_RANGE');
    }
    try {
      return await insertWorkShift({
        user_id: userId,
        location_id: Number(locationId),
        clock_in_lat: device?.lat ?? null,
        clock_in_lng: device?.lng ?? null,
      });
    } catch (error) {
      if (textField(error, 'code') === '23505') throw new ServiceError('ALREADY_CLOCKED_IN');
      // It may have begun all the same.
      const shift = await this.getActiveShift(userId).catch(() => null);
      if (shift) return shift;
      throw error;
    }
  }

  /**
   * Ends a shift and sees to the orders of its location. One that has ended already, on another tablet or by a request
   * whose answer got lost, counts as ended now.
   */
  async clockOut(
    shiftId: string | null | undefined,
    userId: string | null | undefined,
    { markOpenOrdersDone = false, knownOrderIds }: ClockOutOptions = {},
  ): Promise<EndedShift> {
    if (!this.isValidUUID(shiftId)) throw new ServiceError('INVALID_SHIFT_ID', { shiftId: shiftId ?? '' });
    if (!this.isValidUUID(userId)) throw new ServiceError('INVALID_USER_ID', { userId: userId ?? '' });
    const shift = await this.endShift(shiftId, userId);
    const noOrders = { openOrderCount: 0, heldOrders: [] };
    const orders = shift.location_id
      ? await this.seeToOrders(shift.location_id, markOpenOrdersDone, knownOrderIds).catch(() => null)
      : noOrders;
    return { ...shift, ...(orders ?? { ...noOrders, openOrderCount: null }) };
  }

  private async endShift(shiftId: string, userId: string): Promise<WorkShift> {
    const shift = await this.readShift(shiftId);
    if (shift.user_id !== userId) throw new ServiceError('SHIFT_ACCESS_DENIED');
    if (shift.status !== 'active') return shift;
    const device = await inTime(this.getCurrentLocation(), LEAVING_MS).catch(() => null);
    const payload = {
      status: 'completed',
      clock_out_lat: device?.lat ?? null,
      clock_out_lng: device?.lng ?? null,
    };
    try {
      return await updateWorkShift({ shiftId, userId, payload });
    } catch (error) {
      const now = await this.readShift(shiftId).catch(() => null);
      if (now?.status === 'completed') return now;
      throw error;
    }
  }

  private async readShift(shiftId: string): Promise<WorkShift> {
    try {
      return await fetchWorkShiftById(shiftId);
    } catch (error) {
      if (textField(error, 'code') === 'PGRST116') throw new ServiceError('SHIFT_NOT_FOUND');
      throw error;
    }
  }

  /** Answers which orders stay open. */
  private async seeToOrders(
    locationId: number,
    markOpenOrdersDone: boolean,
    knownOrderIds: readonly Id[] | undefined,
  ) {
    if (markOpenOrdersDone) await markShiftOpenOrdersDone(locationId, knownOrderIds);
    await closeTerminalOrdersForLocation(locationId);
    const open = await fetchOpenOrdersSummaryForLocation(locationId);
    return { openOrderCount: open.length, heldOrders: await fetchHeldAmong(open) };
  }

  /** None when they can't be read: a shift can be ended all the same. */
  getOpenOrders(locationId: Id): Promise<OpenOrderSummary[]> {
    return fetchOpenOrdersSummaryForLocation(locationId).catch(() => []);
  }

  /** Rejects when it can't be read: taken for none, it would offer to clock in again. */
  getActiveShift(userId: string): Promise<WorkShift | null> {
    return fetchActiveWorkShift(userId);
  }

  /** Since Sunday. Rejects when they can't be read: nobody should see that he worked 0.00 hours. */
  async getWeeklyHours(userId: string): Promise<{ shifts: WeeklyWorkShift[]; totalHours: string }> {
    const today = new Date();
    const sunday = new Date(today.getFullYear(), today.getMonth(), today.getDate() - today.getDay());
    const shifts = await fetchWeeklyWorkShifts(userId, sunday.toISOString());
    const hours = shifts.reduce((sum, shift) => sum + (Number(shift.total_hours) || 0), 0);
    return { shifts, totalHours: hours.toFixed(2) };
  }

  getRecentShifts(userId: string, days = 7): Promise<WorkShift[]> {
    const start = new Date();
    start.setDate(start.getDate() - days);
    return fetchRecentWorkShifts(userId, start.toISOString());
  }

  /** 7.25 is "7h 15m". */
  formatDuration(hours: number | null | undefined): string {
    const minutes = Math.max(0, Math.round((hours || 0) * 60));
    return `${Math.floor(minutes / 60)}h ${minutes % 60}m`;
  }

  getTodayHours(clockIn: string | null | undefined): string {
    const elapsedMs = clockIn ? Date.now() - Date.parse(clockIn) : 0;
    return this.formatDuration(elapsedMs / 3_600_000);
  }
}

export const workHoursService = new WorkHoursService();
/** @public Named here for other programs. */
export default workHoursService;
