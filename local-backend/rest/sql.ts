import type { Catalogue, ForeignKey, Table } from '../database/catalogue';
import { ApiError } from '../errors';
import { parseList, type Condition } from './conditions';
import type { Embed, Order, Query } from './query';

export const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`;

const COMPARISONS = new Map([
  ['eq', '='],
  ['neq', '<>'],
  ['gt', '>'],
  ['gte', '>='],
  ['lt', '<'],
  ['lte', '<='],
  ['cs', '@>'],
]);
const STATES = new Set(['null', 'true', 'false', 'unknown']);

const arrayLiteral = (values: string[]) =>
  `{${values.map((value) => `"${value.replaceAll(/["\\]/g, String.raw`\$&`)}"`).join(',')}}`;

interface Relation {
  key: ForeignKey;
  /** The embedding table holds the key; otherwise the embedded one does. */
  outward: boolean;
}

/** Writes the text of one statement; whatever a caller sent goes into `values`, never into the text. */
export class SqlWriter {
  readonly values: string[] = [];
  private aliases = 0;

  constructor(private readonly catalogue: Catalogue) {}

  bind(value: string): string {
    this.values.push(value);
    return `$${this.values.length}::text`;
  }

  table(name: string): Table {
    const table = this.catalogue.tables.get(name);
    if (table) return table;
    throw new ApiError(404, 'PGRST205', `Could not find the table 'public.${name}' in the schema cache`);
  }

  column(table: Table, alias: string, name: string): string {
    if (table.columns.has(name)) return `${alias}.${quoted(name)}`;
    throw new ApiError(400, '42703', `column ${table.name}.${name} does not exist`);
  }

  condition(condition: Condition, table: Table, alias: string): string {
    const sql =
      condition.kind === 'test' ? this.test(condition, table, alias) : this.group(condition, table, alias);
    return condition.negated ? `not (${sql})` : sql;
  }

  private group(group: Condition & { kind: 'and' | 'or' }, table: Table, alias: string): string {
    return `(${group.conditions.map((part) => this.condition(part, table, alias)).join(` ${group.kind} `)})`;
  }

  private test(
    { column, operator, value }: Condition & { kind: 'test' },
    table: Table,
    alias: string,
  ): string {
    const left = this.column(table, alias, column);
    const type = table.columns.get(column)?.type ?? 'text';
    if (operator === 'in') return `${left} = any (${this.bind(arrayLiteral(parseList(value)))}::${type}[])`;
    if (operator === 'is' && STATES.has(value)) return `${left} is ${value}`;
    if (operator === 'like' || operator === 'ilike') {
      return `${left} ${operator} ${this.bind(value.replaceAll('*', '%'))}`;
    }
    const comparison = COMPARISONS.get(operator);
    if (!comparison) throw new ApiError(400, 'PGRST100', `"failed to parse filter (${operator}.${value})"`);
    return `${left} ${comparison} ${this.bind(value)}::${type}`;
  }

  private order(order: Order[], table: Table, alias: string): string {
    if (order.length === 0) return '';
    const parts = order.map(
      ({ column, direction, nulls }) =>
        `${this.column(table, alias, column)} ${direction}${nulls ? ` nulls ${nulls}` : ''}`,
    );
    return ` order by ${parts.join(', ')}`;
  }

  private relation(table: Table, embed: Embed): Relation {
    const named = (key: ForeignKey, name: string) => key.name === name || key.columns.includes(name);
    const found: Relation[] = [];
    for (const key of this.catalogue.foreignKeys) {
      if (embed.hint !== null && !named(key, embed.hint)) continue;
      if (key.table === table.name && (key.target === embed.target || named(key, embed.target))) {
        found.push({ key, outward: true });
      }
      if (key.target === table.name && key.table === embed.target) found.push({ key, outward: false });
    }
    const pair = `'${table.name}' and '${embed.target}'`;
    if (found.length > 1) {
      const choices = found.map(({ key }) => `'${embed.target}!${key.name}'`).join(', ');
      throw new ApiError(
        300,
        'PGRST201',
        `Could not embed because more than one relationship was found for ${pair}`,
        null,
        `Try changing '${embed.target}' to one of the following: ${choices}.`,
      );
    }
    if (found[0]) return found[0];
    throw new ApiError(
      400,
      'PGRST200',
      `Could not find a relationship between ${pair} in the schema cache`,
      `Searched for a foreign key relationship between ${pair} in the schema 'public', but no matches were found.`,
    );
  }

  /** The join that brings an embedded record or list as `alias.j`. */
  private embed(embed: Embed, table: Table, parent: string, needed: Set<string>) {
    const { key, outward } = this.relation(table, embed);
    const target = this.table(outward ? key.target : key.table);
    const [mine, theirs] = outward ? [key.columns, key.targetColumns] : [key.targetColumns, key.columns];
    for (const column of mine) needed.add(column);
    const rows = this.rows(embed.query, target, `public.${quoted(target.name)}`, (alias) =>
      theirs.map((column, i) => `${alias}.${quoted(column)} = ${parent}.${quoted(mine[i] ?? '')}`),
    );
    const alias = this.alias();
    const single = outward || key.unique;
    const json = single
      ? `select row_to_json(r) as j from (${rows}) r limit 1`
      : `select json_agg(r) as j from (${rows}) r`;
    return {
      join: ` left join lateral (${json}) ${alias} on true`,
      output: `${single ? `${alias}.j` : `coalesce(${alias}.j, '[]')`} as ${quoted(embed.as)}`,
      required: embed.inner ? `${alias}.j is not null` : null,
    };
  }

  private alias(): string {
    this.aliases += 1;
    return `t${this.aliases}`;
  }

  /** A select of the asked columns and embedded records over `source`, whose rows are those of the table. */
  rows(query: Query, table: Table, source: string, link: (alias: string) => string[] = () => []): string {
    const [base, row] = [this.alias(), this.alias()];
    const needed = new Set(query.order.map((order) => order.column));
    const outputs: string[] = [];
    const joins: string[] = [];
    const required: string[] = [];
    for (const entry of query.selected) {
      if (entry.kind === 'embed') {
        const { join, output, required: condition } = this.embed(entry, table, row, needed);
        joins.push(join);
        outputs.push(output);
        if (condition) required.push(condition);
      } else if (entry.name === '*') {
        for (const name of table.columns.keys()) needed.add(name);
        outputs.push(...[...table.columns.keys()].map((name) => `${row}.${quoted(name)}`));
      } else {
        needed.add(entry.name);
        outputs.push(`${this.column(table, row, entry.name)} as ${quoted(entry.as)}`);
      }
    }
    const where = [
      ...link(base),
      ...query.conditions.map((condition) => this.condition(condition, table, base)),
    ];
    const limit =
      (query.limit === null ? '' : ` limit ${query.limit}`) + (query.offset ? ` offset ${query.offset}` : '');
    const columns = [...needed].map((name) => this.column(table, base, name)).join(', ');
    const filtered = `select ${columns} from ${source} ${base}${where.length ? ` where ${where.join(' and ')}` : ''}`;
    // Rows are cut to the limit before anything is joined to them, unless what is joined decides which rows count.
    const early = required.length === 0 ? this.order(query.order, table, base) + limit : '';
    const late = required.length === 0 ? '' : ` where ${required.join(' and ')}`;
    return (
      `select ${outputs.join(', ')} from (${filtered}${early}) ${row}${joins.join('')}${late}` +
      this.order(query.order, table, row) +
      (required.length === 0 ? '' : limit)
    );
  }
}
