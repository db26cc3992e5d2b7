import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { setPageLanguage } from '../../platform/pageLanguage';
import { storage } from '../../platform/storage';
import { useTenantScope } from '../providers/TenantScope';
import { keepAsking } from '../utils/keepAsking';
import { activateLanguage, getCurrentLanguage, setActiveLanguageStatic } from './activeLanguage';
import { ensureLocaleLoaded, getLocaleDictionaries } from './dictionaries';
import {
  formatDietTagStatic,
  formatFulfillmentTypeStatic,
  formatOrderStatusStatic,
  formatPaymentMethodStatic,
  formatRoleStatic,
  formatWeekdayStatic,
} from './formatters';
import {
  LANGUAGE_META,
  type LanguageCode,
  normalizeLanguageCode,
  resolveSupportedLanguage,
  SUPPORTED_LANGUAGES,
} from './languages';
import { type KnownKey, translate, type TranslateParams } from './translate';

export * from './activeLanguage';
export * from './dictionaries';
export * from './formatters';
export * from './languages';
export * from './translate';

export const STORAGE_KEY = '@zorvanik_pos_language_v1';

/** What screens speak with. `language` is undefined where there is no provider: then the active one holds. */
function speak(language?: LanguageCode) {
  const { code, locale } = LANGUAGE_META[language ?? 'en'];
  return {
    language: code,
    locale,
    t: <Key extends string>(key: KnownKey<Key>, params?: TranslateParams | null) =>
      translate<Key>(key, params, language),
    formatOrderStatus: (status: string | null | undefined, options?: { isPayLater?: boolean } | null) =>
      formatOrderStatusStatic(status, options, language),
    formatFulfillmentType: (type: string | null | undefined, table?: string | number | null) =>
      formatFulfillmentTypeStatic(type, table, language),
    formatPaymentMethod: (method: string | null | undefined) => formatPaymentMethodStatic(method, language),
    formatRole: (role: string | null | undefined) => formatRoleStatic(role, language),
    formatWeekday: (day: string | null | undefined) => formatWeekdayStatic(day, language),
    formatDietTag: (tag: string | null | undefined) => formatDietTagStatic(tag, language),
    supportedLanguages: SUPPORTED_LANGUAGES,
    languageMeta: LANGUAGE_META,
  };
}

export interface I18nContextValue extends ReturnType<typeof speak> {
  /** Makes a language the user's choice. Resolves to the language then in force. */
  setLanguage: (language: string) => Promise<LanguageCode>;
}

const I18nContext = createContext<I18nContextValue>({
  ...speak(),
  setLanguage: (language) => Promise.resolve(setActiveLanguageStatic(language)),
});

export const useI18n = (): I18nContextValue => useContext(I18nContext);

const reasonOf = (error: unknown) => (error instanceof Error ? error.message : error);

async function readStoredLanguage(): Promise<LanguageCode | null> {
  try {
    return resolveSupportedLanguage(await storage.getItem(STORAGE_KEY));
  } catch (error) {
    console.warn('[I18n] Failed to load language:', reasonOf(error));
    return null;
  }
}

async function storeLanguage(language: LanguageCode) {
  try {
    await storage.setItem(STORAGE_KEY, language);
  } catch (error) {
    console.warn('[I18n] Failed to save language:', reasonOf(error));
  }
}

/** Calls back once a language that could not be loaded has come after all. */
function useLateDictionary(language: LanguageCode, onLoad: (language: LanguageCode) => void): void {
  useEffect(() => {
    let isOver = false;
    const isThere = () => getLocaleDictionaries()[language] !== undefined;
    if (isThere()) return undefined;
    // What is missing now has only just been tried.
    let hasPaused = false;
    void keepAsking(async () => {
      if (hasPaused && !isOver) await ensureLocaleLoaded(language);
      hasPaused = true;
      if (isThere() && !isOver) onLoad(language);
      return isOver || isThere();
    });
    return () => {
      isOver = true;
    };
  }, [language, onLoad]);
}

/** Speaks the language chosen on this device; until there is a choice, that of the active location. */
export function I18nProvider({ children }: { children: ReactNode }) {
  const { activeRestaurant } = useTenantScope();
  const locationLanguage = activeRestaurant?.language;
  const [speech, setSpeech] = useState(() => speak(getCurrentLanguage()));
  const { language } = speech;
  const [isHydrated, setIsHydrated] = useState(false);
  // The user's latest choice. It outranks the location's language from the moment it is made.
  const choice = useRef<{ language: LanguageCode } | null>(null);

  const apply = useCallback((code: LanguageCode) => {
    activateLanguage(code);
    setSpeech(speak(code));
  }, []);

  useEffect(() => {
    let isMounted = true;
    const hydrateStoredLanguage = async () => {
      const stored = await readStoredLanguage();
      if (stored) await ensureLocaleLoaded(stored);
      if (!isMounted) return;
      if (stored && !choice.current) {
        choice.current = { language: stored };
        apply(stored);
      }
      setIsHydrated(true);
    };
    void hydrateStoredLanguage();
    return () => {
      isMounted = false;
    };
  }, [apply]);

  useEffect(() => {
    let isSuperseded = false;
    const followLocation = async () => {
      const wanted = resolveSupportedLanguage(locationLanguage);
      if (!isHydrated || choice.current || !wanted || wanted === language) return;
      await ensureLocaleLoaded(wanted);
      if (!isSuperseded && !choice.current) apply(wanted);
    };
    void followLocation();
    return () => {
      isSuperseded = true;
    };
  }, [apply, isHydrated, language, locationLanguage]);

  const setLanguage = useCallback(
    async (wanted: string) => {
      const mine = { language: normalizeLanguageCode(wanted) };
      choice.current = mine;
      await ensureLocaleLoaded(mine.language);
      // Of two quick choices the later one holds, whichever loads faster.
      if (choice.current !== mine) return choice.current.language;
      apply(mine.language);
      await storeLanguage(mine.language);
      return mine.language;
    },
    [apply],
  );

  useLateDictionary(language, apply);
  useEffect(() => setPageLanguage(language), [language]);

  const value = useMemo(() => ({ ...speech, setLanguage }), [speech, setLanguage]);
  return <I18nContext.Provider value={value}>{children}</I18nContext.Provider>;
}
