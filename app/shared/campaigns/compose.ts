import { formatCents } from '../formatters';
import { buildTrackedStorefrontUrl, DEFAULT_STOREFRONT_ORIGIN } from './links';
import {
  DEFAULT_BRAND_NAME,
  DEFAULT_FIRST_NAME,
  interpolateEmailMergeTags,
  sanitizeHexColor,
  sanitizeHttpUrl,
} from './text';
import type { CampaignAttribution, EmailBrand, EmailCampaignBlocks, FeaturedMenuItem } from './types';

const MAX_DISHES = 6;
const MAX_DESCRIPTION_LENGTH = 90;

export interface EmailCampaignSource {
  subject?: string | null;
  preheader?: string | null;
  blocks?: Partial<EmailCampaignBlocks>;
  brand?: EmailBrand;
  recipient?: { name?: string | null } | null;
  attribution?: CampaignAttribution;
  unsubscribeUrl?: string | null;
}

const trimmed = (text: string | null | undefined) => (text ?? '').trim();

function readBrand(brand: EmailBrand) {
  const name = trimmed(brand.name) || trimmed(brand.locationName) || DEFAULT_BRAND_NAME;
  return {
    name,
    locationLine: brand.locationName === name ? '' : trimmed(brand.locationName),
    primaryColor: sanitizeHexColor(brand.primaryColor, '#E11D48'),
    accentColor: sanitizeHexColor(brand.accentColor, '#F59E0B'),
    logoUrl: sanitizeHttpUrl(brand.logoUrl),
    origin: (sanitizeHttpUrl(brand.storefrontOrigin) || DEFAULT_STOREFRONT_ORIGIN).replace(/\/$/, ''),
    replyToEmail: trimmed(brand.replyToEmail),
    address: trimmed(brand.address),
    phone: trimmed(brand.phone),
  };
}

function readDish(dish: FeaturedMenuItem, origin: string, attribution: CampaignAttribution) {
  const utmContent = `dish_${dish.id || 'featured'}`;
  return {
    name: dish.name,
    description: trimmed(dish.description).slice(0, MAX_DESCRIPTION_LENGTH),
    price: formatCents(dish.price_cents ?? dish.price),
    imageUrl: sanitizeHttpUrl(dish.image_url),
    url: buildTrackedStorefrontUrl(`${origin}/menu`, { ...attribution, itemId: dish.id, utmContent }),
  };
}

/** Everything both renderings of one recipient's e-mail show, checked and filled in but not yet escaped. */
export function composeEmail(source: EmailCampaignSource) {
  const { blocks = {} } = source;
  const brand = readBrand(source.brand ?? {});
  const firstName = trimmed(source.recipient?.name).split(/\s+/)[0] || DEFAULT_FIRST_NAME;
  const fill = (text: string | null | undefined) => interpolateEmailMergeTags(text, firstName, brand.name);

  const showCoupon = Boolean(blocks.showCoupon);
  const couponCode = showCoupon ? trimmed(blocks.couponCode).toUpperCase() : '';
  const attribution = { ...source.attribution, promoCode: couponCode };
  const path = trimmed(blocks.ctaPath) || '/menu';
  const dishes = blocks.showMenuGrid && Array.isArray(blocks.featuredItems) ? blocks.featuredItems : [];

  return {
    brand,
    subject: fill(source.subject || `Special from ${brand.name}`),
    preheader: fill(source.preheader),
    eyebrow: fill(blocks.eyebrow),
    headline: fill(blocks.headline || `Fresh from ${brand.name}`),
    body: fill(blocks.body),
    heroImageUrl: sanitizeHttpUrl(blocks.heroImageUrl),
    showCoupon,
    couponCode,
    couponHeadline: fill(blocks.couponHeadline),
    couponSubtext: fill(blocks.couponSubtext),
    ctaLabel: trimmed(blocks.ctaLabel) || 'Order Online Now',
    ctaUrl: buildTrackedStorefrontUrl(`${brand.origin}${path.startsWith('/') ? '' : '/'}${path}`, {
      ...attribution,
      utmContent: 'primary_cta',
    }),
    dishes: dishes
      .filter((dish: FeaturedMenuItem) => dish.name)
      .slice(0, MAX_DISHES)
      .map((dish: FeaturedMenuItem) => readDish(dish, brand.origin, attribution)),
    unsubscribeUrl: sanitizeHttpUrl(source.unsubscribeUrl) || `${brand.origin}/`,
  };
}

export type ComposedEmail = ReturnType<typeof composeEmail>;
