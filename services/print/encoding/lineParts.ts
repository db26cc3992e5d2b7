export type Alignment = 'left' | 'center' | 'right';

export interface LineParts {
  alignment: Alignment;
  left: string;
  /** Missing on a line without columns. */
  right?: string;
}

const PREFIXES: Record<string, Alignment> = { '[L]': 'left', '[C]': 'center', '[R]': 'right' };
const COLUMN_MARKER = '[R]';

export function readLine(line: string): LineParts {
  const prefixed = PREFIXES[line.slice(0, 3)];
  const text = prefixed ? line.slice(3) : line;
  const [left = '', right] = text.split(COLUMN_MARKER);
  return { alignment: prefixed ?? 'left', left, right };
}
