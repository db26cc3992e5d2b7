import { randomUUID } from 'node:crypto';
import { asCaller, type Caller, type Database } from '../../local-backend/database/callers';
import { testBackend } from '../../local-backend/testing';

type Row = Record<string, unknown>;

export interface Restaurant {
  business: number;
  location: number;
  /** A person who works there, and nowhere else. */
  staff: string;
}

let database = async (): Promise<Database> => (await testBackend()).db;

/** For tests that the embedded database is too slow or too orderly for. */
export const workOn = (other: Database): void => {
  database = async () => other;
};

/** Adds a row to a table and answers its id. */
export async function insert(table: string, row: Row): Promise<number> {
  const db = await database();
  const columns = Object.keys(row).map((name) => `"${name}"`);
  const { rows } = await db.query<{ id: number }>(
    `insert into public."${table}" (${columns.join()})
     select ${columns.join()} from json_populate_record(null::public."${table}", $1) returning id`,
    [JSON.stringify(row)],
  );
  return rows[0]?.id ?? 0;
}

export async function openRestaurant(role = 'manager'): Promise<Restaurant> {
  const db = await database();
  const staff = randomUUID();
  await db.query('insert into auth.users (id, email) values ($1, $2)', [staff, `${staff}@example.com`]);
  const business = await insert('businesses', { name: 'Harbor' });
  await insert('admins', { user_id: staff, business_id: business, role });
  const accounts = { test_account_id: `acct_t${business}`, live_account_id: `acct_l${business}` };
  await insert('merchants', { business_id: business, related_accounts: accounts });
  return { business, staff, location: await insert('locations', { business_id: business, name: 'Pier' }) };
}

/** Where its staff sign in, and what they work at. */
export const workplace = ({ staff, business, location }: Restaurant) => ({
  email: `${staff}@example.com`,
  businessId: business,
  locationId: location,
});

/** Calls a procedure as a signed-in person, or as the backend itself without one. */
export async function call<T = Row>(person: string | null, name: string, args: Row): Promise<T> {
  const db = await database();
  const caller: Caller = person
    ? { role: 'authenticated', claims: { role: 'authenticated', sub: person } }
    : { role: 'service_role', claims: { role: 'service_role' } };
  const named = Object.keys(args).map((key, place) => `${key} => $${place + 1}`);
  return asCaller(db, caller, async (tx) => {
    const { rows } = await tx.query<{ answer: T }>(
      `select to_jsonb(answer) as answer from public.${name}(${named.join()}) answer`,
      Object.values(args),
    );
    const [row] = rows;
    if (!row) throw new Error(`${name} gave no answer.`);
    return row.answer;
  });
}

/** Plain SQL under the rights of a person; answers how many rows it met. */
export async function ask(person: string, sql: string): Promise<number> {
  const db = await database();
  return asCaller(db, { role: 'authenticated', claims: { sub: person } }, async (tx) => {
    const { rows, affectedRows } = await tx.query(sql);
    return Math.max(rows.length, affectedRows ?? 0);
  });
}

export async function read<T = Row>(table: string, id: unknown): Promise<T> {
  const db = await database();
  const { rows } = await db.query<{ row: T }>(
    `select to_jsonb(r) as row from public."${table}" r where id = $1`,
    [id],
  );
  const [found] = rows;
  if (!found) throw new Error(`No ${table} ${String(id)}`);
  return found.row;
}

/** An order of one line, and what else the payload says. */
export async function placeOrder(at: Restaurant, cents: number, payload: Row = {}): Promise<number> {
  const { id } = await call<{ id: number }>(at.staff, 'create_pos_order_idempotent', {
    p_payload: {
      business_id: at.business,
      location_id: at.location,
      status: 'pending',
      items: [{ name: 'Soup', quantity: 1, price: cents }],
      ...payload,
    },
    p_idempotency_key: randomUUID(),
  });
  return id;
}

/** Puts a location where it is past six in the evening now, far from the night in which its business day ends. */
export async function letItBeEvening(location: number): Promise<void> {
  const db = await database();
  const hoursAhead = ((30 - new Date().getUTCHours()) % 24) - 12;
  // In these names the sign is the other way round.
  const zone = `Etc/GMT${hoursAhead > 0 ? '-' : '+'}${Math.abs(hoursAhead)}`;
  await db.query('update public.locations set timezone = $2 where id = $1', [location, zone]);
}
