import { translate } from '../../app/i18n/translate';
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
  // "Bánh mì đặc biệt", "Søren", "Łukasz", "Aydın": these letters don't decompose.
  [/đ/g, 'd'],
  [/Đ/g, 'D'],
  [/ø/g, 'o'],
  [/Ø/g, 'O'],
  [/ł/g, 'l'],
  [/Ł/g, 'L'],
  [/ı/g, 'i'],
  [/[¿¡]/g, ''],
  // Between digits, nothing of these may get lost: "1½ lb", "30×40 cm".
  [/(\d)(?=[¼-¾⅐-⅞])/g, '$1 '],
  [/×/g, 'x'],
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
  return spelled
    .replace(/[¼-¾⅐-⅞]/g, (fraction) => fraction.normalize('NFKD'))
    .replaceAll('\u2044', '/')
    .normalize('NFD')
    .replace(/[\u0080-\uFFFF]/g, '');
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

const WIDE_TAG = /<font size='(?:big|wide)'>/;
/** A space that doesn't break holds a word together. */
const WORDS = /(?:<[^>]*>|[\S\u00A0])+/g;
const TAGS_AND_WORDS = /<[^>]*>|[^\s<]+/g;

const MIN_LEFT_COLUMN = 8;
const CONTINUATION_INDENT = '  ';

/** Text is folded after the markup was read, so that no folded character can turn into markup. */
const toPrintable = (text: string) => foldEscPosAscii(unescapeMarkup(text).replace(/\p{Cc}/gu, ''));

const withCommands = (text: string) =>
  text
    .split(PRINTER_TAG)
    .map((part) => TAG_COMMANDS.get(part) ?? toPrintable(part))
    .join('');

const printedLength = (text: string) => toPrintable(text.replace(ANY_TAG, '')).length;

const printerTagsIn = (text: string) =>
  text
    .split(PRINTER_TAG)
    .filter((part) => TAG_COMMANDS.has(part))
    .join('');

/** Breaks at white space. Bold and size end with each printed line, so the next one starts with them again. */
function wrapWords(text: string, width: number): string[] {
  const lines: string[] = [];
  for (const word of text.match(WORDS) ?? []) {
    const line = lines.at(-1) ?? '';
    if (line && printedLength(line) + 1 + printedLength(word) <= width)
      lines[lines.length - 1] = `${line} ${word}`;
    else lines.push(printerTagsIn(line) + word);
  }
  return lines;
}

/** Left to the printer, a line too long would break inside a word or an amount. */
function wrapText(text: string, alignment: Alignment, width: number): string[] {
  const fitting = WIDE_TAG.test(text) ? Math.floor(width / 2) : width;
  if (printedLength(text) <= fitting) return [text];
  if (alignment !== 'left') return wrapWords(text, fitting);
  const indent = text.slice(0, text.search(/\S/));
  const continued = indent + CONTINUATION_INDENT;
  return wrapWords(text, fitting - continued.length).map(
    (line, index) => (index ? continued : indent) + line,
  );
}

/**
 * The right column stays whole, below the left one if need be. Beside others, a word that is longer than the left column
 * loses its end.
 */
function wrapColumns(left: string, right: string, width: number): string[] {
  const [leftLength, rightLength] = [printedLength(left), printedLength(right)];
  const widest = width - rightLength - 1;
  const rightLines = wrapWords(right, width);
  if (leftLength <= widest || rightLines.some((line) => printedLength(line) > width))
    return [left + ' '.repeat(Math.max(1, width - leftLength - rightLength)) + right];
  const isOneWord = leftLength <= width && !/\s/.test(left.replace(ANY_TAG, '').trim());
  if (widest < MIN_LEFT_COLUMN || isOneWord) {
    const atEdge = (line: string) => ' '.repeat(width - printedLength(line)) + line;
    return [...wrapWords(left, width), ...rightLines.map(atEdge)];
  }
  const cut = left.replace(TAGS_AND_WORDS, (part) => (part.startsWith('<') ? part : part.slice(0, widest)));
  const indent = left.slice(0, left.search(/\S/));
  const [first = '', ...rest] = wrapWords(cut, widest - indent.length);
  const gap = ' '.repeat(width - indent.length - printedLength(first) - rightLength);
  return [indent + first + gap + right, ...rest.map((line) => indent + CONTINUATION_INDENT + line)];
}

function encodeLine(line: string, width: number): string {
  if (!line.trim()) return '\n';
  const { alignment, left, right } = readLine(line);
  const isText = right === undefined;
  const lines = isText ? wrapText(left, alignment, width) : wrapColumns(left, right, width);
  return lines
    .map(
      (each, index) =>
        JUSTIFICATIONS[isText || index === 0 ? alignment : 'left'] + withCommands(each) + LINE_END,
    )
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
  return (
    pairs.join(' ') + (hidden > 0 ? ` ... (${translate('printJob.hiddenBytes', { count: hidden })})` : '')
  );
}

const TAGS = /<\/?b>|<font[^>]*>|<\/font>/gi;

function renderLine(line: string, width: number): string {
  const { alignment, left, right } = readLine(line);
  const leftText = left.replace(TAGS, '');
  if (right !== undefined) {
    const [start, end] = [leftText.trimEnd(), right.replace(TAGS, '').trim()];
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
  return unescapeMarkup(lines.join('\n'))
    .replace(/^\s*\n/, '')
    .trimEnd();
}
