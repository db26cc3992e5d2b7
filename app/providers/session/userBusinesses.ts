import {
  fetchAllBusinesses,
  fetchBusinessesByIds,
  fetchStaffMemberships,
  withContact,
  type BusinessSummary,
} from '../../data/restaurant/staff';
import type { AdminRow, EmployeeRow } from '../../data/types';
import { POS_ALLOWED_ROLES } from '../../shared/vocab';
import type { UserProfile } from './state';

export type UserBusiness = BusinessSummary & { role: string };

export interface UserBusinesses {
  /** By name. */
  businesses: UserBusiness[];
  primaryProfile: UserProfile | null;
  adminRows: AdminRow[];
  /** Only those whose role may work at the register. */
  employeeRows: EmployeeRow[];
  isSuperAdmin: boolean;
}

const mayUseRegister = ({ role }: EmployeeRow) => !role || POS_ALLOWED_ROLES.includes(role.toLowerCase());
const isSuper = ({ role, business_id }: AdminRow) =>
  business_id == null || role?.toLowerCase() === 'super_admin';

/** The businesses that a user may open, with the role there. Raises the backend's read errors. */
export async function resolveUserBusinesses(userId: string | null | undefined): Promise<UserBusinesses> {
  if (!userId) {
    return { businesses: [], primaryProfile: null, adminRows: [], employeeRows: [], isSuperAdmin: false };
  }
  const memberships = await fetchStaffMemberships(userId);
  const { adminRows } = memberships;
  const employeeRows = memberships.employeeRows.filter(mayUseRegister);
  const isSuperAdmin = adminRows.some(isSuper);
  const businesses = isSuperAdmin ? await everyBusiness() : await memberBusinesses(adminRows, employeeRows);
  const primaryProfile = profileOf(userId, adminRows[0], employeeRows[0], businesses[0]?.id ?? null);
  return { businesses, primaryProfile, adminRows, employeeRows, isSuperAdmin };
}

async function everyBusiness(): Promise<UserBusiness[]> {
  return (await fetchAllBusinesses()).map((business) => ({ ...business, role: 'super_admin' }));
}

async function memberBusinesses(admins: AdminRow[], employees: EmployeeRow[]): Promise<UserBusiness[]> {
  const roles = new Map<number, string>();
  // The first row of a business counts, so an office role wins over one at the counter.
  const add = (businessId: number | null, role: string) => {
    if (businessId && !roles.has(businessId)) roles.set(businessId, role);
  };
  for (const { business_id, role } of admins) add(business_id, role || 'admin');
  for (const { business_id, role } of employees) add(business_id, role || 'cashier');
  const businesses = await fetchBusinessesByIds([...roles.keys()]);
  return businesses.map((business) => ({ ...business, role: roles.get(business.id) ?? 'staff' }));
}

function profileOf(
  userId: string,
  admin: AdminRow | undefined,
  employee: EmployeeRow | undefined,
  firstBusinessId: number | null,
): UserProfile | null {
  const contact = employee && withContact(employee);
  if (admin) {
    return {
      id: admin.id,
      user_id: userId,
      business_id: admin.business_id ?? firstBusinessId,
      role: admin.role || 'admin',
      name: admin.name || contact?.name || null,
      email: admin.email || contact?.email || null,
    };
  }
  if (!employee || !contact) return null;
  return {
    id: employee.id,
    user_id: userId,
    business_id: employee.business_id ?? firstBusinessId,
    location_id: employee.location_id,
    role: employee.role || 'cashier',
    name: contact.name,
    email: contact.email,
  };
}
