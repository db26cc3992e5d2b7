import { ApiError } from '../errors';

export type Condition =
  | { kind: 'and' | 'or'; negated: boolean; conditions: Condition[] }
  | { kind: 'test'; negated: boolean; column: string; operator: string; value: string };

const unreadable = (text: string) => new ApiError(400, 'PGRST100', `"failed to parse filter (${text})"`);

// A double quote quotes only where a value begins; anywhere else it is part of somebody's name.
const QUOTED = String.raw`"((?:[^"\\]|\\.)*)"(?=[,)]|$)`;
const GROUP = /(?:(not)\.)?(and|or)\(/y;
const TEST = /([^.,()]+)\.(?:(not)\.)?([a-z]+)\./y;
const VALUE = new RegExp(String.raw`${QUOTED}|\((?:"(?:[^"\\]|\\.)*"|[^()"])*\)|\{[^{}]*\}|[^,)]*`, 'y');
const LIST_ITEM = new RegExp(String.raw`${QUOTED}|[^,]*`, 'y');

const unescaped = (text: string) => text.replaceAll(/\\(.)/g, '$1');

/** One filter of a query string: `status=not.in.(draft,abandoned)` has the text after the equals sign. */
export function parseTest(column: string, text: string): Condition {
  const match = /^(?:(not)\.)?([a-z]+)\.([\s\S]*)$/.exec(text);
  if (!match) throw unreadable(text);
  const [, not, operator = '', value = ''] = match;
  return { kind: 'test', negated: not !== undefined, column, operator, value };
}

/** The text of `or=(a.eq.1,and(b.gt.2,c.lt.3))`, parentheses included. */
export function parseGroup(kind: 'and' | 'or', negated: boolean, text: string): Condition {
  let at = 1;
  const take = (pattern: RegExp): RegExpExecArray | null => {
    pattern.lastIndex = at;
    const match = pattern.exec(text);
    if (match) at = pattern.lastIndex;
    return match;
  };
  const one = (): Condition => {
    const group = take(GROUP);
    if (group)
      return { kind: group[2] === 'or' ? 'or' : 'and', negated: group[1] !== undefined, conditions: list() };
    const test = take(TEST);
    if (!test) throw unreadable(text);
    const [, column = '', not, operator = ''] = test;
    const value = take(VALUE);
    return {
      kind: 'test',
      negated: not !== undefined,
      column,
      operator,
      value: value?.[1] === undefined ? (value?.[0] ?? '') : unescaped(value[1]),
    };
  };
  const list = (): Condition[] => {
    const conditions = [one()];
    while (text[at] === ',') {
      at += 1;
      conditions.push(one());
    }
    if (text[at] !== ')') throw unreadable(text);
    at += 1;
    return conditions;
  };
  if (!text.startsWith('(')) throw unreadable(text);
  const conditions = list();
  if (at !== text.length) throw unreadable(text);
  return { kind, negated, conditions };
}

/** The values of `(1,2,"a,b")`. */
export function parseList(text: string): string[] {
  const inside = /^\(([\s\S]*)\)$/.exec(text)?.[1];
  if (inside === undefined) throw unreadable(text);
  if (inside === '') return [];
  const items: string[] = [];
  for (let at = 0; at <= inside.length; at = LIST_ITEM.lastIndex + 1) {
    LIST_ITEM.lastIndex = at;
    const match = LIST_ITEM.exec(inside);
    if (!match) break;
    items.push(match[1] === undefined ? match[0] : unescaped(match[1]));
  }
  return items;
}
