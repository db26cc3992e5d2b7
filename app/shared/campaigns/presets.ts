/*
 * Builds the ready-made starting contents for marketing emails and exports them as one frozen
 * list. Each preset is a constant with its own texts, and blocks() supplies a default for whatever
 * it leaves out, so a part that is switched off still has its fields. Placeholders such as
 * {{brand_name}} stay raw here; interpolateEmailMergeTags in text.ts replaces them. Importers
 * share the same frozen objects, so editing a preset starts with a copy, and that copy must
 * include the nested blocks.
 */
import type { EmailCampaignBlocks, EmailTemplatePreset } from './types';

/**
 * Spreads texts last so that a preset's values win over the defaults. A key passed as undefined
 * would win as well and wipe out its default, so leave a field out instead.
 */
function blocks(texts: Partial<EmailCampaignBlocks>): Readonly<EmailCampaignBlocks> {
  // Freezing is shallow, which is why the empty featuredItems list is frozen on its own. A list
  // handed over in texts would stay as mutable as it came.
  return Object.freeze({
    eyebrow: '',
    headline: '',
    body: '',
    showCoupon: false,
    couponCode: '',
    couponHeadline: '',
    couponSubtext: '',
    showMenuGrid: false,
    featuredItems: Object.freeze([]),
    ctaLabel: '',
    ctaPath: '/menu',
    ...texts,
  });
}

/**
 * Shows a coupon and no dish grid. The code, the percentage and the conditions are plain texts in
 * separate fields, so a change to one of them has to be carried over to the others by hand.
 */
const COUPON_OFFER: EmailTemplatePreset = {
  key: 'coupon_offer',
  name: 'Coupon Code & Special Offer',
  category: 'Promotions',
  badge: 'Highest ROI',
  description: 'Brings guests back tonight with a bold coupon box to copy and a one-click order button.',
  recommendedSort: 'last_order_desc',
  defaultSubject: 'A special treat from {{brand_name}}: Save on your next order!',
  defaultPreheader: 'Order directly from us tonight and enjoy your exclusive savings.',
  defaultBlocks: blocks({
    eyebrow: 'EXCLUSIVE OFFER',
    headline: 'Save on Your Next Order Tonight!',
    body: 'Hi {{first_name}},\n\nThank you for ordering directly from {{brand_name}} instead of through a delivery platform. It keeps our kitchen going, and we want you to share in it. Here is a little something off your next meal.',
    showCoupon: true,
    couponCode: 'SAVE15',
    couponHeadline: '15% OFF Your Direct Online Order',
    couponSubtext: 'Valid on pickup & delivery when you order directly on our website.',
    ctaLabel: 'Claim Offer & Order Now',
  }),
};

/**
 * Switches the grid on but names no dishes: featuredItems is the shared empty list until a copy of
 * the blocks gets its own.
 */
const MENU_PROMO: EmailTemplatePreset = {
  key: 'menu_promo',
  name: 'Menu Spotlight & Featured Dishes',
  category: 'Menu Promotion',
  badge: 'Most Popular',
  description: 'Shows two to six of your best sellers with their photos and prices.',
  recommendedSort: 'last_order_desc',
  defaultSubject: 'Craving something fresh? Check out our favorites at {{brand_name}}',
  defaultPreheader: 'Freshly made to order - tap any dish to order for pickup or delivery.',
  defaultBlocks: blocks({
    eyebrow: 'FRESH FROM OUR KITCHEN',
    headline: 'Customer Favorites Made Fresh Today',
    body: 'Hi {{first_name}},\n\nThese are the dishes our guests at {{brand_name}} order again and again. Tap your favorite below and we will start cooking.',
    showMenuGrid: true,
    ctaLabel: 'Explore Full Menu',
  }),
};

/**
 * The one preset that sorts by last_order_asc, and the one that shows both coupon and grid. Its
 * subject greets by name: with an empty first name and the brand "Roma" it reads "We miss you,
 * Valued Guest! Come back to Roma".
 */
