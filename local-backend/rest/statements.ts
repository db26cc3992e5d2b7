import type { Catalogue, Procedure, Table } from '../database/catalogue';
import { ApiError } from '../errors';
import type { Query } from './query';
import { quoted, SqlWriter } from './sql';

/** A hosted project never sends more rows than this, whether a query sets a limit or not. */
const MAX_ROWS = 1000;

type JsonRecord = Record<string, unknown>;

export interface Statement {
  sql: string;
  values: string[];
}

/** Gives one row: the JSON text of all rows, and their number. */
const asJson = (rows: string) =>
  `select coalesce(json_agg(r), '[]')::text as body, count(*)::int as count from (${rows}) r`;

const capped = (query: Query): Query => ({ ...query, limit: Math.min(query.limit ?? MAX_ROWS, MAX_ROWS) });

export function readStatement(catalogue: Catalogue, name: string, query: Query): Statement {
  const writer = new SqlWriter(catalogue);
  const rows = writer.rows(capped(query), writer.table(name), `public.${quoted(name)}`);
  return { sql: asJson(rows), values: writer.values };
}

export function countStatement(catalogue: Catalogue, name: string, query: Query): Statement {
  const writer = new SqlWriter(catalogue);
  const selected = query.selected.filter((entry) => entry.kind === 'embed' && entry.inner);
  const all: Query = { ...query, selected, order: [], limit: null, offset: 0 };
  const rows = writer.rows(all, writer.table(name), `public.${quoted(name)}`);
  return { sql: `select count(*)::int as count from (${rows}) r`, values: writer.values };
}

export type Write =
  | { kind: 'insert'; rows: JsonRecord[] }
  | { kind: 'update'; fields: JsonRecord }
  | { kind: 'delete' };

function writtenColumns(table: Table, records: JsonRecord[]): string[] {
  const names = [...new Set(records.flatMap((record) => Object.keys(record)))];
  const unknown = names.find((name) => !table.columns.has(name));
  if (unknown === undefined) return names;
  throw new ApiError(
    400,
    'PGRST204',
    `Could not find the '${unknown}' column of '${table.name}' in the schema cache`,
  );
}

function writeSql(writer: SqlWriter, table: Table, write: Write, query: Query): string {
  const target = `public.${quoted(table.name)}`;
  if (write.kind === 'insert') {
    const columns = writtenColumns(table, write.rows).map(quoted).join(', ');
    if (columns === '') return `insert into ${target} default values`;
    const rows = `json_populate_recordset(null::${target}, ${writer.bind(JSON.stringify(write.rows))}::json)`;
    return `insert into ${target} (${columns}) select ${columns} from ${rows}`;
  }
  if (query.conditions.length === 0) {
    throw new ApiError(400, '21000', `${write.kind.toUpperCase()} requires a WHERE clause`);
  }
  const where = () =>
    query.conditions.map((condition) => writer.condition(condition, table, 'w')).join(' and ');
  if (write.kind === 'delete') return `delete from ${target} w where ${where()}`;
  const columns = writtenColumns(table, [write.fields]).map(quoted);
  if (columns.length === 0) throw new ApiError(400, 'PGRST102', 'Empty or invalid json');
  const fields = `json_populate_record(null::${target}, ${writer.bind(JSON.stringify(write.fields))}::json)`;
  return `update ${target} w set ${columns.map((name) => `${name} = f.${name}`).join(', ')} from ${fields} f where ${where()}`;
}

export function writeStatement(
  catalogue: Catalogue,
  name: string,
  write: Write,
  query: Query,
  returning: boolean,
): Statement {
  const writer = new SqlWriter(catalogue);
  const table = writer.table(name);
  const sql = writeSql(writer, table, write, query);
  if (!returning) return { sql, values: writer.values };
  // Filters chose the rows to write; what was written is returned even if it no longer fits them.
  const rows = writer.rows({ ...query, conditions: [] }, table, 'written');
  const columns = write.kind === 'insert' ? '*' : 'w.*';
  return { sql: `with written as (${sql} returning ${columns}) ${asJson(rows)}`, values: writer.values };
}

function matching(catalogue: Catalogue, name: string, given: string[]): Procedure {
  const found = catalogue.procedures
    .get(name)
    ?.find(
      ({ parameters }) =>
        given.every((argument) => parameters.some((parameter) => parameter.name === argument)) &&
        parameters.every((parameter) => parameter.optional || given.includes(parameter.name)),
    );
  if (found) return found;
  const call = given.length
    ? `public.${name}(${given.toSorted().join(', ')})`
    : `public.${name} without parameters`;
  throw new ApiError(
    404,
    'PGRST202',
    `Could not find the function ${call} in the schema cache`,
    `Searched for the function ${call}, but no matches were found in the schema cache.`,
  );
}

export interface Call extends Statement {
  /** Rows come as a list, unless there can only be one. */
  shape: 'nothing' | 'one' | 'list';
}

export function callStatement(catalogue: Catalogue, name: string, args: JsonRecord, query: Query): Call {
  const given = Object.keys(args);
  const { parameters, returns, returnsSet, rowsOf } = matching(catalogue, name, given);
  const writer = new SqlWriter(catalogue);
  const used = parameters.filter((parameter) => given.includes(parameter.name));
  const types = used.map((parameter) => `${quoted(parameter.name)} ${parameter.type}`).join(', ');
  const source = used.length
    ? `json_to_record(${writer.bind(JSON.stringify(args))}::json) as a (${types})`
    : '(select) a';
  const call = `public.${quoted(name)}(${used.map(({ name: n }) => `${quoted(n)} => a.${quoted(n)}`).join(', ')})`;
  const shape = returns === 'nothing' ? 'nothing' : returnsSet ? 'list' : 'one';
  if (returns !== 'row') {
    const rows = `select ${call} as v from ${source} limit ${MAX_ROWS}`;
    return {
      sql: `select coalesce(json_agg(v), '[]')::text as body, count(*)::int as count from (${rows}) r`,
      values: writer.values,
      shape,
    };
  }
  const all = `(select f.* from ${source}, ${call} f)`;
  const rows = rowsOf
    ? writer.rows(capped(query), writer.table(rowsOf), all)
    : `select * from ${all} r limit ${MAX_ROWS}`;
  return { sql: asJson(rows), values: writer.values, shape };
}
