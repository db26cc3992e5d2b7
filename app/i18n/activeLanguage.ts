import { ensureLocaleLoaded } from './dictionaries';
import { LANGUAGE_META, type LanguageCode, normalizeLanguageCode } from './languages';

// One for the whole process, so that services and screens speak the same language.
let currentLanguage: LanguageCode = 'en';

export const getCurrentLanguage = (): LanguageCode => currentLanguage;

/** The language of a lookup: the one asked for, else the active one. */
export const languageOr = (language: string | null | undefined): LanguageCode =>
  language ? normalizeLanguageCode(language) : currentLanguage;

export const getCurrentLocale = (language?: string | null): string =>
  LANGUAGE_META[languageOr(language)].locale;

export function activateLanguage(language: LanguageCode): void {
  currentLanguage = language;
}

/** Switches the language without the provider: nothing is stored, and no screen renders again. */
export function setActiveLanguageStatic(language: unknown): LanguageCode {
  activateLanguage(normalizeLanguageCode(language));
  void ensureLocaleLoaded(currentLanguage);
  return currentLanguage;
}
