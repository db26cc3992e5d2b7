import { ApiError } from '../errors';
import { parseGroup, parseTest, type Condition } from './conditions';

export interface Embed {
  kind: 'embed';
  target: string;
  as: string;
  /** Column or constraint that tells apart several relations to the same table. */
  hint: string | null;
  /** Leaves out rows that have nothing to embed. */
  inner: boolean;
  query: Query;
}

type Selected = { kind: 'column'; name: string; as: string } | Embed;

export interface Order {
  column: string;
  direction: 'asc' | 'desc';
  nulls: 'first' | 'last' | null;
}

export interface Query {
  selected: Selected[];
  conditions: Condition[];
  order: Order[];
  limit: number | null;
  offset: number;
}

const ITEM = /(?:([^,():!]+):)?([^,():!]+)((?:![^,():!]+)*)/y;

function parseSelected(text: string): Selected[] {
  let at = 0;
  const list = (): Selected[] => {
    const found: Selected[] = [];
    do {
      ITEM.lastIndex = at;
      const match = ITEM.exec(text);
      if (!match) break;
      at = ITEM.lastIndex;
      const [, alias, name = '', marks = ''] = match;
      if (text[at] !== '(') {
        found.push({ kind: 'column', name, as: alias ?? name });
        continue;
      }
      at += 1;
      const hints = marks.split('!').filter((mark) => mark !== '' && mark !== 'left');
      found.push({
        kind: 'embed',
        target: name,
        as: alias ?? name,
        hint: hints.find((mark) => mark !== 'inner') ?? null,
        inner: hints.includes('inner'),
        query: { selected: list(), conditions: [], order: [], limit: null, offset: 0 },
      });
      if (text[at] !== ')') break;
      at += 1;
    } while (text[at] === ',' && (at += 1));
    return found;
  };
  const selected = list();
  if (at !== text.length) throw new ApiError(400, 'PGRST100', `"failed to parse select parameter (${text})"`);
  return selected;
}

function parseOrder(text: string): Order[] {
  return text.split(',').map((entry) => {
    const [column = '', ...marks] = entry.split('.');
    return {
      column,
      direction: marks.includes('desc') ? 'desc' : 'asc',
      nulls: marks.includes('nullsfirst') ? 'first' : marks.includes('nullslast') ? 'last' : null,
    };
  });
}

function parseCount(text: string): number {
  if (!/^\d{1,9}$/.test(text)) throw new ApiError(400, 'PGRST100', `"failed to parse row limit (${text})"`);
  return Number(text);
}

/** The embedded query that `transaction.charges` names, starting from the outermost one. */
function queryAt(root: Query, path: string | undefined): Query {
  let query = root;
  for (const name of path?.split('.') ?? []) {
    const embed = query.selected.find((entry) => entry.kind === 'embed' && entry.as === name);
    if (embed?.kind !== 'embed') {
      throw new ApiError(
        400,
        'PGRST108',
        `'${name}' is not an embedded resource in this request`,
        null,
        `Verify that '${name}' is included in the 'select' query parameter.`,
      );
    }
    query = embed.query;
  }
  return query;
}

/** Parameters that say how a write is meant, not which rows. */
const ABOUT_WRITES = new Set(['select', 'columns', 'on_conflict', 'apikey']);

export function parseQuery(parameters: URLSearchParams): Query {
  const root: Query = {
    selected: parseSelected(parameters.get('select') || '*'),
    conditions: [],
    order: [],
    limit: null,
    offset: 0,
  };
  for (const [key, value] of parameters) {
    if (ABOUT_WRITES.has(key)) continue;
    const [, path, field = key] = /^(?:(.+)\.)??((?:not\.)?(?:and|or)|[^.]+)$/.exec(key) ?? [];
    const query = queryAt(root, path);
    const group = /^(not\.)?(and|or)$/.exec(field);
    if (group) {
      query.conditions.push(parseGroup(group[2] === 'or' ? 'or' : 'and', group[1] !== undefined, value));
    } else if (field === 'order') query.order = parseOrder(value);
    else if (field === 'limit') query.limit = parseCount(value);
    else if (field === 'offset') query.offset = parseCount(value);
    else query.conditions.push(parseTest(field, value));
  }
  return root;
}
