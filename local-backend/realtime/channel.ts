import type { PGlite } from '@electric-sql/pglite';
import { asCaller, type Caller } from '../database/callers';
import type { Table } from '../database/catalogue';
import { quoted } from '../rest/sql';
import type { Change, Row } from './changes';

/** What a channel asks to be told, as the client sent it. */
export interface Subscription {
  event: string;
  schema: string;
  table?: string;
  filter?: string;
}

export interface Channel {
  topic: string;
  joinRef: string | null;
  caller: Caller;
  subscriptions: (Subscription & { id: number })[];
}

const only = (row: Row, columns: string[]): Row =>
  Object.fromEntries(columns.filter((column) => column in row).map((column) => [column, row[column]]));

/** The old row as the publication holds it: whole only if the table says so. */
const publishedOld = (change: Change, table: Table): Row =>
  table.publishesOldRows ? (change.old_record ?? {}) : only(change.old_record ?? {}, table.primaryKey);

function passes(filter: string | undefined, row: Row): boolean {
  if (!filter) return true;
  const [, column = '', value = ''] = /^(\w+)=eq\.(.*)$/.exec(filter) ?? [];
  return column in row && String(row[column]) === value;
}

export const isReadable = ({ schema, filter }: Subscription) =>
  schema === 'public' && (!filter || /^\w+=eq\./.test(filter));

/** The ids of the channel's subscriptions that this change answers. */
export function matching(channel: Channel, change: Change, table: Table): number[] {
  const row = change.record ?? publishedOld(change, table);
  return channel.subscriptions
    .filter(
      (wanted) =>
        (wanted.table === undefined || wanted.table === '*' || wanted.table === change.table) &&
        (wanted.event === '*' || wanted.event === change.type) &&
        passes(wanted.filter, row),
    )
    .map((wanted) => wanted.id);
}

/** Whether row security shows the row to the caller. A deleted row is shown to nobody, only its key. */
export async function maySee(db: PGlite, caller: Caller, change: Change, table: Table): Promise<boolean> {
  const { record } = change;
  if (!record) return true;
  const key = table.primaryKey.map(
    (column, i) => `${quoted(column)} = $${i + 1}::text::${table.columns.get(column)?.type}`,
  );
  const values = table.primaryKey.map((column) => String(record[column]));
  try {
    return await asCaller(db, caller, async (tx) => {
      const { rows } = await tx.query(
        `select 1 from public.${quoted(table.name)} where ${key.join(' and ')}`,
        values,
      );
      return rows.length > 0;
    });
  } catch {
    return false;
  }
}

export const message = (change: Change, table: Table) => ({
  schema: 'public',
  table: change.table,
  type: change.type,
  commit_timestamp: change.at.toISOString(),
  columns: [...table.columns.values()].map(({ name, udt }) => ({ name, type: udt })),
  record: change.record ?? {},
  old_record: table.secured ? only(change.old_record ?? {}, table.primaryKey) : publishedOld(change, table),
  errors: null,
});
