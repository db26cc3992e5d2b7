import type { ComposedEmail } from './compose';

export function renderEmailText(email: ComposedEmail): string {
  const { brand } = email;
  const coupon = email.couponCode
    ? ['', `PROMO CODE: ${email.couponCode}`, email.couponHeadline, email.couponSubtext]
    : [];
  const dishes = email.dishes.length
    ? ['', 'FEATURED DISHES:', ...email.dishes.map((dish) => `- ${dish.name} (${dish.price})`)]
    : [];
  return [
    brand.locationLine ? `${brand.name} - ${brand.locationLine}` : brand.name,
    '='.repeat(40),
    email.headline,
    '',
    email.body,
    ...coupon,
    ...dishes,
    '',
    `${email.ctaLabel}: ${email.ctaUrl}`,
    '',
    '---',
    brand.address,
    brand.phone && `Phone: ${brand.phone}`,
    brand.replyToEmail && `Reply to: ${brand.replyToEmail}`,
    `Unsubscribe: ${email.unsubscribeUrl}`,
  ].join('\n');
}