const WIN_BACK: EmailTemplatePreset = {
  key: 'win_back',
  name: 'We Miss You (Win-Back Diners)',
  category: 'Retention',
  badge: 'Best with Oldest First',
  description: 'Wins back guests who have stayed away, best sent to the oldest last orders first.',
  recommendedSort: 'last_order_asc',
  defaultSubject: 'We miss you, {{first_name}}! Come back to {{brand_name}}',
  defaultPreheader: "It's been a while - here's a warm welcome back offer from our kitchen.",
  defaultBlocks: blocks({
    eyebrow: 'WE MISS YOU',
    headline: "It's Been a While - Dinner's Waiting!",
    body: 'Hi {{first_name}},\n\nWe noticed that you have not ordered from {{brand_name}} lately and wanted to say hello. Your favorites are still on the menu, and dinner is a little cheaper on your first order back.',
    showCoupon: true,
    couponCode: 'WELCOMEBACK',
    couponHeadline: '$5 OFF Your Next Order of $25+',
    couponSubtext: 'Our way of saying thank you for dining local with us.',
    showMenuGrid: true,
    ctaLabel: 'Order Your Favorites Again',
  }),
};

/**
 * Has the same sort and switches as menu_promo, so the two differ in their key and wording alone.
 */
const NEW_ITEM: EmailTemplatePreset = {
  key: 'new_item',
  name: "New Dish & Chef's Special Launch",
  category: 'New Release',
  badge: 'Menu Launch',
  description: 'Introduces a new dish with a large picture and the story behind it.',
  recommendedSort: 'last_order_desc',
  defaultSubject: 'Just dropped at {{brand_name}}: Try our brand-new special!',
  defaultPreheader: 'Be one of the first to taste what just landed on our menu.',
  defaultBlocks: blocks({
    eyebrow: 'NEW ON THE MENU',
    headline: 'Meet Our Latest Kitchen Creation',
    body: 'Hi {{first_name}},\n\nOur chefs at {{brand_name}} have been working on something new, and it is finally on the menu. Be among the first to try it tonight.',
    showMenuGrid: true,
    ctaLabel: 'Try It Tonight',
  }),
};

/**
 * Coupon on, grid off, as in coupon_offer. Like the other presets it gives no ctaPath, so the
 * button keeps the "/menu" default.
 */
const EVENT_SPECIAL: EmailTemplatePreset = {
  key: 'event_special',
  name: 'Weekend & Family Night Special',
  category: 'Weekly Blast',
  badge: 'Weekly Favorite',
  description: 'Announces specials for weekends, family nights, game days and holidays.',
  recommendedSort: 'last_order_desc',
  defaultSubject: 'Weekend plans? Let {{brand_name}} handle dinner tonight!',
  defaultPreheader: 'Hot, fresh, and delivered straight to your door - order ahead now.',
  defaultBlocks: blocks({
    eyebrow: 'WEEKEND SPECIAL',
    headline: "Skip Cooking Tonight - We've Got Dinner Covered",
    body: 'Hi {{first_name}},\n\nWhether it is family night or a weekend with friends, let {{brand_name}} do the cooking. Order ahead, choose your time, and dinner will be ready when you are.',
    showCoupon: true,
    couponCode: 'WEEKEND10',
    couponHeadline: '10% OFF Weekend Online Orders',
    couponSubtext: 'Order directly for the best menu prices and fastest service.',
    ctaLabel: 'Order for Tonight',
  }),
};

/**
 * Object.freeze returns the very object it gets, so the constants above end up frozen themselves
 * rather than copied. The outer call freezes the new array from map, which keeps importers from
 * adding, removing or reordering presets.
 */
export const EMAIL_TEMPLATE_PRESETS: readonly Readonly<EmailTemplatePreset>[] = Object.freeze(
  [COUPON_OFFER, MENU_PROMO, WIN_BACK, NEW_ITEM, EVENT_SPECIAL].map((preset) => Object.freeze(preset)),
);
