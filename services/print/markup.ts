import type { PrintMarkup } from './types';

export type { PrintMarkup } from './types';

// Texts given to these are markup already: pass inserted values through escapeMarkup first.

export const bold = (text: string): string => `<b>${text}</b>`;
/** Double width and height: only on lines without a right column, whose characters are counted. */
export const big = (text: string): string => `<font size='big'>${text}</font>`;
export const tall = (text: string): string => `<font size='tall'>${text}</font>`;

export const leftLine = (text: string): PrintMarkup => `[L]${text}\n`;
export const centerLine = (text: string): PrintMarkup => `[C]${text}\n`;
/** The right text ends at the paper's edge. */
export const columnLine = (left: string, right: string): PrintMarkup => `[L]${left}[R]${right}\n`;

export const thinRule = (lineWidth: number): PrintMarkup => centerLine('-'.repeat(lineWidth));
export const thickRule = (lineWidth: number): PrintMarkup => centerLine('='.repeat(lineWidth));

// Stand-ins from the private area for the two characters that begin a prefix, a column marker or a tag.
const BRACKET = '\uE05B';
const ANGLE = '\uE03C';

/**
 * Makes a value safe to insert into markup: it stays on its line, can't command the printer, and prints as it was
 * typed even where it looks like markup. Every name, note, address and number from outside passes through here.
 */
export function escapeMarkup(value: string | number | null | undefined): string {
  return String(value ?? '')
    .replace(/\r\n|[\t\n\v\f\r\u0085\u2028\u2029]/g, ' ')
    .replace(/\p{Cc}/gu, '')
    .replaceAll('[', BRACKET)
    .replaceAll('<', ANGLE);
}

/** The text as it was typed, once nothing will read it as markup any more. */
const unescapeMarkup = (text: string): string => text.replaceAll(BRACKET, '[').replaceAll(ANGLE, '<');

// In this order: what decomposes into a letter and an accent comes after what has a spelling of its own.
const REPLACEMENTS: readonly (readonly [RegExp, string])[] = [
  [/[\u00A0\u202F]/g, ' '],
  [/œ/g, 'oe'],
  [/Œ/g, 'OE'],
  [/æ/g, 'ae'],
  [/Æ/g, 'AE'],
  [/ß/g, 'ss'],
  [/[¿¡]/g, ''],
  [/€/g, 'EUR'],
  [/£/g, 'GBP'],
  [/[\u2014\u2013\u2212·]/g, '-'],
  [/•/g, '*'],
  [/[‘’‚]/g, "'"],
  [/[“”„«»]/g, '"'],
  [/…/g, '...'],
];

/** Spells a text in 7-bit ASCII, the only characters that every receipt printer prints alike. */
export function foldEscPosAscii(text: string | number | null | undefined = ''): string {
  const spelled = REPLACEMENTS.reduce(
    (result, [pattern, replacement]) => result.replace(pattern, replacement),
    String(text ?? ''),
  );
  return spelled.normalize('NFD').replace(/[\u0080-\uFFFF]/g, '');
}

type Alignment = 'left' | 'center' | 'right';

interface LineParts {
  alignment: Alignment;
  left: string;
  /** Missing on a line without columns. */
  right?: string;
}

const PREFIXES: Record<string, Alignment> = { '[L]': 'left', '[C]': 'center', '[R]': 'right' };
const COLUMN_MARKER = '[R]';

function readLine(line: string): LineParts {
  const prefixed = PREFIXES[line.slice(0, 3)];
  const text = prefixed ? line.slice(3) : line;
  const [left = '', right] = text.split(COLUMN_MARKER);
  return { alignment: prefixed ?? 'left', left, right };
}

// Byte strings: each character stands for one byte.
export const INITIALIZE = '\x1B@';
/** A pulse of 50 ms on pin 2 of the drawer's connector. */
export const DRAWER_KICK = '\x1Bp\x00\x19\xFA';
const FEED_AND_CUT = '\n\n\n\x1DVB\x00';
const LINE_END = '\x1D!\x00\x1BE\x00\n';

