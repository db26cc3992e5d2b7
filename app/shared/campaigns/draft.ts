import { type NumberLike, readCents } from '../numbers';
import { EMAIL_TEMPLATE_PRESETS } from './presets';
import { DEFAULT_BRAND_NAME, interpolateEmailMergeTags } from './text';
import type { EmailCampaignDraft, FeaturedMenuItem } from './types';

const MAX_FEATURED_ITEMS = 4;

interface SampleMenuItem {
  id: string | number;
  name?: string | null;
  description?: string | null;
  price?: NumberLike;
  price_cents?: NumberLike;
  imgs?: string[] | null;
  image_url?: string | null;
}

export interface CampaignContext {
  locationName?: string | null;
  name?: string | null;
  sampleMenuItems?: SampleMenuItem[] | null;
  heroImageUrl?: string | null;
}

const featured = (item: SampleMenuItem): FeaturedMenuItem => ({
  id: item.id,
  name: item.name || 'Signature Dish',
  description: item.description || '',
  // Menu prices are cents already.
  price_cents: readCents(item.price ?? item.price_cents),
  image_url: (Array.isArray(item.imgs) ? item.imgs[0] : item.image_url) || '',
});

/** @public For other programs; nothing here uses it. */
export function buildDefaultEmailCampaignDraft(
  templateKey = 'coupon_offer',
  context: CampaignContext = {},
): EmailCampaignDraft {
  const preset = EMAIL_TEMPLATE_PRESETS.find(({ key }) => key === templateKey) ?? EMAIL_TEMPLATE_PRESETS[0];
  const { defaultBlocks } = preset;
  const brandName = context.locationName || context.name || DEFAULT_BRAND_NAME;
  const samples = Array.isArray(context.sampleMenuItems) ? context.sampleMenuItems : [];
  const today = new Date().toLocaleDateString('en-US', { month: 'short', day: 'numeric' });

  return {
    template_key: preset.key,
    name: `${preset.name} - ${today}`,
    // The recipient's name is filled in only when the e-mail is made.
    subject: interpolateEmailMergeTags(preset.defaultSubject, '{{first_name}}', brandName),
    preheader: preset.defaultPreheader,
    sort_by: preset.recommendedSort,
    coupon_code: defaultBlocks.showCoupon ? defaultBlocks.couponCode : '',
    blocks: {
      ...defaultBlocks,
      heroImageUrl: context.heroImageUrl || '',
      featuredItems: defaultBlocks.showMenuGrid ? samples.slice(0, MAX_FEATURED_ITEMS).map(featured) : [],
    },
  };
}
