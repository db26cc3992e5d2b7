import type { TranslationKey } from '../../locales/types';
import { METHOD_FACTS } from '../shared/paymentMethods';
import { translate } from './translate';

type Word = string | number | boolean | null | undefined;
type Language = string | null | undefined;

const ORDER_STATUSES = new Map<string, TranslationKey>([
  ['', 'common.unknown'],
  ['draft', 'common.statuses.draft'],
  ['abandoned', 'common.statuses.abandoned'],
  ['pending', 'common.statuses.pending'],
  ['unpaid', 'common.statuses.unpaid'],
  ['in-process', 'common.statuses.inProcess'],
  ['in_process', 'common.statuses.inProcess'],
  ['in process', 'common.statuses.inProcess'],
  ['preparing', 'common.statuses.preparing'],
  ['ready', 'common.statuses.ready'],
  ['done', 'common.statuses.done'],
  ['completed', 'common.statuses.completed'],
  ['cancelled', 'common.statuses.cancelled'],
  ['canceled', 'common.statuses.cancelled'],
  ['refunded', 'common.statuses.refunded'],
  ['open', 'common.statuses.open'],
]);

const FULFILLMENT_TYPES = new Map<string, TranslationKey>([
  ['dine-in', 'common.fulfillment.dineIn'],
  ['dinein', 'common.fulfillment.dineIn'],
  ['dine_in', 'common.fulfillment.dineIn'],
  ['dine in', 'common.fulfillment.dineIn'],
  ['delivery', 'common.fulfillment.delivery'],
  ['pickup', 'common.fulfillment.pickup'],
  ['pick-up', 'common.fulfillment.pickup'],
  ['pick_up', 'common.fulfillment.pickup'],
  ['pick up', 'common.fulfillment.pickup'],
]);

const PAYMENT_METHODS = new Map<string, TranslationKey>([
  ...Object.entries(METHOD_FACTS).map(([method, { label: key }]) => [method, key] as const),
  ['card_present', 'common.paymentMethods.cardTerminal'],
  ['keyed_in', 'common.paymentMethods.keyedIn'],
  ['card-ui', 'common.paymentMethods.inAppCard'],
  ['card_ui', 'common.paymentMethods.inAppCard'],
  ['stripe', 'common.paymentMethods.stripeCard'],
  ['pos', 'common.paymentMethods.pos'],
  ['online', 'common.paymentMethods.online'],
  ['split', 'common.paymentMethods.split'],
  ['unpaid', 'common.paymentMethods.unpaidPayLater'],
  ['pay-later', 'common.paymentMethods.unpaidPayLater'],
  ['pay_later', 'common.paymentMethods.unpaidPayLater'],
]);

const ROLES = new Map<string, TranslationKey>(
  (['admin', 'owner', 'manager', 'cashier', 'staff', 'driver'] as const).map((role) => [
    role,
    `common.roles.${role}`,
  ]),
);

const DAYS = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'] as const;
const ABBREVIATED_DAYS = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'] as const;
const SHORT_DAYS = ['mo', 'tu', 'we', 'th', 'fr', 'sa', 'su'] as const;
const WEEKDAYS = new Map<string, TranslationKey>([
  ...DAYS.map((day) => [day, `common.weekdays.${day}`] as const),
  ...ABBREVIATED_DAYS.map((day) => [day, `common.weekdays.abbr.${day}`] as const),
  ...SHORT_DAYS.map((day) => [day, `common.weekdays.short.${day}`] as const),
]);

const DIET_TAGS = new Map<string, TranslationKey>([
  ['halal', 'common.diet.halal'],
  ['vegetarian', 'common.diet.vegetarian'],
  ['vegan', 'common.diet.vegan'],
  ['gluten-free', 'common.diet.gluten-free'],
  ['glutenfree', 'common.diet.gluten-free'],
  ['spicy', 'common.diet.spicy'],
  ['dairy-free', 'common.diet.dairy-free'],
  ['dairyfree', 'common.diet.dairy-free'],
  ['nut-free', 'common.diet.nut-free'],
  ['nutfree', 'common.diet.nut-free'],
  ['keto', 'common.diet.keto'],
]);

const normalized = (word: Word) => (word ? String(word).trim().toLowerCase() : '');

/** The label of a word that has one; any other word stays as it is. */
function label(
  word: Word,
  keys: ReadonlyMap<string, TranslationKey>,
  language: Language,
  name = normalized(word),
) {
  const key = keys.get(name);
  if (key) return translate(key, {}, language);
  return name ? String(word) : '';
}

export function formatOrderStatusStatic(
  status: Word,
  options?: { isPayLater?: boolean } | null,
  language?: Language,
): string {
  const isUnpaid = options?.isPayLater === true && normalized(status) === 'pending';
  return label(isUnpaid ? 'unpaid' : status, ORDER_STATUSES, language);
}

export function formatFulfillmentTypeStatic(
  type: Word,
  table: string | number | null = '',
  language?: Language,
): string {
  const tableName = String(table ?? '').trim();
  if (tableName && FULFILLMENT_TYPES.get(normalized(type)) === 'common.fulfillment.dineIn') {
    return translate('common.fulfillment.dineInTable', { table: tableName }, language);
  }
  return label(type, FULFILLMENT_TYPES, language);
}

export const formatPaymentMethodStatic = (method: Word, language?: Language): string =>
  label(method, PAYMENT_METHODS, language);

export const formatRoleStatic = (role: Word, language?: Language): string => label(role, ROLES, language);

export const formatWeekdayStatic = (day: Word, language?: Language): string => label(day, WEEKDAYS, language);

export const formatDietTagStatic = (tag: Word, language?: Language): string =>
  label(tag, DIET_TAGS, language, normalized(tag).replace(/_/g, '-').replace(/\s+/g, '-'));
