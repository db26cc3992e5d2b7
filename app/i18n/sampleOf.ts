import type { Translate } from './translate';

/** The first of a list, and how many more there are. */
export function sampleOf(names: readonly string[], limit: number, t: Translate): string {
  const left = names.length - limit;
  const sample = names.slice(0, limit).join(', ');
  return left > 0 ? `${sample} ${t('reports.closeShiftModal.plusMore', { count: left })}` : sample;
}