const JUSTIFICATIONS: Record<Alignment, string> = {
  left: '\x1Ba\x00',
  center: '\x1Ba\x01',
  right: '\x1Ba\x02',
};

const TAG_COMMANDS = new Map([
  ['<b>', '\x1BE\x01'],
  ['</b>', '\x1BE\x00'],
  ["<font size='big'>", '\x1D!\x11'],
  ["<font size='tall'>", '\x1D!\x01'],
  ["<font size='wide'>", '\x1D!\x10'],
  ['</font>', '\x1D!\x00'],
]);
const PRINTER_TAG = /(<\/?b>|<font size='(?:big|tall|wide)'>|<\/font>)/;
const ANY_TAG = /<[^>]*>/g;

const MIN_LEFT_COLUMN = 8;
const CONTINUATION_INDENT = '  ';

/** Text is folded after the markup was read, so that no folded character can turn into markup. */
const toPrintable = (text: string) => foldEscPosAscii(unescapeMarkup(text).replace(/\p{Cc}/gu, ''));

const withCommands = (text: string) =>
  text
    .split(PRINTER_TAG)
    .map((part) => TAG_COMMANDS.get(part) ?? toPrintable(part))
    .join('');

const measuredText = (text: string) => toPrintable(text.replace(ANY_TAG, ''));

/** Breaks at white space. A single word that is longer than the line loses its end. */
function wrapWords(text: string, width: number): string[] {
  const lines: string[] = [];
  for (const word of text.split(/\s+/).filter(Boolean)) {
    const line = lines.at(-1);
    if (line !== undefined && line.length + 1 + word.length <= width)
      lines[lines.length - 1] = `${line} ${word}`;
    else lines.push(word.slice(0, width));
  }
  return lines;
}

function encodeColumns(left: string, right: string, width: number): string[] {
  const leftText = measuredText(left);
  const rightLength = measuredText(right).length;
  const widest = Math.max(MIN_LEFT_COLUMN, width - rightLength - 1);
  const isWrapped = leftText.length > widest && left.search(ANY_TAG) < 0;

  const [first = '', ...rest] = isWrapped ? wrapWords(leftText, widest) : [withCommands(left)];
  const firstLength = isWrapped ? first.length : leftText.length;
  const gap = ' '.repeat(Math.max(1, width - firstLength - rightLength));
  return [first + gap + withCommands(right), ...rest.map((line) => CONTINUATION_INDENT + line)];
}

function encodeLine(line: string, width: number): string {
  if (!line.trim()) return '\n';
  const { alignment, left, right } = readLine(line);
  const bodies = right === undefined ? [withCommands(left)] : encodeColumns(left, right, width);
  return bodies
    .map((body, index) => JUSTIFICATIONS[index === 0 ? alignment : 'left'] + body + LINE_END)
    .join('');
}

/** The whole document for the printer, from its initialisation to the cut. */
export function parseMarkupToESCPOS(markup: PrintMarkup | null | undefined, width: number): string {
  const lines = (markup ?? '').split('\n').map((line) => encodeLine(line, width));
  return INITIALIZE + lines.join('') + FEED_AND_CUT;
}

/** How many characters fit on a line of the paper. */
export const lineWidthOf = (paperWidth: string): number => (paperWidth === '58mm' ? 32 : 42);

export const toBytes = (byteString: string): Uint8Array =>
  Uint8Array.from(byteString, (character) => character.charCodeAt(0));

export function bytesToHexDump(byteString: string, limit = 192): string {
  const pairs = Array.from(toBytes(byteString.slice(0, limit)), (byte) =>
    byte.toString(16).toUpperCase().padStart(2, '0'),
  );
  const hidden = byteString.length - limit;
  return pairs.join(' ') + (hidden > 0 ? ` ... (+${hidden} bytes)` : '');
}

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
