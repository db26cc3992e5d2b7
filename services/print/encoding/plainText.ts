import type { PrintMarkup } from '../types';
import { unescapeMarkup } from './escape';
import { readLine } from './lineParts';

const TAGS = /<\/?b>|<font[^>]*>|<\/font>/gi;

function renderLine(line: string, width: number): string {
  const { alignment, left, right } = readLine(line);
  const leftText = left.replace(TAGS, '');
  if (right !== undefined) {
    const [start, end] = [leftText.trim(), right.replace(TAGS, '').trim()];
    return start + ' '.repeat(Math.max(1, width - start.length - end.length)) + end;
  }
  const text = leftText.trim();
  if (alignment === 'left' || !text) return leftText;
  const free = Math.max(0, width - text.length);
  return ' '.repeat(alignment === 'center' ? Math.floor(free / 2) : free) + text;
}

/** What the paper holds, for the screen and the job log. Accents stay, and nothing is wrapped. */
export function stripMarkupToPlainText(markup: PrintMarkup | null | undefined, width = 42): string {
  const lines = (markup ?? '').split('\n').map((line) => renderLine(line, width));
  return unescapeMarkup(lines.join('\n')).trim();
}
