import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerWith } from '../app/data/testing';
import { setActiveLanguageStatic } from '../app/i18n/activeLanguage';
import { ensureLocaleLoaded, getExtraTexts, getLocaleDictionaries } from '../app/i18n/dictionaries';
import { setCurrentTenantScope } from '../app/utils/authStorage';
import { stripMarkupToPlainText } from '../services/print/markup';
import { printService } from '../services/print/PrintService';
import { buildOrderReceiptMarkup } from '../services/print/receipt/customerReceipt';
import { buildKitchenTicketMarkup } from '../services/print/receipt/kitchenTicket';
import type { ReceiptOrderRecord } from '../services/receiptOrder';
import { buildCanonicalSalesReport } from '../services/reportRules';
import { reportService } from '../services/ReportService';

vi.mock('../app/services/supabase/client', async () => (await import('../app/data/testing')).recordingClient);

// What people have typed is figures here, so that every word on the paper is the register's own.
const PLACE = { name: '1', address: '2', phone: '+18025550171' };
const charges = ['cash', 'card-present', 'keyed-in', 'card-ui'].map((payment_method) => ({
  payment_method,
  amount: 500,
  status: 'succeeded',
  refunded: 100,
}));
const delivery: ReceiptOrderRecord = {
  number: 7,
  fulfillment_type: 'delivery',
  customerName: '3',
  customerPhone: '4',
  deliveryAddress: '5',
  driverName: '6',
  notes: '7',
  deliveryFee: 1,
  serviceFee: 1,
  processing_fee_cents: 1,
  discount: 1,
  tip: 1,
  items: [{ quantity: 1, name: '8', price: 850, modifiers: ['9'], instructions: '10' }, { price: 100 }],
};

async function slips(): Promise<string[]> {
  const orders = [
    { ...delivery, charges: charges.slice(0, 1) },
    ...[delivery, { fulfillment_type: 'dine-in', tableNumber: 4 }, { charges }],
  ];
  const statement = { hasShift: true, driverName: '6', baseHourlyPay: 1, orders: charges };
  const vehicles = ['car', 'bicycle', 'scooter'].map((vehicleType) => ({ ...statement, vehicleType }));
  return [
    ...orders.map((order) => buildOrderReceiptMarkup(order, PLACE).markup),
    buildKitchenTicketMarkup(delivery, null, 42),
    printService.buildReportMarkup(buildCanonicalSalesReport([{ status: 'cancelled', total: 1 }], charges))
      .markup,
    printService.buildReportMarkup(await reportService.generateShiftReport(2)).markup,
    ...[...vehicles, {}].map((driver) => printService.buildDriverRapportMarkup(driver).markup),
    printService.buildDriversReportMarkup([{}, {}], PLACE, { period: '11' }).markup,
    printService.buildDeliveryAuditMarkup({ rows: [{ completionSource: 'pos_kds_done' }] }),
  ].map((markup) => stripMarkupToPlainText(markup));
}

const wordsIn = (texts: unknown): string[] =>
  typeof texts === 'string'
    ? wordsOf(texts.replaceAll(/{{.*?}}/g, ''))
    : Object.values(Object(texts)).flatMap(wordsIn);

const wordsOf = (text: string) => text.toLowerCase().match(/\p{L}{3,}/gu) ?? [];

beforeEach(() => {
  answerWith(() => []);
  setCurrentTenantScope({ businessId: 1, locationId: 2, activeRestaurant: null });
});
afterEach(() => {
  setActiveLanguageStatic('en');
});

it.each([
  ['es', /\s:/],
  ['fr', /[^\s\d]:/],
] as const)(
  'paper in "%s" holds no word of the code, and no colon of another language',
  async (language, wrongColon) => {
    await ensureLocaleLoaded(language);
    setActiveLanguageStatic(language);
    const known = new Set([getLocaleDictionaries()[language], getExtraTexts()[language]].flatMap(wordsIn));
    const lines = (await slips()).join('\n').split('\n');
    expect(lines.flatMap(wordsOf).filter((word) => !known.has(word))).toEqual([]);
    expect(lines.filter((line) => wrongColon.test(line))).toEqual([]);
  },
);
