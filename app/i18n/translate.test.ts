import { describe, expect, it, vi } from 'vitest';

vi.mock('../providers/TenantScope', () => ({ useTenantScope: () => ({ activeRestaurant: null }) }));

import { getCurrentLocale } from './activeLanguage';
import { ensureLocaleLoaded } from './dictionaries';
import {
  formatDietTagStatic,
  formatFulfillmentTypeStatic,
  formatOrderStatusStatic,
  formatPaymentMethodStatic,
  formatRoleStatic,
  formatWeekdayStatic,
} from './formatters';
import { normalizeLanguageCode, resolveSupportedLanguage } from './languages';
import { translate } from './translate';

const anyKey = (key: string) => key;

describe('translate', () => {
  it.each([
    ['common.item', { count: 1 }, '1 item'],
    ['common.item', { count: 0 }, '0 items'],
    ['common.item', { count: 1.5 }, '1.5 items'],
    ['common.item', { count: '1' }, 'common.item'],
    ['tour.hub.stepsCount', { count: 4 }, '4 steps'],
    ['nav.header.syncing', {}, 'Syncing ()'],
    ['nav.header.syncing', null, 'Syncing ({{count}})'],
    ['common.statuses', {}, 'common.statuses'],
    ['common.ok.length', {}, 'common.ok.length'],
    ['no.such', { defaultValue: 'Hi {{ name }}', name: '$& {{name}}' }, 'Hi $& {{name}}'],
    ['', {}, ''],
  ])('%s with %j', (key, params, expected) => {
    expect(translate(anyKey(key), params)).toBe(expected);
  });

  it('answers in English until a language is loaded, then for what it lacks', async () => {
    expect(translate('common.cancel', {}, 'es')).toBe('Cancel');
    await ensureLocaleLoaded('es');
    expect(translate('common.cancel', {}, 'es')).toBe('Cancelar');
    expect(translate('common.item', { count: 2 }, 'es')).toMatch(/^2 \w+/);
    expect(translate('outbox.notStored', {}, 'es')).toMatch(/^No se pudo/);
  });
});

it('ends no line before a French mark', async () => {
  await ensureLocaleLoaded('fr');
  expect(translate('tour.steps.create4Finish.h2', {}, 'fr')).toMatch(
    /^«\u00A0Enregistrer\u00A0» fonctionne hors ligne\u00A0: /,
  );
});

describe('languages', () => {
  it.each([
    [' Español ', 'es'],
    ['fr_CA', 'fr'],
    ['EN-gb', 'en'],
    ['xx', null],
    ['spanish-mx', null],
    ['', null],
    [7, null],
  ])('%s', (value, expected) => {
    expect(resolveSupportedLanguage(value)).toBe(expected);
    expect(normalizeLanguageCode(value)).toBe(expected ?? 'en');
  });

  it('has a locale for dates', () => {
    expect([getCurrentLocale(), getCurrentLocale('xx'), getCurrentLocale('fr')]).toEqual([
      'en-US',
      'en-US',
      'fr-FR',
    ]);
  });
});

describe('labels', () => {
  it.each([
    [formatOrderStatusStatic('pending', { isPayLater: true }), 'Unpaid'],
    [formatOrderStatusStatic('ready', { isPayLater: true }), 'Ready'],
    [formatOrderStatusStatic(' CANCELED ', null), 'Cancelled'],
    [formatOrderStatusStatic('  '), 'Unknown'],
    [formatOrderStatusStatic('On-Hold'), 'On-Hold'],
    [formatFulfillmentTypeStatic('dine_in', ' 12 '), 'Dine-in (Table 12)'],
    [formatFulfillmentTypeStatic('Dine-In', ''), 'Dine-in'],
    [formatFulfillmentTypeStatic('delivery', 12), 'Delivery'],
    [formatFulfillmentTypeStatic('takeout'), 'takeout'],
    [formatFulfillmentTypeStatic(null), ''],
    [formatPaymentMethodStatic('card_present'), 'Card (Terminal)'],
    [formatRoleStatic('super_admin'), 'super_admin'],
    [formatRoleStatic('Owner'), 'Owner'],
    [formatWeekdayStatic('FRI'), 'Fri'],
    [formatWeekdayStatic('fr'), 'Fr'],
    [formatWeekdayStatic('fri.'), 'fri.'],
    [formatDietTagStatic('Gluten Free'), 'Gluten-Free'],
    [formatDietTagStatic('NUT_FREE'), 'Nut-Free'],
    [formatDietTagStatic('paleo'), 'paleo'],
  ])('%s is %s', (text, expected) => {
    expect(text).toBe(expected);
  });
});
