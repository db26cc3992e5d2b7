import { translate, type TranslateParams } from '../../app/i18n/translate';
import { toCents } from '../../app/shared/formatters';
import type { NumberLike } from '../../app/shared/numbers';
import type { LocaleDictionary } from '../../locales/types';
import { big, bold, centerLine, columnLine, escapeMarkup, leftLine, tall } from './markup';
import type { PrintMarkup } from './types';

// Every line of a slip is made here, from texts as people typed them: nothing in them acts as markup.

type Style = (markup: string) => string;

const plain: Style = (markup) => markup;
export const boldBig: Style = (markup) => bold(big(markup));
export const boldTall: Style = (markup) => bold(tall(markup));

type SlipText = keyof LocaleDictionary['reports']['printService'];

export const slipText = (name: SlipText, params?: TranslateParams): string =>
  translate(`reports.printService.${name}`, params);

export const leftText = (text: string, style = plain): PrintMarkup => leftLine(style(escapeMarkup(text)));

export const centerText = (text: string, style = plain): PrintMarkup => centerLine(style(escapeMarkup(text)));

/** A label and, at the paper's right edge, its value. */
export const entry = (label: string, value: string | number, valueStyle = plain): PrintMarkup =>
  columnLine(escapeMarkup(label), valueStyle(escapeMarkup(value)));

/** An entry that stands out as a whole. */
export const strongEntry = (label: string, value: string | number, style: Style = bold): PrintMarkup =>
  columnLine(style(escapeMarkup(label)), style(escapeMarkup(value)));

/** Slips put a minus sign after the dollar sign. */
export const moneyOfCents = (cents: number): string => `$${(Math.round(cents) / 100).toFixed(2)}`;

export const moneyOfDollars = (dollars: NumberLike): string => moneyOfCents(toCents(dollars));
