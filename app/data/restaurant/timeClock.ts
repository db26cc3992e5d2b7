import { supabase } from '../../services/supabase/client';
import { dataOf, rowsOf } from '../answers';
import type { IsoTime, WorkShift } from '../types';

export type WeeklyWorkShift = Pick<WorkShift, 'total_hours' | 'clock_in' | 'clock_out' | 'status'>;

const shiftsSince = <Row>(userId: string, startIso: IsoTime, columns: string) =>
  supabase
    .from('work_shifts')
    .select<string, Row>(columns)
    .eq('user_id', userId)
    .gte('clock_in', startIso)
    .order('clock_in', { ascending: false });

export async function fetchActiveWorkShift(userId: string): Promise<WorkShift | null> {
  const query = supabase
    .from('work_shifts')
    .select('*')
    .eq('user_id', userId)
    .eq('status', 'active')
    .is('clock_out', null);
  return dataOf<WorkShift | null>(await query.maybeSingle());
}

export async function insertWorkShift(row: Partial<WorkShift>): Promise<WorkShift> {
  return dataOf<WorkShift>(await supabase.from('work_shifts').insert(row).select().single());
}

export async function fetchWorkShiftById(shiftId: string): Promise<WorkShift> {
  return dataOf<WorkShift>(await supabase.from('work_shifts').select('*').eq('id', shiftId).single());
}

export async function updateWorkShift({
  shiftId,
  userId,
  payload,
}: {
  shiftId: string;
  userId: string;
  payload: Partial<WorkShift>;
}): Promise<WorkShift> {
  const query = supabase.from('work_shifts').update(payload).eq('id', shiftId).eq('user_id', userId);
  return dataOf<WorkShift>(await query.select().single());
}

export async function fetchWeeklyWorkShifts(userId: string, startIso: IsoTime): Promise<WeeklyWorkShift[]> {
  return rowsOf(
    await shiftsSince<WeeklyWorkShift>(userId, startIso, 'total_hours, clock_in, clock_out, status'),
  );
}

export async function fetchRecentWorkShifts(
  userId: string,
  startIso: IsoTime,
  limit = 10,
): Promise<WorkShift[]> {
  return rowsOf(await shiftsSince<WorkShift>(userId, startIso, '*').limit(limit));
}
