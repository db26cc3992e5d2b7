import type { PGlite } from '@electric-sql/pglite';
import { Hono, type Context } from 'hono';
import { ANONYMOUS, asCaller, type Caller, type Queries } from '../database/callers';
import type { Catalogue } from '../database/catalogue';
import { ApiError, toApiError } from '../errors';
import type { Log } from '../log';
import { parseQuery } from './query';
import {
  callStatement,
  countStatement,
  readStatement,
  writeStatement,
  type Statement,
  type Write,
} from './statements';

interface Rows {
  body: string;
  count: number;
}

export interface RestOptions {
  db: PGlite;
  catalogue: () => Catalogue;
  identify: (request: Request) => Promise<Caller>;
  log: Log;
}

const JSON_TYPE = { 'content-type': 'application/json; charset=utf-8' };

const wantsOne = (c: Context) => (c.req.header('accept') ?? '').includes('application/vnd.pgrst.object+json');

async function run(tx: Queries, { sql, values }: Statement): Promise<Rows> {
  const { rows } = await tx.query<Rows>(sql, values);
  return rows[0] ?? { body: '[]', count: 0 };
}

/** The only row; thrown inside the transaction, the refusal also undoes what was written. */
function onlyRow({ body, count }: Rows): string {
  if (count === 1) return body.slice(1, -1);
  const details = `The result contains ${count} rows`;
  throw new ApiError(406, 'PGRST116', 'Cannot coerce the result to a single JSON object', details);
}

async function jsonBody(c: Context): Promise<unknown> {
  const text = await c.req.text();
  try {
    return text === '' ? {} : (JSON.parse(text) as unknown);
  } catch {
    throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

async function writeOf(c: Context): Promise<Write> {
  if (c.req.method === 'DELETE') return { kind: 'delete' };
  const body = await jsonBody(c);
  if (c.req.method === 'PATCH' && isRecord(body)) return { kind: 'update', fields: body };
  const rows = Array.isArray(body) ? (body as unknown[]) : [body];
  if (c.req.method === 'POST' && rows.every(isRecord)) return { kind: 'insert', rows };
  throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
}

/** Tables and procedures of the public schema, in the query language of the client library. */
export function restRoutes({ db, catalogue, identify, log }: RestOptions): Hono {
  const app = new Hono();

  /** Reads the whole request first: one that arrives slowly must not hold up the database. */
  const answer = async (c: Context, prepare: () => Promise<(tx: Queries) => Promise<Response>>) => {
    let caller = ANONYMOUS;
    try {
      caller = await identify(c.req.raw);
      return await asCaller(db, caller, await prepare());
    } catch (error) {
      const refusal = toApiError(error, caller.role === 'anon');
      if (refusal.status >= 500) log(`${c.req.method} ${c.req.path}: ${refusal.message}`);
      return Response.json(refusal.body, { status: refusal.status });
    }
  };
  const queryOf = (c: Context) => parseQuery(new URL(c.req.url).searchParams);

  app.post('/rpc/:name', (c) =>
    answer(c, async () => {
      const args = await jsonBody(c);
      if (!isRecord(args)) throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
      const call = callStatement(catalogue(), c.req.param('name'), args, queryOf(c));
      return async (tx) => {
        const rows = await run(tx, call);
        if (call.shape === 'nothing') return c.body(null, 204);
        return c.body(call.shape === 'one' || wantsOne(c) ? onlyRow(rows) : rows.body, 200, JSON_TYPE);
      };
    }),
  );

  app.get('/:table', (c) =>
    answer(c, async () => {
      const table = c.req.param('table');
      const query = queryOf(c);
      const read = readStatement(catalogue(), table, query);
      const total = c.req.header('prefer')?.includes('count=')
        ? countStatement(catalogue(), table, query)
        : null;
      return async (tx) => {
        const count = total ? (await run(tx, total)).count : '*';
        // A question for the number alone needs no rows.
        if (c.req.method === 'HEAD')
          return c.body(null, 200, { ...JSON_TYPE, 'content-range': `*/${count}` });
        const rows = await run(tx, read);
        const range = rows.count ? `${query.offset}-${query.offset + rows.count - 1}` : '*';
        const headers = { ...JSON_TYPE, 'content-range': `${range}/${count}` };
        return c.body(wantsOne(c) ? onlyRow(rows) : rows.body, 200, headers);
      };
    }),
  );

  app.on(['POST', 'PATCH', 'DELETE'], '/:table', (c) =>
    answer(c, async () => {
      const returning = c.req.header('prefer')?.includes('return=representation') ?? false;
      const write = await writeOf(c);
      const statement = writeStatement(catalogue(), c.req.param('table'), write, queryOf(c), returning);
      const created = write.kind === 'insert';
      return async (tx) => {
        const rows = await run(tx, statement);
        if (!returning) return c.body(null, created ? 201 : 204);
        return c.body(wantsOne(c) ? onlyRow(rows) : rows.body, created ? 201 : 200, JSON_TYPE);
      };
    }),
  );

  return app;
}
