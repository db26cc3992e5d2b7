import { readdirSync, renameSync, rmSync } from 'node:fs';
import { basename, dirname } from 'node:path';

/** Renames an outdated database and says how; the only one takes the place of those before it. */
export function setAside(folder: string, isOnlyOne: boolean): string {
  const [place, start] = [dirname(folder), `${basename(folder)}-until-`];
  const former = readdirSync(place).filter((name) => isOnlyOne && name.startsWith(start));
  const kept = `${place}/${start}${new Date().toISOString().replaceAll(/[:.]/g, '-')}`;
  renameSync(folder, kept);
  for (const name of former) rmSync(`${place}/${name}`, { recursive: true, force: true });
  return kept;
}
