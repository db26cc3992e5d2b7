import type { TranslationKey } from '../../locales/types';
import { isRecord } from '../shared/fields';
import { languageOr } from './activeLanguage';
import { getExtraTexts, getLocaleDictionaries } from './dictionaries';

export interface TranslateParams {
  /** A number chooses between the texts of a plural pair. */
  count?: number | string | null;
  /** Shown when no dictionary has the key. */
  defaultValue?: string | number | null;
  [placeholder: string]: string | number | boolean | null | undefined;
}

/** A key written out must exist; one put together at run time must at least be able to. */
export type KnownKey<Key extends string> = Key extends TranslationKey
  ? Key
  : Extract<TranslationKey, Key> extends never
    ? TranslationKey
    : Key;

/** Speaks the language of whoever hands it over. */
export type Translate = <Key extends string>(key: KnownKey<Key>, params?: TranslateParams | null) => string;

function lookupPath(dictionary: unknown, key: string): string | undefined {
  let node = dictionary;
  for (const step of key.split('.')) {
    if (!isRecord(node)) return undefined;
    node = node[step];
  }
  return typeof node === 'string' ? node : undefined;
}

function interpolate(text: string, params: TranslateParams): string {
  return text.replace(/\{\{\s*([\w.-]+)\s*\}\}/g, (_placeholder, name: string) => String(params[name] ?? ''));
}

/** No line ends between a word and the high mark that belongs to it. The dictionaries are written with plain spaces. */
const keepFrenchMarks = (text: string) =>
  text.replaceAll(/ (?=[:;?!»%])/g, '\u00A0').replaceAll('« ', '«\u00A0');

/** The text of a key in a language (the active one unless named), else in English, else the key itself. */
export function translate<Key extends string>(
  key: KnownKey<Key>,
  params: TranslateParams | null = {},
  language?: string | null,
): string {
  if (typeof key !== 'string' || !key) return '';
  const code = languageOr(language);
  const { [code]: chosen, en } = getLocaleDictionaries();
  const extra = getExtraTexts();
  const count = params?.count;
  const keys = typeof count === 'number' ? [`${key}_${count === 1 ? 'one' : 'other'}`, key] : [key];

  let text: string | undefined;
  for (const dictionary of [chosen, en, extra[code], extra.en]) {
    for (const candidate of keys) text ??= lookupPath(dictionary, candidate);
  }
  text ??= String(params?.defaultValue ?? key);
  if (code === 'fr') text = keepFrenchMarks(text);
  return params ? interpolate(text, params) : text;
}
