/** Clock texts such as "9:00"; an end of "00:00" or "24:00" is midnight, one before the start is on the next day. */
export interface WorkingHoursSlot {
  from?: string | null;
  to?: string | null;
  start?: string | null;
  end?: string | null;
}

export interface WorkingHoursDay {
  /** The weekday, in full or shortened. */
  day: string;
  open?: boolean | null;
  isClosed?: boolean | null;
  standard?: WorkingHoursSlot[] | null;
  delivery?: WorkingHoursSlot[] | null;
  takeout?: WorkingHoursSlot[] | null;
  /** Serves when the standard list is empty. */
  hours?: WorkingHoursSlot[] | null;
}

/** A location's opening hours: a row of the working_hours table. */
export interface WorkingHours {
  id?: number;
  hours?: WorkingHoursDay[] | null;
  /** Holidays, "YYYY-MM-DD" in the store's calendar. */
  hdays?: string[] | null;
  timezone?: string | null;
}

/** Minutes count from the midnight that begins the slot's day. */
export interface TimeSlotRange {
  from: string;
  to: string;
  startMin: number;
  /** 1440 when the slot runs to midnight or past it. */
  endMin: number;
  /** The minute of the next day at which an overnight slot ends, else 0. */
  spilloverEndMin: number;
  is24Hours: boolean;
  closesAtMidnight: boolean;
  isOvernight: boolean;
}

export interface NextOpening {
  date: Date;
  dateStr: string;
  weekday: string;
  from: string;
  formattedTime: string;
  isToday: boolean;
  isTomorrow: boolean;
}

export interface WorkingHoursStatus {
  isOpen: boolean;
  reason: 'no_schedule' | 'open_overnight_spillover' | 'open' | 'closed' | 'holiday';
  activeSlot: TimeSlotRange | null;
  closesAtFormatted: string | null;
  nextOpen: NextOpening | null;
}
