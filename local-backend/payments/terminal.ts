import type { Form } from './form';
import { randomId } from './ids';
import type { Caller, Sql } from './ledger';
import { missing } from './processorError';

interface LocationRow extends Caller {
  id: string;
  display_name: string;
}

/** A location that the register already knew belongs to the account that first names it. */
async function findLocation(sql: Sql, caller: Caller, id: string): Promise<LocationRow> {
  if (!id.startsWith('tml_')) throw missing('location', id);
  await sql.query(
    `insert into payment_stand_in.terminal_locations (id, account, livemode, display_name)
     values ($1, $2, $3, 'Store') on conflict do nothing`,
    [id, caller.account, caller.livemode],
  );
  const { rows } = await sql.query<LocationRow>(
    `select * from payment_stand_in.terminal_locations where id = $1 and account = $2 and livemode = $3`,
    [id, caller.account, caller.livemode],
  );
  if (!rows[0]) throw missing('location', id);
  return rows[0];
}

export async function createLocation(sql: Sql, caller: Caller, form: Form) {
  const id = randomId('tml');
  const name = form.text('display_name');
  await sql.query(
    `insert into payment_stand_in.terminal_locations (id, account, livemode, display_name) values ($1, $2, $3, $4)`,
    [id, caller.account, caller.livemode, name],
  );
  return { id, object: 'terminal.location', display_name: name, livemode: caller.livemode };
}

export async function createConnectionToken(sql: Sql, caller: Caller, form: Form) {
  const location = form.text('location');
  if (location) await findLocation(sql, caller, location);
  return { object: 'terminal.connection_token', secret: randomId('pst_test'), ...(location && { location }) };
}

const presentReader = (row: { id: string; label: string; location: string; livemode: boolean }) => ({
  id: row.id,
  object: 'terminal.reader',
  device_type: 'simulated_wisepos_e',
  label: row.label,
  livemode: row.livemode,
  location: row.location,
  status: 'online',
});

export async function createReader(sql: Sql, caller: Caller, form: Form) {
  const location = await findLocation(sql, caller, form.text('location'));
  const reader = {
    id: randomId('tmr'),
    label: form.text('label') || 'Reader',
    location: location.id,
    livemode: caller.livemode,
  };
  await sql.query(
    `insert into payment_stand_in.readers (id, account, livemode, location, label) values ($1, $2, $3, $4, $5)`,
    [reader.id, caller.account, reader.livemode, reader.location, reader.label],
  );
  return presentReader(reader);
}

export async function listReaders(sql: Sql, caller: Caller, form: Form) {
  const { rows } = await sql.query<Parameters<typeof presentReader>[0]>(
    `select * from payment_stand_in.readers
     where account = $1 and livemode = $2 and ($3 = '' or location = $3) order by id`,
    [caller.account, caller.livemode, form.text('location')],
  );
  return { object: 'list', url: '/v1/terminal/readers', has_more: false, data: rows.map(presentReader) };
}
