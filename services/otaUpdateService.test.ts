import AsyncStorage from '@react-native-async-storage/async-storage';
import { afterAll, beforeEach, describe, expect, it, vi } from 'vitest';
import app from '../app.json';
import * as releases from '../app/data/restaurant/releases';
import type { AppRelease } from '../app/data/types';
import * as browser from '../platform/browser';
import { CURRENT_BUILD_NUMBER, otaUpdateService, parseVersionToBuildNumber } from './otaUpdateService';

vi.hoisted(() => vi.stubEnv('EXPO_PUBLIC_RELEASES_API', 'https://host.test/repos/pos'));
vi.mock('../app/data/restaurant/releases');
vi.mock('../platform/browser');
const device = vi.hoisted(() => ({ bundleUpdates: null as object | null }));
vi.mock('../platform/updates', () => device);

const listed = vi.mocked(releases.fetchLatestAppRelease);
const host = vi.fn<typeof fetch>();
const hosts =
  (tag: string, more = {}) =>
  async () =>
    Response.json({ tag_name: tag, ...more });
const versionOf = (build: number) =>
  [Math.floor(build / 100), Math.floor(build / 10) % 10, build % 10].join('.');
const release = (build: number) =>
  ({
    version: versionOf(build),
    build_number: build,
    apk_download_url: 'http://plain.test/x.apk',
  }) as AppRelease;

beforeEach(() => {
  vi.stubGlobal('fetch', host);
  listed.mockResolvedValue(null);
  host.mockImplementation(async () => Response.json({}));
});

afterAll(() => {
  vi.unstubAllEnvs();
  vi.unstubAllGlobals();
});

it.each([
  ['v2.5.4', 254],
  ['2.5', 0],
  ['2.x.4', 204],
  ['2.5.10', 260],
  ['', 0],
  [app.expo.version, CURRENT_BUILD_NUMBER],
  // Else the package would take itself for an older one and offer itself for ever.
  [app.expo.runtimeVersion, CURRENT_BUILD_NUMBER],
])('numbers version %s as build %i', (version, build) => {
  expect(parseVersionToBuildNumber(version)).toBe(build);
});

describe('a check', () => {
  it.each([
    [1, 2, 2],
    [2, 2, 2],
    [-4, -1, 0],
    [null, 1, 1],
    [0, null, 0],
  ])('of builds %s and %s beyond the installed one offers %i', async (inTable, atHost, expected) => {
    listed.mockResolvedValue(inTable === null ? null : release(CURRENT_BUILD_NUMBER + inTable));
    if (atHost !== null) host.mockImplementation(hosts(`v${versionOf(CURRENT_BUILD_NUMBER + atHost)}`));
    const { latestRelease, hasNewerApk } = await otaUpdateService.checkForUpdates();
    expect(latestRelease.build_number).toBe(CURRENT_BUILD_NUMBER + expected);
    expect(hasNewerApk).toBe(expected > 0);
  });

  it('that somebody left unanswered fails and leaves the last result, unless another offers something newer', async () => {
    host.mockImplementation(hosts(`v${versionOf(CURRENT_BUILD_NUMBER + 3)}`));
    await otaUpdateService.checkForUpdates();
    const before = await otaUpdateService.getState();

    host.mockImplementation(async () => new Response('', { status: 403 }));
    listed.mockResolvedValue(release(CURRENT_BUILD_NUMBER));
    await expect(otaUpdateService.checkForUpdates()).rejects.toThrow('403');
    expect(await otaUpdateService.getState()).toEqual(before);

    listed.mockResolvedValue(release(CURRENT_BUILD_NUMBER + 1));
    expect(await otaUpdateService.checkForUpdates()).toMatchObject({
      hasNewerApk: true,
      latestRelease: before.latestRelease,
    });
  });
});

it('downloads the package that the host names for this app, over a safe address only', async () => {
  const asset = (name: string) => ({ name, browser_download_url: `https://host.test/${name}` });
  host.mockImplementation(hosts('v9.0.0', { assets: [asset('kds-v9.apk'), asset('Zorvanik-POS.APK')] }));
  await otaUpdateService.checkForUpdates();
  expect(await otaUpdateService.downloadLatestApk()).toMatchObject({
    url: 'https://host.test/Zorvanik-POS.APK',
  });

  vi.mocked(browser.openAddress).mockClear();
  listed.mockResolvedValue(release(999));
  await otaUpdateService.checkForUpdates();
  await expect(otaUpdateService.downloadLatestApk()).rejects.toThrow('not known');
  expect(browser.openAddress).not.toHaveBeenCalled();
});

it('speaks of nothing older than an update that was installed', async () => {
  const old = { latestRelease: release(CURRENT_BUILD_NUMBER - 1), appliedOtaPatch: { patchId: 'old' } };
  await AsyncStorage.setItem('zorvanik_pos_ota_state_v3', JSON.stringify(old));
  device.bundleUpdates = { isEmbeddedLaunch: true };
  expect(await otaUpdateService.getState()).toMatchObject({
    latestRelease: { version: app.expo.version },
    appliedOtaPatch: null,
  });
  device.bundleUpdates = null;
});

it('applies no bundle where none can come', async () => {
  expect(await otaUpdateService.applyOtaBundleUpdate()).toEqual({ reloadedNative: false, upToDate: false });
});
