import enDictionary from '../../locales/en';
import enExtraTexts from '../../locales/en/extra';
import type { ExtraTexts, LocaleDictionary } from '../../locales/types';
import { type LanguageCode, normalizeLanguageCode } from './languages';

const loaded: Partial<Record<LanguageCode, LocaleDictionary>> = { en: enDictionary };
const loadedExtraTexts: Partial<Record<LanguageCode, ExtraTexts>> = { en: enExtraTexts };
const loading = new Map<LanguageCode, Promise<LocaleDictionary>>();

type Load = () => Promise<[{ default: LocaleDictionary }, { default: ExtraTexts }]>;

const loaders: Record<Exclude<LanguageCode, 'en'>, Load> = {
  es: () => Promise.all([import('../../locales/es'), import('../../locales/es/extra')]),
  fr: () => Promise.all([import('../../locales/fr'), import('../../locales/fr/extra')]),
};

export const getLocaleDictionaries = (): Readonly<typeof loaded> => loaded;
export const getExtraTexts = (): Readonly<typeof loadedExtraTexts> => loadedExtraTexts;

/** Loads a language once. Never rejects: a failed load is answered with English, and the next call tries again. */
export function ensureLocaleLoaded(language: unknown): Promise<LocaleDictionary> {
  const code = normalizeLanguageCode(language);
  if (code === 'en') return Promise.resolve(enDictionary);
  const known = loaded[code];
  if (known) return Promise.resolve(known);

  const pending = loading.get(code) ?? loadDictionary(code, loaders[code]);
  loading.set(code, pending);
  return pending;
}

async function loadDictionary(code: LanguageCode, load: Load): Promise<LocaleDictionary> {
  try {
    const [dictionary, extraTexts] = await load();
    loadedExtraTexts[code] = extraTexts.default;
    loaded[code] = dictionary.default;
    return dictionary.default;
  } catch (error) {
    console.warn(
      `[I18n] Failed to dynamically load locale "${code}":`,
      error instanceof Error ? error.message : error,
    );
    return enDictionary;
  } finally {
    loading.delete(code);
  }
}
