import type { PrintMarkup } from '../types';
import { foldEscPosAscii } from './ascii';
import { unescapeMarkup } from './escape';
import { readLine, type Alignment } from './lineParts';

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
