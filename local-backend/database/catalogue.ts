import type { PGlite } from '@electric-sql/pglite';

interface Column {
  name: string;
  /** As written in a cast, without a length. */
  type: string;
  /** The short name, such as int8. */
  udt: string;
}

export interface Table {
  name: string;
  columns: Map<string, Column>;
  primaryKey: string[];
  publishesOldRows: boolean;
  secured: boolean;
}

export interface ForeignKey {
  name: string;
  table: string;
  columns: string[];
  target: string;
  targetColumns: string[];
  /** No two rows refer to the same target. */
  unique: boolean;
}

export interface Procedure {
  name: string;
  parameters: { name: string; type: string; optional: boolean }[];
  returnsSet: boolean;
  returns: 'nothing' | 'value' | 'row';
  /** The table whose rows it returns, if any. */
  rowsOf: string | null;
}

export interface Catalogue {
  tables: Map<string, Table>;
  foreignKeys: ForeignKey[];
  procedures: Map<string, Procedure[]>;
  published: string[];
}

const TABLES = `
  select c.relname as name, c.relreplident = 'f' as "publishesOldRows", c.relrowsecurity as secured,
    (select json_agg(json_build_object('name', a.attname, 'type', format_type(a.atttypid, null), 'udt', t.typname)
        order by a.attnum)
      from pg_attribute a join pg_type t on t.oid = a.atttypid
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns,
    (select json_agg(a.attname) from pg_index i join pg_attribute a on a.attrelid = c.oid and a.attnum = any (i.indkey)
      where i.indrelid = c.oid and i.indisprimary) as "primaryKey"
  from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'p')`;

const FOREIGN_KEYS = `
  select k.conname as name, s.relname as table, t.relname as target,
    (select json_agg(a.attname order by array_position(k.conkey, a.attnum))
      from pg_attribute a where a.attrelid = k.conrelid and a.attnum = any (k.conkey)) as columns,
    (select json_agg(a.attname order by array_position(k.confkey, a.attnum))
      from pg_attribute a where a.attrelid = k.confrelid and a.attnum = any (k.confkey)) as "targetColumns",
    exists (select 1 from pg_constraint u
      where u.conrelid = k.conrelid and u.contype in ('p', 'u') and u.conkey <@ k.conkey) as unique
  from pg_constraint k join pg_class s on s.oid = k.conrelid join pg_class t on t.oid = k.confrelid
  where k.contype = 'f' and s.relnamespace = 'public'::regnamespace and t.relnamespace = 'public'::regnamespace`;

const PROCEDURES = `
  select p.proname as name, p.proretset as "returnsSet",
    case when p.prorettype = 'void'::regtype then 'nothing' when t.typtype = 'c' or t.typname = 'record' then 'row'
      else 'value' end as returns,
    c.relname as "rowsOf",
    (select coalesce(json_agg(json_build_object('name', a.name, 'type', format_type(a.type, null),
        'optional', a.place > p.pronargs - p.pronargdefaults) order by a.place), '[]')
      from (select coalesce(p.proargnames[o.ord], '') as name, o.type,
          row_number() over (order by o.ord) as place
        from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[])) with ordinality as o (type, ord)
        where coalesce(p.proargmodes[o.ord], 'i') in ('i', 'b', 'v')) a) as parameters
  from pg_proc p join pg_type t on t.oid = p.prorettype left join pg_class c on c.oid = t.typrelid and c.relkind = 'r'
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype`;

type TableRow = Omit<Table, 'columns' | 'primaryKey'> & { columns: Column[]; primaryKey: string[] | null };

/** What the public schema offers, as the database itself describes it. */
export async function readCatalogue(db: PGlite): Promise<Catalogue> {
  const tables = (await db.query<TableRow>(TABLES)).rows;
  const procedures = new Map<string, Procedure[]>();
  for (const procedure of (await db.query<Procedure>(PROCEDURES)).rows) {
    procedures.set(procedure.name, [...(procedures.get(procedure.name) ?? []), procedure]);
  }
  const published = await db.query<{ name: string }>(
    `select tablename as name from pg_publication_tables where pubname = 'supabase_realtime' and schemaname = 'public'`,
  );
  return {
    tables: new Map(
      tables.map((table) => [
        table.name,
        {
          ...table,
          primaryKey: table.primaryKey ?? [],
          columns: new Map(table.columns.map((column) => [column.name, column])),
        },
      ]),
    ),
    foreignKeys: (await db.query<ForeignKey>(FOREIGN_KEYS)).rows,
    procedures,
    published: published.rows.map((row) => row.name),
  };
}
