import { formatPattern } from '../../../app/i18n/formatPattern';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { getZonedDateParts } from '../../../app/shared/zonedDates';
import { getActiveStoreTimeZone } from '../../../app/utils/storeTimeZone';

const storeDate = (time: string | number) => getZonedDateParts(time, getActiveStoreTimeZone()).dateStr;

/** The time on the store's clock, after its date unless that is today's. */
export function deliveryTimeText(time: string, language: string, t: I18nContextValue['t']): string[] {
  const write = (pattern: string) => formatPattern(time, pattern, { language });
  const isToday = storeDate(time) === storeDate(Date.now());
  return [...(isToday ? [] : [write(t('pos.fulfillmentTime.dateFormat'))]), write('h:mm A')];
}
