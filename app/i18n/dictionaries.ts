import enDictionary from '../../locales/en';
import type { LocaleDictionary } from '../../locales/types';
import { type LanguageCode, normalizeLanguageCode } from './languages';

const loaded: Partial<Record<LanguageCode, LocaleDictionary>> = { en: enDictionary };
const loading = new Map<LanguageCode, Promise<LocaleDictionary>>();

const loaders: Partial<Record<LanguageCode, () => Promise<{ default: LocaleDictionary }>>> = {
  es: () => import('../../locales/es'),
  fr: () => import('../../locales/fr'),
};

export const getLocaleDictionaries = (): Readonly<typeof loaded> => loaded;

/** Loads a language once. Never rejects: a failed load is answered with English, and the next call tries again. */
export function ensureLocaleLoaded(language: unknown): Promise<LocaleDictionary> {
  const code = normalizeLanguageCode(language);
  const load = loaders[code];
  const known = loaded[code];
  if (known || !load) return Promise.resolve(known ?? enDictionary);

  const pending = loading.get(code) ?? loadDictionary(code, load);
  loading.set(code, pending);
  return pending;
}

async function loadDictionary(
  code: LanguageCode,
  load: () => Promise<{ default: LocaleDictionary }>,
): Promise<LocaleDictionary> {
  try {
    const dictionary = (await load()).default;
    loaded[code] = dictionary;
    return dictionary;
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
