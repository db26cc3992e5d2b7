import { escapeHtml as escape } from '../html';
import type { ComposedEmail } from './compose';

const BULLET = ' &bull; ';

// Mail programs know little CSS: tables and inline styles are what all of them draw alike.
const when = (condition: unknown, html: () => string) => (condition ? html() : '');

const link = (url: string, style: string, content: string) =>
  `<a href="${escape(url)}" style="${style}">${content}</a>`;

const row = (style: string, content: string) => `<tr><td style="${style}">${content}</td></tr>`;

function header({ brand }: ComposedEmail) {
  const logo = when(
    brand.logoUrl,
    () =>
      `<img src="${escape(brand.logoUrl)}" alt="${escape(brand.name)}" height="46" style="height:46px;border:0;display:inline-block;margin-bottom:8px">`,
  );
  const location = when(
    brand.locationLine,
    () => `<div style="font-size:13px;color:#ffffff;opacity:0.9">${escape(brand.locationLine)}</div>`,
  );
  return row(
    `background:${brand.primaryColor};padding:24px;text-align:center`,
    `${logo}<div style="font-size:22px;font-weight:bold;color:#ffffff">${escape(brand.name)}</div>${location}`,
  );
}

function hero({ heroImageUrl, headline, ctaUrl }: ComposedEmail) {
  return when(heroImageUrl, () => {
    const image = `<img src="${escape(heroImageUrl)}" alt="${escape(headline)}" width="600" style="width:100%;max-height:280px;object-fit:cover;border:0;display:block">`;
    return row('padding:0', link(ctaUrl, 'display:block', image));
  });
}

function message({ brand, eyebrow, headline, body }: ComposedEmail) {
  const pill = when(
    eyebrow,
    () =>
      `<span style="display:inline-block;padding:4px 12px;border-radius:12px;background:${brand.accentColor}22;color:${brand.primaryColor};font-size:11px;font-weight:bold;letter-spacing:1px;text-transform:uppercase">${escape(eyebrow)}</span>`,
  );
  const paragraphs = body
    .split(/(?:\r?\n){2,}/)
    .map((paragraph) => paragraph.trim())
    .filter(Boolean)
    .map(
      (paragraph) =>
        `<p style="margin:0 0 14px;font-size:15px;line-height:1.6;color:#374151">${escape(paragraph).replace(/\r?\n/g, '<br>')}</p>`,
    );
  return row(
    'padding:28px 28px 8px',
    `${pill}<h1 style="margin:12px 0;font-size:24px;line-height:1.3;color:#111827">${escape(headline)}</h1>${paragraphs.join('')}`,
  );
}

function coupon({ brand, showCoupon, couponCode, couponHeadline, couponSubtext }: ComposedEmail) {
  return when(showCoupon && (couponCode || couponHeadline), () => {
    const headline = when(
      couponHeadline,
      () => `<div style="font-size:17px;font-weight:bold;color:#111827">${escape(couponHeadline)}</div>`,
    );
    const code = when(
      couponCode,
      () =>
        `<div style="margin:10px 0;font-family:'Courier New',monospace;font-size:28px;font-weight:bold;letter-spacing:3px;color:${brand.primaryColor}">${escape(couponCode)}</div>`,
    );
    const subtext = when(
      couponSubtext,
      () => `<div style="font-size:12px;color:#6b7280">${escape(couponSubtext)}</div>`,
    );
    return row(
      'padding:8px 28px',
      `<div style="border:2px dashed ${brand.primaryColor};border-radius:12px;padding:18px;text-align:center">${headline}${code}${subtext}</div>`,
    );
  });
}

function dishCard(dish: ComposedEmail['dishes'][number], color: string) {
  const image = when(dish.imageUrl, () =>
    link(
      dish.url,
      'display:block',
      `<img src="${escape(dish.imageUrl)}" alt="${escape(dish.name)}" width="250" style="width:100%;height:130px;object-fit:cover;border:0;display:block">`,
    ),
  );
  const description = when(
    dish.description,
    () => `<div style="margin-top:4px;font-size:12px;color:#6b7280">${escape(dish.description)}</div>`,
  );
  const button = link(
    dish.url,
    `display:inline-block;padding:7px 16px;border-radius:6px;background:${color};color:#ffffff;font-size:13px;font-weight:bold;text-decoration:none`,
    'Order',
  );
  return `<td width="50%" valign="top" style="padding:8px"><div style="border:1px solid #e5e7eb;border-radius:10px;overflow:hidden">${image}<div style="padding:12px"><div style="font-size:15px;font-weight:bold;color:#111827">${escape(dish.name)}</div>${description}<div style="margin:8px 0;font-size:15px;font-weight:bold;color:${color}">${escape(dish.price)}</div>${button}</div></div></td>`;
}

function menuGrid({ brand, dishes }: ComposedEmail) {
  return when(dishes.length, () => {
    const cards = dishes.map((dish) => dishCard(dish, brand.primaryColor));
    if (cards.length % 2) cards.push('<td width="50%" style="padding:8px"></td>');
    const rows = cards.flatMap((card, index) => (index % 2 ? [] : [`<tr>${card}${cards[index + 1]}</tr>`]));
    return row(
      'padding:8px 20px',
      `<table role="presentation" width="100%" cellpadding="0" cellspacing="0">${rows.join('')}</table>`,
    );
  });
}

function callToAction({ brand, ctaLabel, ctaUrl }: ComposedEmail) {
  const style = `display:inline-block;padding:14px 32px;border-radius:8px;background:${brand.primaryColor};color:#ffffff;font-size:16px;font-weight:bold;text-decoration:none`;
  return row('padding:20px 28px 32px;text-align:center', link(ctaUrl, style, `${escape(ctaLabel)} &rarr;`));
}

function footer({ brand, unsubscribeUrl }: ComposedEmail) {
  const name = [brand.name, brand.locationLine].filter(Boolean).map(escape).join(BULLET);
  const contact = [brand.phone, brand.replyToEmail && `Reply directly to ${brand.replyToEmail}`]
    .filter(Boolean)
    .map(escape)
    .join(BULLET);
  const reason = `You received this email because you ordered from ${escape(brand.name)}. ${link(unsubscribeUrl, 'color:#6b7280', 'Unsubscribe')}`;
  const lines = [`<strong>${name}</strong>`, escape(brand.address), contact, reason].filter(Boolean);
  return row(
    'padding:20px 28px;background:#f9fafb;border-top:1px solid #e5e7eb;text-align:center;font-size:12px;line-height:1.7;color:#6b7280',
    lines.join('<br>'),
  );
}

export function renderEmailHtml(email: ComposedEmail): string {
  const preheader = when(
    email.preheader,
    () => `<div style="display:none;max-height:0;overflow:hidden;opacity:0">${escape(email.preheader)}</div>`,
  );
  const sections = [header, hero, message, coupon, menuGrid, callToAction, footer];
  return `<!DOCTYPE html>
<html lang="en">
<head>
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escape(email.subject)}</title>
</head>
<body style="margin:0;padding:0;background:#f3f4f6;font-family:Arial,Helvetica,sans-serif">
${preheader}
<table role="presentation" width="100%" cellpadding="0" cellspacing="0" style="background:#f3f4f6"><tr><td align="center" style="padding:24px 12px">
<table role="presentation" width="100%" cellpadding="0" cellspacing="0" style="max-width:600px;background:#ffffff;border-radius:12px;overflow:hidden">
${sections
  .map((section) => section(email))
  .filter(Boolean)
  .join('\n')}
</table>
</td></tr></table>
</body>
</html>`;
}
