import { supabase } from '../../services/supabase/client';
import { isRecord } from '../../shared/fields';
import { dataOf, rowsOf } from '../answers';
import type { AdminRow, Business, EmployeeRow, Id } from '../types';

export const EMPLOYEE_COLUMNS = 'id, user_id, business_id, location_id, role, data, settings';

export type BusinessSummary = Pick<Business, 'id' | 'name' | 'logo'>;
export type EmployeeData = EmployeeRow & { name: string | null; email: string | null };

export interface StaffMembership {
  isAuthorized: boolean;
  matchedAdmin: AdminRow | null;
  employeeData: EmployeeData | null;
  /** What the backend's access check answered. */
  raw: unknown;
  role?: string | null;
  locationId?: number | null;
}

const textOrNull = (value: unknown) => (typeof value === 'string' && value !== '' ? value : null);

export function withContact(employee: EmployeeRow): EmployeeData {
  const data = isRecord(employee.data) ? employee.data : {};
  const name = textOrNull(data.name) ?? textOrNull(data.full_name);
  return { ...employee, name, email: textOrNull(data.email) };
}

function verdictOf(answer: unknown): boolean {
  if (!isRecord(answer)) return answer === true;
  return Boolean(answer.is_authorized ?? answer.has_access);
}

async function checkAccess(userId: string, businessId: number) {
  const parameters = { p_user_id: userId, p_business_id: businessId };
  const { data, error } = await supabase.rpc('verify_business_access', parameters);
  const answer: unknown = Array.isArray(data) ? data[0] : data;
  return { raw: answer ?? null, isAllowed: !error && verdictOf(answer) };
}

async function findAdminRow(userId: string, businessId: number): Promise<AdminRow | null> {
  const { data } = await supabase.from('admins').select('*').eq('user_id', userId);
  const rows: AdminRow[] = data ?? [];
  const grantsAccess = (row: AdminRow) =>
    row.business_id == null ? row.role?.toLowerCase() === 'super_admin' : row.business_id === businessId;
  return rows.find(grantsAccess) ?? null;
}

async function findEmployee(userId: string, businessId: number): Promise<EmployeeData | null> {
  const query = supabase
    .from('employees')
    .select(EMPLOYEE_COLUMNS)
    .eq('user_id', userId)
    .eq('business_id', businessId);
  const employee = dataOf<EmployeeRow | null>(await query.maybeSingle());
  return employee && withContact(employee);
}

/** Whether a user may work for a business, and as what. The role is not tested against those of the register. */
export async function resolveStaffMembershipForBusiness({
  userId,
  businessId,
  verifyAccess = false,
}: {
  userId: string | null | undefined;
  businessId: Id | null | undefined;
  verifyAccess?: boolean;
}): Promise<StaffMembership> {
  if (!userId || businessId == null) {
    return { isAuthorized: false, matchedAdmin: null, employeeData: null, raw: null };
  }
  const business = Number(businessId);
  const { raw, isAllowed } = verifyAccess
    ? await checkAccess(userId, business)
    : { raw: null, isAllowed: true };

  const admin = await findAdminRow(userId, business);
  if (admin) {
    return {
      isAuthorized: true,
      matchedAdmin: admin,
      employeeData: null,
      raw,
      role: (admin.role || 'admin').toLowerCase(),
      locationId: admin.location_id ?? null,
    };
  }

  const employee = await findEmployee(userId, business);
  if (!isAllowed || (!employee && !verifyAccess)) {
    return {
      isAuthorized: false,
      matchedAdmin: null,
      employeeData: null,
      raw,
      role: null,
      locationId: null,
    };
  }
  const checkedRole = isRecord(raw) ? textOrNull(raw.role) : null;
  return {
    isAuthorized: true,
    matchedAdmin: null,
    employeeData: employee,
    raw,
    role: (employee?.role || checkedRole || 'cashier').toLowerCase(),
    locationId: employee?.location_id ?? null,
  };
}

export async function fetchStaffMemberships(
  userId: string | null | undefined,
): Promise<{ adminRows: AdminRow[]; employeeRows: EmployeeRow[] }> {
  if (!userId) return { adminRows: [], employeeRows: [] };
  const [admins, employees] = await Promise.all([
    supabase.from('admins').select('id, user_id, business_id, role, name, email').eq('user_id', userId),
    supabase.from('employees').select(EMPLOYEE_COLUMNS).eq('user_id', userId),
  ]);
  return { adminRows: rowsOf<AdminRow>(admins), employeeRows: rowsOf<EmployeeRow>(employees) };
}

export async function fetchAllBusinesses(): Promise<BusinessSummary[]> {
  const query = supabase.from('businesses').select('id, name, logo').order('name', { ascending: true });
  return rowsOf<BusinessSummary>(await query);
}

export async function fetchBusinessesByIds(
  businessIds: readonly Id[] | null = [],
): Promise<BusinessSummary[]> {
  if (!businessIds?.length) return [];
  const query = supabase
    .from('businesses')
    .select('id, name, logo')
    .in('id', businessIds)
    .order('name', { ascending: true });
  return rowsOf<BusinessSummary>(await query);
}
