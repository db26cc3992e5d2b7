import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook, waitFor } from '@testing-library/react';
import { beforeEach, describe, expect, it, vi } from 'vitest';

const scope = vi.hoisted(() => ({ language: null as string | null }));
const spanish = vi.hoisted(() => {
  const gate: { open: () => void; opened: Promise<void> } = { open: () => {}, opened: Promise.resolve() };
  gate.opened = new Promise((resolve) => {
    gate.open = resolve;
  });
  return gate;
});

vi.mock('../providers/TenantScope', () => ({
  useTenantScope: () => ({ activeRestaurant: { language: scope.language } }),
}));
vi.mock('../../locales/es', async (importOriginal) => {
  await spanish.opened;
  return importOriginal();
});

import { getCurrentLanguage, setActiveLanguageStatic } from './activeLanguage';
import { I18nProvider, STORAGE_KEY, useI18n } from './I18nContext';
import { translate } from './translate';

const start = () => renderHook(() => useI18n(), { wrapper: I18nProvider });
const settle = () => act(() => new Promise((resolve) => setTimeout(resolve, 20)));

beforeEach(() => {
  scope.language = null;
  setActiveLanguageStatic('en');
});

// The first test needs Spanish not to be loaded yet.
describe('language of the register', () => {
  it('keeps the later of two quick choices, whichever loads faster', async () => {
    const { result } = start();
    await settle();
    let choices: Promise<string>[] = [];
    act(() => {
      choices = [result.current.setLanguage('es'), result.current.setLanguage('fr')];
    });
    await act(async () => {
      await choices[1];
      spanish.open();
      await choices[0];
    });
    expect(result.current.language).toBe('fr');
    expect(getCurrentLanguage()).toBe('fr');
    expect(await AsyncStorage.getItem(STORAGE_KEY)).toBe('fr');
    expect(result.current.t('common.cancel')).toBe('Annuler');
  });

  it('follows the location until somebody chooses, and never stores that', async () => {
    scope.language = 'fr_CA';
    const { result, rerender } = start();
    await waitFor(() => expect(result.current.language).toBe('fr'));
    expect(await AsyncStorage.getItem(STORAGE_KEY)).toBeNull();

    scope.language = 'Klingon';
    rerender();
    await settle();
    expect(result.current.language).toBe('fr');

    await act(() => result.current.setLanguage('en'));
    scope.language = 'es';
    rerender();
    await settle();
    expect(result.current.language).toBe('en');
  });

  it.each([
    ['en', 'en'],
    ['Español', 'es'],
    ['xx', 'fr'],
  ])('started with "%s" stored at a French location speaks %s', async (stored, expected) => {
    await AsyncStorage.setItem(STORAGE_KEY, stored);
    scope.language = 'fr';
    const { result } = start();
    await settle();
    expect([result.current.language, document.documentElement.lang]).toEqual([expected, expected]);
    expect(translate('common.cancel')).toBe(result.current.t('common.cancel'));
  });

  it('stays on its feet when neither storage nor dictionary can be read', async () => {
    const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
    vi.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('disk'));
    vi.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('full'));
    vi.resetModules();
    const { default: french } = await import('../../locales/fr');
    let isThere = false;
    vi.doMock('../../locales/fr', () => ({
      get default() {
        if (!isThere) throw new Error('gone');
        return french;
      },
    }));
    const fresh = await import('./index');
    const { result } = renderHook(() => fresh.useI18n(), { wrapper: fresh.I18nProvider });
    await settle();

    await act(() => result.current.setLanguage('fr'));

    expect(result.current).toMatchObject({ language: 'fr', locale: 'fr-FR' });
    expect(result.current.t('common.cancel')).toBe('Cancel');
    expect(warn.mock.calls).toEqual([
      ['[I18n] Failed to load language:', 'disk'],
      ['[I18n] Failed to dynamically load locale "fr":', 'gone'],
      ['[I18n] Failed to save language:', 'full'],
    ]);

    isThere = true;
    act(() => void window.dispatchEvent(new Event('online')));
    await waitFor(() => expect(result.current.t('common.cancel')).toBe('Annuler'));
  });
});
