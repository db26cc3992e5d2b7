import { describe, expect, it } from 'vitest';
import { compileEmailCampaignHtml } from './compile';
import { calculateEmailBlastCreditsNeeded, calculateEmailBlastPurchaseTotals } from './credits';
import { buildDefaultEmailCampaignDraft } from './draft';
import { buildTrackedStorefrontUrl } from './links';

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html');
const dish = (id: string, name: string) => ({ id, name, description: '', price_cents: 995, image_url: '' });

describe('credits', () => {
  it.each([
    [-5, 0],
    [0, 0],
    [1, 1],
    [1200, 1],
    [1201, 2],
    [2400.9, 2],
    ['many', 0],
  ])('%s recipients need %i', (recipients, credits) => {
    expect(calculateEmailBlastCreditsNeeded(recipients)).toBe(credits);
  });

  it.each([
    [0, 1],
    ['x', 1],
    [3, 3],
    [250, 100],
  ])('buying %s buys %i', (asked, bought) => {
    expect(calculateEmailBlastPurchaseTotals(asked)).toMatchObject({
      creditQuantity: bought,
      maxTotalEmails: bought * 1200,
      totalPriceCents: bought * 999,
    });
  });
});

describe('default draft', () => {
  const sampleMenuItems = [1, 2, 3, 4, 5].map((id) => ({ id, name: `Dish ${id}`, price: 1250, imgs: [] }));

  it('keeps the guest open and names the restaurant', () => {
    const draft = buildDefaultEmailCampaignDraft('win_back', {
      locationName: 'Blue $& Oven',
      sampleMenuItems,
    });
    expect(draft.subject).toBe('We miss you, {{first_name}}! Come back to Blue $& Oven');
    expect(draft).toMatchObject({ sort_by: 'last_order_asc', coupon_code: 'WELCOMEBACK' });
    expect(draft.blocks.featuredItems).toHaveLength(4);
    expect(draft.blocks.featuredItems[0]).toMatchObject({ price_cents: 1250, image_url: '' });
  });

  it('starts from the coupon offer for an unknown template', () => {
    const draft = buildDefaultEmailCampaignDraft('nope', { sampleMenuItems });
    expect(draft).toMatchObject({
      template_key: 'coupon_offer',
      coupon_code: 'SAVE15',
      blocks: { featuredItems: [] },
    });
  });
});

describe('tracked links', () => {
  it('adds what is known and replaces what the address already carries', () => {
    const url = buildTrackedStorefrontUrl('https://a.example/menu?utm_source=old&x=1', {
      locationId: 7,
      promoCode: ' ',
      utmCampaign: 'two words',
      signature: 'a+b',
    });
    expect(url).toBe(
      'https://a.example/menu?utm_source=zorvanik_email&x=1&location=7&utm_medium=email_blast&utm_campaign=two+words&zv_sig=a%2Bb',
    );
  });

  it.each([
    ['ftp://a.example', /^https:\/\/.+utm_source=/],
    ['https://', /^https:\/\/$/],
  ])('%s', (base, expected) => {
    expect(buildTrackedStorefrontUrl(base)).toMatch(expected);
  });
});

describe('campaign e-mail', () => {
  const brand = {
    name: 'Fish & <b>Chips</b>',
    storefrontOrigin: 'https://fish.example/',
    primaryColor: ' #00AA11 ',
  };

  it('shows texts as text, whatever they hold', () => {
    const { html, plainText, subject } = compileEmailCampaignHtml({
      subject: '{{ First_Name }}, dinner?',
      brand: { ...brand, logoUrl: 'javascript:alert(1)', accentColor: 'red;}' },
      recipient: { name: ' <img src=x> Doe ' },
      blocks: { eyebrow: 'New', headline: '"Hi" {{brand_name}}', body: 'One\n\n\nTwo\nlines\n\nThree' },
    });
    const page = parse(html);
    expect(subject).toBe('<img, dinner?');
    expect(page.querySelectorAll('img, b')).toHaveLength(0);
    expect(page.querySelector('h1')?.textContent).toBe('"Hi" Fish & <b>Chips</b>');
    expect([...page.querySelectorAll('p')].map((p) => p.innerHTML)).toEqual(['One', 'Two<br>lines', 'Three']);
    expect(html).toContain('#00AA11');
    expect(html).toContain('#F59E0B22');
    expect(plainText.split('\n')[0]).toBe('Fish & <b>Chips</b>');
  });

  it('links coupon, dishes and order button to the campaign', () => {
    const eel = { ...dish('d', 'Eel'), price_cents: undefined, price: 1200 };
    const { html, plainText, primaryCtaUrl } = compileEmailCampaignHtml({
      brand,
      recipient: { name: '   ' },
      attribution: { campaignId: 5, promoCode: 'OLD' },
      blocks: {
        body: 'Hi {{first_name}}',
        showCoupon: true,
        couponCode: ' save15 ',
        showMenuGrid: true,
        featuredItems: [dish('a', 'Cod'), dish('', 'Hake'), dish('c', ''), eel],
        ctaPath: 'order',
      },
    });
    expect(primaryCtaUrl).toBe(
      'https://fish.example/order?promo=SAVE15&utm_source=zorvanik_email&utm_medium=email_blast&utm_content=primary_cta&zv_c=5',
    );
    const links = [...parse(html).querySelectorAll('a')].map((a) => a.getAttribute('href') ?? '');
    expect(links.filter((href) => href.startsWith('https://fish.example/menu?'))).toEqual([
      expect.stringMatching(/item=a&.*utm_content=dish_a&/),
      expect.stringMatching(/utm_content=dish_featured&/),
      expect.stringMatching(/item=d&.*utm_content=dish_d&/),
    ]);
    expect(links.at(-1)).toBe('https://fish.example/');
    expect(plainText).toContain('Hi Valued Guest\n\nPROMO CODE: SAVE15\n');
    expect(plainText).toContain('FEATURED DISHES:\n- Cod ($9.95)\n- Hake ($9.95)\n- Eel ($12.00)\n');
  });

  it('drops a promotion that the e-mail does not show', () => {
    const { primaryCtaUrl } = compileEmailCampaignHtml({ attribution: { promoCode: 'OLD' } });
    expect(primaryCtaUrl).not.toContain('promo=');
  });
});
