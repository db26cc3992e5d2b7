import type { PGlite } from '@electric-sql/pglite';

const READER = { serialNumber: 'SIMULATED-WPE', discoveryMethod: 'internet', simulated: true };

/**
 * Gives a browser that comes for the first time the card reader which the demonstration's tablets know, so that cards
 * can be taken at once. A reader that is let go later stays gone.
 */
export async function firstVisitScript(db: PGlite): Promise<string> {
  const { rows } = await db.query<{ key: string }>(
    `select 'terminal_saved_reader_pref:' || business_id || ':' || id as key from public.locations`,
  );
  const entries = rows.map(({ key }) => [key, JSON.stringify(READER)]);
  return `if (!localStorage.getItem('visited')) {
  localStorage.setItem('visited', 'true');
  for (const [key, reader] of ${JSON.stringify(entries)}) localStorage.setItem(key, reader);
}`;
}
