import app from '../../app.json';
import type { AppRelease } from '../../app/data/types';
import { translate } from '../../app/i18n/translate';
import { netFetch } from '../../app/services/supabase/netFetch';
import { isRecord, listAt, textField } from '../../app/shared/fields';

export const APP_NAME = 'pos';
export const CHANNEL = 'production';

/** Of the installed package. */
export const CURRENT_BINARY_VERSION = app.expo.version;
export const CURRENT_RUNTIME_VERSION = app.expo.runtimeVersion;
export const CURRENT_BUILD_NUMBER = app.expo.android.versionCode;

// Where packages are published. The bundler puts the values in place of these very expressions.
const RELEASES_API = process.env.EXPO_PUBLIC_RELEASES_API;
const RELEASES_PAGE = process.env.EXPO_PUBLIC_RELEASES_PAGE;
const DOWNLOADS_SITE = process.env.EXPO_PUBLIC_DOWNLOADS_SITE;

const packageName = (tag: string) => `zorvanik-pos-${tag}.apk`;

/** The installed package, to be installed once more; empty where the build names no download site. */
export const DOWNLOADS_APK_URL = DOWNLOADS_SITE
  ? `${DOWNLOADS_SITE}/${packageName(`v${CURRENT_BINARY_VERSION}`)}`
  : '';

export type PublishedRelease = Omit<AppRelease, 'id' | 'created_at'>;

/** 2.5.4 is 254, and so is "v2.5.4"; 0 when there are fewer than three parts. */
export function parseVersionToBuildNumber(version: string | null | undefined): number {
  const parts = (version ?? '').replace(/^v/i, '').trim().split('.');
  const [major, minor, patch] = parts.map((part) => Number.parseInt(part, 10) || 0);
  return patch === undefined ? 0 : major * 100 + minor * 10 + patch;
}

const describeRelease = (version: string, tag: string): PublishedRelease => ({
  app_name: APP_NAME,
  version,
  runtime_version: version,
  build_number: parseVersionToBuildNumber(version),
  channel: CHANNEL,
  github_release_tag: tag,
  apk_download_url: RELEASES_PAGE ? `${RELEASES_PAGE}/releases/download/${tag}/${packageName(tag)}` : null,
  github_release_url: RELEASES_PAGE ? `${RELEASES_PAGE}/releases/tag/${tag}` : null,
  release_notes: null,
});

export const INSTALLED_RELEASE: PublishedRelease = {
  ...describeRelease(CURRENT_BINARY_VERSION, `v${CURRENT_BINARY_VERSION}`),
  runtime_version: CURRENT_RUNTIME_VERSION,
  build_number: CURRENT_BUILD_NUMBER,
  apk_download_url: DOWNLOADS_APK_URL || null,
  release_notes: 'Orders taken without a network are kept on the tablet and sent once it is back.',
};

const isPackage = (asset: unknown) => /pos.*\.apk$/i.test(textField(asset, 'name'));

/** The release that the host of the packages calls its latest; null when it names none that can be read. */
export function readHostedRelease(answer: unknown): PublishedRelease | null {
  const tag = textField(answer, 'tag_name').trim();
  const release = describeRelease(tag.replace(/^v/i, ''), tag);
  if (!isRecord(answer) || release.build_number === 0) return null;
  return {
    ...release,
    apk_download_url:
      textField(listAt(answer, 'assets').find(isPackage), 'browser_download_url') || release.apk_download_url,
    github_release_url: textField(answer, 'html_url') || release.github_release_url,
    release_notes: textField(answer, 'body') || textField(answer, 'name') || `Zorvanik POS ${tag}`,
  };
}

/** Undefined where the build names no host. */
export async function fetchHostedRelease(): Promise<PublishedRelease | null | undefined> {
  if (!RELEASES_API) return undefined;
  const response = await netFetch(`${RELEASES_API}/releases/latest`, {
    headers: { Accept: 'application/vnd.github+json' },
  });
  if (!response.ok) throw new Error(translate('settingsTab.releaseHostRefused', { status: response.status }));
  return readHostedRelease(await response.json());
}
