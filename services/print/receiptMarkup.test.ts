import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest';
import { setActiveLanguageStatic } from '../../app/i18n/activeLanguage';
import { ensureLocaleLoaded } from '../../app/i18n/dictionaries';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import { nodeTcp, startTestPrinter } from '../../test/testPrinter';
import type { ReceiptOrderRecord } from '../receiptOrder';
import { DRAWER_KICK, stripMarkupToPlainText } from './markup';
import { PrintService } from './PrintService';
import { buildOrderReceiptMarkup } from './receipt/customerReceipt';
import { buildKitchenTicketMarkup } from './receipt/kitchenTicket';

beforeEach(() => setActiveStoreTimeZone('UTC'));

const RESTAURANT = {
  name: 'Chez René',
  phone: '555 010 0100',
  address: { street: '12 Harbor Rd', city: 'Portland', state: 'ME', postcode: '04101' },
};

const DELIVERY: ReceiptOrderRecord = {
  number: 1042,
  createdAt: '2027-01-15T17:05:00Z',
  customerName: 'Zoë',
  customerPhone: '+15550100123',
  fulfillment_type: 'Delivery',
  deliveryAddress: { formatted: '12 Elm St', apt: '2' },
  assignment: { driver: { name: 'Léa' } },
  notes: 'Ring twice',
  _amountsInCents: true,
  items: [
    {
      quantity: 2,
      name: 'Crème brûlée',
      price: 850,
      modifiers: [
        'To share',
        { name: 'Sugar', quantity: 2 },
        { name: 'Sauce', items: [{ title: 'Vanilla' }, {}] },
      ],
    },
    { name: 'Fries', price: 395, instructions: 'no salt' },
  ],
  subtotal: 2095,
  tax: 168,
  deliveryFee: 400,
  processing_fee_cents: 99,
  discount: 250,
  tip: 500,
  totalAmount: 3012,
  charges: [
    { status: 'succeeded', payment_method: 'cash', data: { received_cents: 4000, change_cents: 988 } },
  ],
};

const paperOf = (order: ReceiptOrderRecord, lineWidth = 42) =>
  stripMarkupToPlainText(buildOrderReceiptMarkup(order, RESTAURANT, { lineWidth }).markup, lineWidth);

const thin = '-'.repeat(42);
const thick = '='.repeat(42);

describe('the customer receipt', () => {
  test('of a paid delivery', () => {
    expect(paperOf(DELIVERY).split('\n')).toEqual([
      '                Chez René',
      '    12 Harbor Rd, Portland, ME, 04101',
      '           Tel: (555) 010-0100',
      thick,
      '          ORDER #1042 (DELIVERY)',
      thin,
      'Date:                  01/15/2027 05:05 PM',
      'Customer:                              Zoë',
      'Phone:                      (555) 010-0123',
      'Payment:                              CASH',
      'Payment Status:                       PAID',
      'Address: 12 Elm St, 2',
      'Driver:                                Léa',
      'Notes: Ring twice',
      thin,
      '2x Crème brûlée                     $17.00',
      '  + To share',
      '  + 2x Sugar',
      '  + Vanilla',
      '1x Fries                             $3.95',
      '  * Note: no salt',
      thin,
      'Subtotal:                           $20.95',
      'Sales Tax:                           $1.68',
      'Delivery Fee:                        $4.00',
      'Processing Fee:                      $0.99',
      'Discount:                           -$2.50',
      'Tip:                                 $5.00',
      thick,
      'TOTAL:                              $30.12',
      'Cash Received:                      $40.00',
      'Change Back:                         $9.88',
      '               *** PAID ***',
      thick,
      '        Thank You for Your Order!',
    ]);
  });

  test('of a walk-in in dollars, without what nobody needs', () => {
    const order = {
      id: 7,
      created_at: '2027-01-15T17:05:00Z',
      fulfillmentType: 'dine-in',
      tableNumber: 4,
      deliveryAddress: '1 Oak St',
      paymentMethod: 'card',
      orderItems: [{ quantity: 3, title: 'Tea', unit_price: 3.333 }],
      subTotal: '9.99',
      processingFeeCents: 30,
      total: 10.29,
    };
    expect(paperOf(order, 32).split('\n').slice(3)).toEqual([
      '='.repeat(32),
      '  ORDER #7 (DINE-IN (TABLE 4))',
      '-'.repeat(32),
      'Date:        01/15/2027 05:05 PM',
      'Customer:          Walk-in Guest',
      'Payment:                    CARD',
      'Payment Status:  PENDING PAYMENT',
      '-'.repeat(32),
      '3x Tea                     $9.99',
      '-'.repeat(32),
      'Subtotal:                  $9.99',
      'Sales Tax:                 $0.00',
      'Processing Fee:            $0.30',
      '='.repeat(32),
      'TOTAL:                    $10.29',
      '='.repeat(32),
      '   Thank You for Your Order!',
    ]);
  });

  describe('tells the driver what to collect', () => {
    afterEach(() => setActiveLanguageStatic('en'));

    it.each([
      ['en', 42, '*** PAYMENT PENDING - COLLECT $106.00 ***'],
      ['en', 32, '*** PAYMENT PENDING\nCOLLECT $106.00 ***'],
      ['fr', 42, '*** PAIEMENT EN ATTENTE\nENCAISSER $106.00 ***'],
    ])('in %s on %i columns, never breaking the amount', async (language, columns, banner) => {
      await ensureLocaleLoaded('fr');
      setActiveLanguageStatic(language);
      const paper = paperOf({ ...DELIVERY, charges: [], totalAmount: 10600 }, columns);
      expect(paper.replace(/^ +/gm, '')).toContain(`\n${banner}\n`);
    });
  });

  test.each([
    [
      'refunded',
      { charges: [{ status: 'refunded', payment_method: 'cash', refunded: 3012 }] },
      ['*** REFUNDED ***'],
    ],
    [
      'refunded in part',
      { charges: [{ status: 'partially-refunded', payment_method: 'card', amount: 3012, refunded: 500 }] },
      [`Refunded:${' '.repeat(27)}-$5.00`, '*** PAID ***'],
    ],
    ['cancelled before it was paid', { charges: [], status: 'cancelled' }, []],
  ])('asks for no money for a delivery that was %s', (_name, change, banner) => {
    const paper = paperOf({ ...DELIVERY, ...change }).split('\n');
    const below = paper.slice(paper.findIndex((line) => line.startsWith('TOTAL')) + 1, -2);
    expect(below.map((line) => line.trim())).toEqual(banner);
  });

  test('nothing that people type acts as markup', () => {
    const typed = `Bob <b>[R]x\n[C]y${DRAWER_KICK}`;
    const shown = 'Bob <b>[R]x [C]ypú';
    const order = { ...DELIVERY, customerName: typed, notes: typed, items: [{ name: typed, notes: typed }] };
    const lines = paperOf(order).split('\n');
    expect(lines).toHaveLength(paperOf({ ...order, customerName: 'A' }).split('\n').length);
    expect(lines).toContain(`Notes: ${shown}`);
    expect(lines).toContain(`  * Note: ${shown}`);
    expect(lines.filter((line) => line.includes(shown))).toHaveLength(4);
  });
});

