import { useI18n } from '../../../app/i18n/I18nContext';
import type { Translate, TranslateParams } from '../../../app/i18n/translate';

export type TourText = (key: string, values?: TranslateParams) => string;

/** A text of the training. Beside the dictionary's placeholders it fills those in single braces; one without a value stays. */
export function tr(t: Translate, key: string, values?: TranslateParams): string {
  const text = t(key, values);
  if (!values) return text;
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) => String(values[name] ?? placeholder));
}

export function useTourText(): TourText {
  const { t } = useI18n();
  return (key, values) => tr(t, key, values);
}
