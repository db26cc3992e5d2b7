import { describe, expect, it, test } from 'vitest';
import {
  bold,
  bytesToHexDump,
  centerLine,
  columnLine,
  escapeMarkup,
  foldEscPosAscii,
  leftLine,
  parseMarkupToESCPOS,
  stripMarkupToPlainText,
} from './markup';

const LEFT = '\x1Ba\x00';
const END = '\x1D!\x00\x1BE\x00\n';
const TAIL = '\n\n\n\x1DVB\x00';

/** What stands between the initialisation and the cut. */
const printed = (markup: string, width = 42) => {
  const bytes = parseMarkupToESCPOS(markup, width);
  expect(bytes.startsWith('\x1B@') && bytes.endsWith(TAIL)).toBe(true);
  return bytes.slice(2, -TAIL.length);
};

describe('bytes for the printer', () => {
  test('a whole document', () => {
    expect(bytesToHexDump(parseMarkupToESCPOS(centerLine(bold('Hi')), 42))).toBe(
      '1B 40 1B 61 01 1B 45 01 48 69 1B 45 00 1D 21 00 1B 45 00 0A 0A 0A 0A 0A 1D 56 42 00',
    );
  });

  it.each([
    [
      'all sizes',
      "<font size='big'>A</font><font size='tall'>B</font><font size='wide'>C</font>",
      42,
      [`${LEFT}\x1D!\x11A\x1D!\x00\x1D!\x01B\x1D!\x00\x1D!\x10C\x1D!\x00`],
    ],
    ['columns to the right edge', '[L]Subtotal:[R]$10.00', 42, [`${LEFT}Subtotal:${' '.repeat(27)}$10.00`]],
    [
      'bold columns by their visible length',
      '[L]<b>TOTAL:</b>[R]<b>$1.00</b>',
      32,
      [`${LEFT}\x1BE\x01TOTAL:\x1BE\x00${' '.repeat(21)}\x1BE\x01$1.00\x1BE\x00`],
    ],
    [
      'a long name over two lines',
      '[L]Extra large pepperoni pizza with garlic crust[R]$18.00',
      42,
      [`${LEFT}Extra large pepperoni pizza with    $18.00`, `${LEFT}  garlic crust`],
    ],
    [
      'a word longer than its column',
      `[C]${'x'.repeat(50)} tail[R]$5.00`,
      32,
      [`\x1Ba\x01${'x'.repeat(26)} $5.00`, `${LEFT}  tail`],
    ],
    [
      'a bold name over two lines, the price whole',
      '[L]<b>2x Roasted Vegetable Lasagna</b>[R]$17.40',
      32,
      [`${LEFT}\x1BE\x012x Roasted Vegetable      $17.40`, `${LEFT}  \x1BE\x01Lasagna\x1BE\x00`],
    ],
    [
      'a big heading, broken between its words',
      "[C]<b><font size='big'>Harbor Street Bistro</font></b>",
      32,
      ['\x1Ba\x01\x1BE\x01\x1D!\x11Harbor Street', '\x1Ba\x01\x1BE\x01\x1D!\x11Bistro\x1D!\x00\x1BE\x00'],
    ],
    [
      'a long note, indented',
      '[L]  * Note: no onions, and cut it in six',
      32,
      [`${LEFT}  * Note: no onions, and cut`, `${LEFT}    it in six`],
    ],
    [
      'a value too long to stand beside its label',
      '[L]Driver:[R]Maximilian Featherstonehaugh (INTERNAL)',
      32,
      [`${LEFT}Driver:`, `${LEFT}    Maximilian Featherstonehaugh`, `${LEFT}${' '.repeat(22)}(INTERNAL)`],
    ],
    [
      'a label whole that its value leaves too little room',
      '[L]Repartidor:[R]Diego Santos (INTERNO)',
      32,
      [`${LEFT}Repartidor:`, `${LEFT}          Diego Santos (INTERNO)`],
    ],
    [
      'a long label, indented and with its colon',
      "[L]  CARTE DANS L'APP (123)\u00A0:[R]$12345.60",
      32,
      [`${LEFT}  CARTE DANS L'APP     $12345.60`, `${LEFT}    (123) :`],
    ],
    ['only the first two columns', 'a[R]b[R]c', 10, [`${LEFT}a        b`]],
    ['a right column wider than the paper', `[L]a[R]${'9'.repeat(40)}`, 32, [`${LEFT}a ${'9'.repeat(40)}`]],
    ['a prefix that does not come first', '  [C]Hi', 42, [`${LEFT}  [C]Hi`]],
    ['a line of characters without a spelling', '¿', 42, [LEFT]],
  ])('prints %s', (_name, markup, width, lines) => {
    expect(printed(markup, width)).toBe(lines.map((line) => line + END).join(''));
  });

  test('a blank line is a bare feed', () => {
    expect(printed('   ')).toBe('\n');
  });

  test.each([
    ['1½ lb', '1 1/2 lb'],
    ['½ Huhn, 1 ¼ l, ⅞', '1/2 Huhn, 1 1/4 l, 7/8'],
    ['1⁄2 Pizza 30×40', '1/2 Pizza 30x40'],
  ])('keeps the amount in %s', (text, onPaper) => {
    expect(foldEscPosAscii(text)).toBe(onPaper);
  });

  test('keeps every letter of a name', () => {
    expect(foldEscPosAscii('Bánh mì đặc biệt, Đức, Søren, Ørsted, Łukasz, Michał, Aydın')).toBe(
      'Banh mi dac biet, Duc, Soren, Orsted, Lukasz, Michal, Aydin',
    );
  });

  test('spells other scripts in ASCII', () => {
    expect(foldEscPosAscii('Crème brûlée\u00A0– 5 € «spécial» œuf… 🍕 Straße, ¡Olé!')).toBe(
      'Creme brulee - 5 EUR "special" oeuf...  Strasse, Ole!',
    );
  });
});

