import { generateTimeSlots, getAvailableDates } from './fulfillmentTime/bookableTimes';
import {
  addMinutes,
  formatDate,
  formatTime,
  getRelativeTime,
  isHoliday,
  isToday,
  minutesToTime,
  timeToMinutes,
} from './fulfillmentTime/deviceDates';
import {
  formatWorkingHours,
  getASAPTime,
  getDaySchedule,
  getNextOpenTime,
  isRestaurantOpen,
} from './fulfillmentTime/openings';

/** @public Named here for other programs. */
export type { WorkingHours } from '../../app/shared/hours';
/** @public Named here for other programs. */
export type { AvailableDate, TimeSlot } from './fulfillmentTime/bookableTimes';
/** @public Named here for other programs. */
export {
  formatWorkingHours,
  generateTimeSlots,
  getASAPTime,
  getAvailableDates,
  getDaySchedule,
  getNextOpenTime,
  isHoliday,
  isRestaurantOpen,
  minutesToTime,
  timeToMinutes,
};

/** @public Named here for other programs. */
export default {
  timeToMinutes,
  minutesToTime,
  isHoliday,
  getDaySchedule,
  isRestaurantOpen,
  getNextOpenTime,
  generateTimeSlots,
  getASAPTime,
  formatWorkingHours,
  getAvailableDates,
  formatDate,
  formatTime,
  isToday,
  getRelativeTime,
  addMinutes,
};
