import { Refusal } from './refusal.ts';

export type Fields = Record<string, unknown>;

export async function readFields(request: Request): Promise<Fields> {
  const body: unknown = await request.json().catch(() => null);
  if (typeof body === 'object' && body !== null && !Array.isArray(body)) return { ...body };
  throw new Refusal(400, 'The request could not be read.');
}

/** A text without surrounding blanks; empty for anything else. */
export const textIn = (fields: Fields, name: string): string => {
  const value = fields[name];
  return typeof value === 'string' ? value.trim() : '';
};

const isPositiveWhole = (value: number) => Number.isSafeInteger(value) && value > 0;

/** Ids come as numbers or as their texts; null when there is none. */
export function optionalId(fields: Fields, name: string): number | null {
  const value = fields[name];
  if (value === undefined || value === null || value === '') return null;
  const id = typeof value === 'string' || typeof value === 'number' ? Number(value) : 0;
  if (isPositiveWhole(id)) return id;
  throw new Refusal(400, `The request holds no valid ${name}.`);
}

export function requiredId(fields: Fields, name: string): number {
  const id = optionalId(fields, name);
  if (id === null) throw new Refusal(400, `The request holds no valid ${name}.`);
  return id;
}

export function amountIn(fields: Fields, name: string): number {
  const value = fields[name];
  if (typeof value === 'number' && isPositiveWhole(value)) return value;
  throw new Refusal(400, 'The payment amount must be a whole number of cents above 0.');
}