test('the kitchen reads what to cook, and no prices', () => {
  const items = [
    {
      quantity: 2,
      name: 'Pizza',
      price: 1800,
      modifiers: [
        { name: 'Olives', quantity: 2 },
        { name: 'Sauce', items: [{ name: 'Hot' }] },
      ],
    },
    { item: { name: 'Fries' }, special_instructions: 'no salt' },
  ];
  const markup = buildKitchenTicketMarkup({ number: 7, type: 'pickup', notes: 'Allergy!', items }, null, 32);
  const rule = '-'.repeat(32);
  expect(
    stripMarkupToPlainText(markup, 32)
      .replace(/\d\d:\d\d [AP]M/, '12:00 PM')
      .split('\n'),
  ).toEqual([
    '      ** KITCHEN TICKET **',
    '          MAIN KITCHEN',
    '='.repeat(32),
    '            ORDER #7',
    '           [ PICKUP ]',
    'Time:                   12:00 PM',
    'Guest:             Walk-in Guest',
    'Notes: Allergy!',
    '='.repeat(32),
    '2x Pizza',
    '   >> 2x Olives',
    '   >> Sauce',
    rule,
    '1x Fries',
    '   ** NOTE: no salt **',
    rule,
  ]);
});

describe('the cash drawer', () => {
  const cash = { status: 'succeeded', payment_method: 'cash' };
  const card = { status: 'succeeded', payment_method: 'card_present' };

  it.each([
    ['opens for cash', [cash], undefined, true, true],
    ['stays shut for a card', [card], undefined, true, false],
    ['stays shut for a split payment', [cash, card], undefined, true, false],
    ['stays shut for a reprint', [cash], { kickDrawer: false }, true, false],
    ['stays shut where it is opened by hand', [cash], undefined, false, false],
    ['opens on demand', [card], { kickDrawer: true }, false, true],
  ])('%s', async (_name, charges, options, autoOpenCashDrawer, opens) => {
    const printer = await startTestPrinter();
    const service = new PrintService(async () => nodeTcp);
    await service.saveSettings({ ip: printer.host, port: printer.port, autoOpenCashDrawer });

    const result = await service.printOrderMarkup({ ...DELIVERY, charges }, RESTAURANT, options);

    expect(result).toMatchObject({ success: true, job: { title: 'Customer Receipt #1042' } });
    await vi.waitFor(() => expect(printer.jobs[0]).toContain('Thank You'));
    expect(printer.jobs[0]?.includes(DRAWER_KICK)).toBe(opens);
    printer.close();
  });
});

test('a document that cannot be laid out is a failed print, not a crash', async () => {
  const broken = Object.defineProperty({}, 'items', {
    get: () => {
      throw new Error('Unreadable order');
    },
  });
  await expect(new PrintService(async () => null).printKitchenTicket(broken)).resolves.toEqual({
    success: false,
    sentPhysical: false,
    error: 'Unreadable order',
  });
});
