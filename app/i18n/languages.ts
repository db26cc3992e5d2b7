import { comparable } from '../shared/fields';

export type LanguageCode = 'en' | 'es' | 'fr';

export const SUPPORTED_LANGUAGES: readonly LanguageCode[] = ['en', 'es', 'fr'];

export interface LanguageMeta {
  code: LanguageCode;
  label: string;
  nativeLabel: string;
  short: string;
  /** The tag with which dates are written in this language. */
  locale: string;
}

export const LANGUAGE_META: Readonly<Record<LanguageCode, LanguageMeta>> = {
  en: { code: 'en', label: 'English', nativeLabel: 'English', short: 'EN', locale: 'en-US' },
  es: { code: 'es', label: 'Spanish', nativeLabel: 'Español', short: 'ES', locale: 'es-ES' },
  fr: { code: 'fr', label: 'French', nativeLabel: 'Français', short: 'FR', locale: 'fr-FR' },
};

const LANGUAGE_NAMES = new Map<string, LanguageCode>([
  ['english', 'en'],
  ['spanish', 'es'],
  ['espanol', 'es'],
  ['español', 'es'],
  ['french', 'fr'],
  ['francais', 'fr'],
  ['français', 'fr'],
]);

/** The language that a code, a code with a region or a language's name stands for. */
export function resolveSupportedLanguage(value: unknown): LanguageCode | null {
  const name = comparable(value);
  const code = name.split(/[-_]/)[0];
  return LANGUAGE_NAMES.get(name) ?? SUPPORTED_LANGUAGES.find((language) => language === code) ?? null;
}

export const normalizeLanguageCode = (value: unknown): LanguageCode =>
  resolveSupportedLanguage(value) ?? 'en';
