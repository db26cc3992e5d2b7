/*
 * Tests how a person's standing in a business is judged from the admin rows, the employee rows and
 * the backend's access check, and how the answer to an admin password is read. A recording client
 * plays the backend: answerWith decides what each request gets, sent and sentTo show what was
 * asked.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { answerWith, refusal, sent, sentTo } from '../testing';
import { verifyLocationAdminPassword } from './locations';
import { resolveStaffMembershipForBusiness } from './staff';

vi.mock('../../services/supabase/client', async () => (await import('../testing')).recordingClient);

beforeEach(() => {
  answerWith(() => []);
});

/**
 * What the backend of one case answers; a list left out is empty.
 */
interface Backend {
  check?: unknown;
  admins?: object[];
  employees?: object[];
}
const employee = { id: 4, role: 'Manager', location_id: 9, data: { full_name: 'Ana', email: 'a@b.c' } };

// An admin row without a business counts everywhere, even against a check of false. For an
// employee, a refused or failed check outweighs the row. Roles are lowercased, and an empty one
// becomes cashier.
it.each<[string, boolean, Backend, object]>([
  [
    'a platform-wide admin, whatever the check says',
    true,
    { check: false, admins: [{ business_id: null, role: 'Super_Admin' }] },
    { isAuthorized: true, role: 'super_admin', employeeData: null },
  ],
  [
    'an admin of another business',
    false,
    { admins: [{ business_id: 2, role: 'admin' }] },
    { isAuthorized: false, role: null },
  ],
  [
    'an employee',
    false,
    { employees: [employee] },
    {
      isAuthorized: true,
      role: 'manager',
      locationId: 9,
      employeeData: { ...employee, name: 'Ana', email: 'a@b.c' },
    },
  ],
  [
    'an employee without a role',
    false,
    { employees: [{ ...employee, role: '' }] },
    { isAuthorized: true, role: 'cashier' },
  ],
  [
    'an employee whom the check refuses',
    true,
    { check: false, employees: [employee] },
    { isAuthorized: false, employeeData: null, role: null },
  ],
  [
    'an employee whose check fails',
    true,
    { check: refusal('P0001'), employees: [employee] },
    { isAuthorized: false },
  ],
  [
    'somebody whom only the check knows',
    true,
    { check: [{ is_authorized: true, role: 'Manager' }] },
    { isAuthorized: true, role: 'manager', employeeData: null },
  ],
  ['somebody unknown', false, {}, { isAuthorized: false, role: null }],
])('judges %s', async (_who, verifyAccess, backend, expected) => {
  answerWith(({ target }) => {
    if (target === 'rpc/verify_business_access') return backend.check;
    return (target === 'admins' ? backend.admins : backend.employees) ?? [];
  });
  const membership = await resolveStaffMembershipForBusiness({ userId: 'u', businessId: '1', verifyAccess });
  expect(membership).toMatchObject(expected);
});

it('does not take an unreadable staff list for a refusal', async () => {
  // 08000 is the Postgres code for a connection failure. Taking it for an empty list would turn
  // staff away, so it must reach the caller.
  answerWith(({ target }) => (target === 'employees' ? refusal('08000', 503) : []));
  await expect(resolveStaffMembershipForBusiness({ userId: 'u', businessId: 1 })).rejects.toMatchObject({
    code: '08000',
  });
  expect(sentTo('admins')).toHaveLength(1);
});

it.each([
  [true, true],
  ['true', false],
  [1, false],
  [null, false],
])('takes the answer %s to an admin password for %s', async (answer, isRight) => {
  answerWith(() => answer);
  // Only a boolean true counts, so 'true' and 1 are both a no.
  expect(await verifyLocationAdminPassword({ locationId: '3', password: ' 1234 ' })).toBe(isRight);
  expect(sent[0].body).toEqual({ p_location_id: 3, p_password: '1234' });
});
