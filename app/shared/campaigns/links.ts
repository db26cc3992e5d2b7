import { sanitizeHttpUrl } from './text';
import type { CampaignAttribution } from './types';

/** Where links lead when a campaign names no storefront of its own. */
export const DEFAULT_STOREFRONT_ORIGIN =
  sanitizeHttpUrl(process.env.EXPO_PUBLIC_STOREFRONT_ORIGIN) || 'https://zorvanik.example';

// The tablet's URL has no `canParse`.
function parseUrl(text: string): URL | null {
  try {
    return new URL(text);
  } catch {
    return null;
  }
}

/** A storefront link that tells which campaign, recipient and offer it came from. */
export function buildTrackedStorefrontUrl(
  baseUrl: string | null | undefined,
  attribution: CampaignAttribution = {},
): string {
  const base = sanitizeHttpUrl(baseUrl) || DEFAULT_STOREFRONT_ORIGIN;
  const url = parseUrl(base);
  if (!url) return base;
  const parameters = {
    location: attribution.locationId,
    item: attribution.itemId,
    promo: attribution.promoCode,
    utm_source: attribution.utmSource || 'zorvanik_email',
    utm_medium: attribution.utmMedium || 'email_blast',
    utm_campaign: attribution.utmCampaign,
    utm_content: attribution.utmContent,
    zv_c: attribution.campaignId,
    zv_r: attribution.recipientId,
    zv_sig: attribution.signature,
  };
  for (const [name, value] of Object.entries(parameters)) {
    const text = String(value ?? '').trim();
    if (text) url.searchParams.set(name, text);
  }
  return url.toString();
}
