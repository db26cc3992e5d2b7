import { type APIRequestContext, type Browser, expect, type Page, test } from '@playwright/test';

/** One for each worker: a new sign-in code ends the one before. */
const EMAILS = ['manager@demo.test', 'cashier@demo.test'];

/** A register at one of the demonstration's locations, as this person opens it. */
export async function openRegister(
  page: Page,
  request: APIRequestContext,
  email: string,
  location: string,
): Promise<void> {
  await page.goto('/');
  await page.getByPlaceholder('Email address').fill(email);
  await page.getByRole('button', { name: 'Send Verification Code' }).click();
  await expect(page.getByText('Verify Your Email')).toBeVisible();
  const mails = (await (await request.get('/local/inbox.json')).json()) as { email: string; code: string }[];
  await page.keyboard.type(mails.find((mail) => mail.email === email)?.code ?? '');
  await page.getByRole('radio', { name: location }).click();
  await page.getByRole('button', { name: 'Continue to POS' }).click();
  await expect(page.getByTestId('product-grid')).toBeVisible();
}

/** A register that is at work at the first location of the demonstration, with its card reader connected. */
export async function openCounter(page: Page, request: APIRequestContext): Promise<void> {
  await openRegister(page, request, EMAILS[test.info().parallelIndex % EMAILS.length], 'Riverside');
  await expect(page.getByTestId('customer-display')).toBeVisible();
}

/** Another browser, at which the same person works. */
export async function openSecondRegister(browser: Browser, page: Page): Promise<Page> {
  const storageState = await page.context().storageState();
  const second = await (await browser.newContext({ storageState, viewport: page.viewportSize() })).newPage();
  await second.goto('/');
  return second;
}

interface Charge {
  id: number;
  payment_method: string;
  amount: number;
  refunded: number;
  status: string;
  processor_transaction_id: string | null;
}

interface RecordedOrder {
  status: string;
  payment_status: string;
  fulfillment_type: string;
  table_number: number | null;
  delivery_address: string | null;
  scheduled_time: string | null;
  subTotal: number;
  salesTax: number;
  delivery_fee: number;
  tip: number;
  total: number;
  charges: Charge[];
  orderItems: { name: string; quantity: number; subTotal: number }[];
}

interface Intent {
  id: string;
  held: number;
  captured: number;
  refunded: number;
}

/** The order as the backend recorded it. Its cards must hold exactly what its charges say, and nothing else is open. */
export async function readPaidOrder(page: Page, request: APIRequestContext, code: string) {
  const stored = await page.evaluate(() => ({
    token: JSON.parse(localStorage.getItem('sb-127-auth-token') ?? '{}').access_token as string,
    openCards: Object.keys(localStorage).filter((key) => key.startsWith('open-card-intent:')),
  }));
  expect(stored.openCards).toEqual([]);

  const answer = await request.get('/rest/v1/orders', {
    params: {
      select: '*,charges(*),orderItems(*)',
      number: `eq.${code.replace(/\D/g, '')}`,
      location_id: 'eq.1',
    },
    headers: { apikey: 'local-anonymous-key', authorization: `Bearer ${stored.token}` },
  });
  const [order] = (await answer.json()) as RecordedOrder[];
  order.charges.sort((one, other) => one.id - other.id);
  const { intents } = (await (await request.get('/payments-stand-in/ledger')).json()) as {
    intents: Intent[];
  };
  for (const { processor_transaction_id: intentId, amount, refunded: returned } of order.charges.filter(
    (c) => c.payment_method !== 'cash',
  )) {
    const { held, captured, refunded } = intents.find(({ id }) => id === intentId) ?? {};
    expect((held ?? 0) + (captured ?? 0) - (refunded ?? 0)).toBe(amount - returned);
  }
  expect(order.charges.reduce((cents, { amount }) => cents + amount, 0)).toBe(order.total);
  return order;
}
