import type { Form } from './form';
import { randomId } from './ids';
import type { Caller, Sql } from './ledger';
import { ProcessorError, missing } from './processorError';

interface LocationRow extends Caller {
  id: string;
  display_name: string;
}

async function findLocation(sql: Sql, caller: Caller, id: string): Promise<LocationRow> {
  const { rows } = await sql.query<LocationRow>(
    `select * from payment_stand_in.terminal_locations where id = $1 and account = $2 and livemode = $3`,
    [id, caller.account, caller.livemode],
  );
  if (!rows[0]) throw missing('location', id);
  return rows[0];
}

const STATES = new Set(
  (
    'AK AL AR AZ CA CO CT DC DE FL GA HI IA ID IL IN KS KY LA MA MD ME MI MN MO MS MT NC ND NE NH NJ NM NV NY OH OK ' +
    'OR PA PR RI SC SD TN TX UT VA VT WA WI WV WY'
  ).split(' '),
);

function checkAddress(form: Form): void {
  const refuse = (field: string) => {
    const param = `address[${field}]`;
    throw new ProcessorError(400, `This address has no valid ${field}.`, { param });
  };
  for (const field of ['line1', 'city', 'country']) if (!form.text(`address[${field}]`)) refuse(field);
  if (!STATES.has(form.text('address[state]'))) refuse('state');
  if (!/^\d{5}(-\d{4})?$/.test(form.text('address[postal_code]'))) refuse('postal_code');
}

export async function createLocation(sql: Sql, caller: Caller, form: Form) {
  checkAddress(form);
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