describe('inserted values', () => {
  it.each([
    ['a drawer pulse', 'Bob\x1Bp\x00\x19\xFA', 'Bobpu'],
    ['line breaks', 'Ring\r\ntwice\nplease\u2028now', 'Ring twice please now'],
    ['a column marker', 'Suite [R] 4', 'Suite [R] 4'],
    ['tags', '<b>Ann</b> & Co', '<b>Ann</b> & Co'],
    ['a marker that appears when spelled in ASCII', '[¿R]≮b≯', '[R]<b>'],
    ['a word that every object knows', 'constructor', 'constructor'],
  ])('keep their place with %s', (_name, value, onPaper) => {
    const escaped = escapeMarkup(escapeMarkup(value));
    expect(printed(leftLine(escaped))).toBe(`${LEFT}${onPaper}${END}\n`);
    const gap = ' '.repeat(42 - 1 - onPaper.length);
    expect(printed(columnLine('N', escaped))).toBe(`${LEFT}N${gap}${onPaper}${END}\n`);
  });

  test('command bytes that nobody escaped never reach the printer', () => {
    expect(printed('[L]\x1Bp\x00Bob')).toBe(`${LEFT}pBob${END}`);
  });

  test('appear on the screen as typed', () => {
    const value = escapeMarkup('Zoë <Bar> [R] & Søn');
    expect(stripMarkupToPlainText(columnLine('Name:', value), 30)).toBe(`Name:      Zoë <Bar> [R] & Søn`);
  });
});

test('the preview keeps alignment and columns', () => {
  const markup = `${centerLine(bold('Cafe'))}${centerLine('12345')}[R]World\n[L]\n${columnLine("<FONT size='x'>a</FONT>", 'b')}[L]  + extra\n`;
  expect(stripMarkupToPlainText(markup, 20)).toBe(
    ['        Cafe', '       12345', `${' '.repeat(15)}World`, '', `a${' '.repeat(18)}b`, '  + extra'].join(
      '\n',
    ),
  );
});

test('the hex dump tells how much it leaves out', () => {
  const dump = bytesToHexDump('\xFA'.repeat(200));
  expect(dump.endsWith('FA FA ... (+8 bytes)')).toBe(true);
  expect(dump.match(/FA/g)).toHaveLength(192);
});
