/**
 * Describes the data of an email campaign from its template to the finished message. A preset
 * offers default blocks and a recommended order of recipients, a draft holds the editable version
 * of the same things, and the compiled form has the subject, HTML, plain text and main link. Brand
 * and attribution stand beside the draft, with fields that may be missing or null.
 */
export type RecipientSort = 'last_order_desc' | 'last_order_asc';

export interface FeaturedMenuItem {
  id: string | number;
  name: string;
  description: string;
  /**
   * Cents under this name or under price below; both are optional, so code that shows a price must
   * cope with neither being there.
   */
  price_cents?: number;
  /** What a menu item's own record calls the same cents. */
  price?: number;
  image_url: string;
}

export interface EmailCampaignBlocks {
  eyebrow: string;
  headline: string;
  /** Paragraphs are separated by a blank line. */
  body: string;
  showCoupon: boolean;
  couponCode: string;
  couponHeadline: string;
  couponSubtext: string;
  showMenuGrid: boolean;
  /**
   * Read-only so that the frozen empty list of the presets fits here; replace the list instead of
   * pushing to it.
   */
  featuredItems: readonly FeaturedMenuItem[];
  ctaLabel: string;
  ctaPath: string;
  heroImageUrl?: string;
}

export interface EmailTemplatePreset {
  key: string;
  name: string;
  category: string;
  badge: string;
  description: string;
  recommendedSort: RecipientSort;
  defaultSubject: string;
  defaultPreheader: string;
  defaultBlocks: Readonly<EmailCampaignBlocks>;
}

export interface EmailCampaignDraft {
  template_key: string;
  name: string;
  subject: string;
  preheader: string;
  sort_by: RecipientSort;
  coupon_code: string;
  /**
   * Mutable, unlike the defaultBlocks of a preset. A draft that took over a preset's object itself
   * would fail on its first edit, since that object is frozen.
   */
  blocks: EmailCampaignBlocks;
}

export interface EmailBrand {
  name?: string | null;
  locationName?: string | null;
  primaryColor?: string | null;
  accentColor?: string | null;
  logoUrl?: string | null;
  storefrontOrigin?: string | null;
  replyToEmail?: string | null;
  address?: string | null;
  phone?: string | null;
}

export interface CampaignAttribution {
  locationId?: string | number | null;
  itemId?: string | number | null;
  promoCode?: string | null;
  utmSource?: string | null;
  utmMedium?: string | null;
  utmCampaign?: string | null;
  utmContent?: string | null;
  campaignId?: string | number | null;
  recipientId?: string | number | null;
  /** Made by whoever sends the campaign and carried along unread. */
  signature?: string | null;
}

export interface CompiledEmailCampaign {
  subject: string;
  preheader: string;
  html: string;
  plainText: string;
  primaryCtaUrl: string;
}
