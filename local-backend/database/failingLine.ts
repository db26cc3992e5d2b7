import type { Transaction } from '@electric-sql/pglite';

// Texts, names, comments and the bodies of functions may hold a semicolon that ends nothing.
const PARTS = /'[^']*'|"[^"]*"|--.*|\/\*[\s\S]*?\*\/|\$(\w*)\$[\s\S]*?\$\1\$|;/g;
const BEFORE_CODE = /^(?:\s+|--.*|\/\*[\s\S]*?\*\/)*/;

/**
 * Where a script went wrong. The database says so for what it can't read, but not for what it can't do: then its
 * statements are run one by one until the same happens.
 */
export async function findFailingLine(tx: Transaction, sql: string, error: unknown): Promise<number> {
  const lineAt = (index: number) => sql.slice(0, index).split('\n').length;
  const position = error instanceof Error && 'position' in error && Number(error.position);
  if (position) return lineAt(position);

  let start = 0;
  for (const { 0: part, index } of sql.matchAll(PARTS)) {
    if (part !== ';') continue;
    const statement = sql.slice(start, index);
    const hasFailed = await tx.exec(statement).then(
      () => false,
      () => true,
    );
    if (hasFailed) return lineAt(start + (BEFORE_CODE.exec(statement)?.[0].length ?? 0));
    start = index + 1;
  }
  return lineAt(start);
}
