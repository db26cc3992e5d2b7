import type enDictionary from './en';
import type extraTexts from './en/extra';

/** The texts of one language. English gives the keys; every other language holds the same ones. */
export type LocaleDictionary = typeof enDictionary;
export type ExtraTexts = typeof extraTexts;

type Paths<Texts> = {
  [Name in keyof Texts & string]: Texts[Name] extends string ? Name : `${Name}.${Paths<Texts[Name]>}`;
}[keyof Texts & string];

type LeafKey = Paths<LocaleDictionary> | Paths<ExtraTexts>;
type PluralStem<Key> = Key extends `${infer Stem}_one` ? Stem : never;

/** Every key that has a text, plural pairs by their stem too. */
export type TranslationKey = LeafKey | PluralStem<LeafKey>;
