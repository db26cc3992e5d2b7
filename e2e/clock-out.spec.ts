import { randomUUID } from 'node:crypto';
import { type APIRequestContext, expect, type Page, test } from '@playwright/test';
import { openSecondRegister } from './counter';

/** Nobody else works there, so all its open orders are those of this test. */
const CASA_VERANO = { business_id: 2, location_id: 3 };
const EMAIL = 'taqueria@demo.test';
const TACO_CENTS = 1000;

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).first().click();

async function openRegister(page: Page, request: APIRequestContext) {
  await page.goto('/');
  await page.getByPlaceholder('Email address').fill(EMAIL);
  await press(page, 'Send Verification Code');
  await expect(page.getByText('Verify Your Email')).toBeVisible();
  const mails = (await (await request.get('/local/inbox.json')).json()) as { email: string; code: string }[];
  await page.keyboard.type(mails.find(({ email }) => email === EMAIL)?.code ?? '');
  await expect(page.getByTestId('product-grid')).toBeVisible();
}

/** Asks the backend what the register would ask. */
async function backendOf(page: Page, request: APIRequestContext) {
  const token = await page.evaluate<string>(
    () => JSON.parse(localStorage.getItem('sb-127-auth-token') ?? '{}').access_token,
  );
  return async <Answer>(method: string, path: string, data?: object): Promise<Answer> => {
    const headers = {
      apikey: 'local-anonymous-key',
      authorization: `Bearer ${token}`,
      'x-idempotency-key': randomUUID(),
    };
    const answer = await request.fetch(path, { method, data, headers });
    const text = await answer.text();
    expect(answer.ok(), text).toBe(true);
    return JSON.parse(text || 'null');
  };
}

test('somebody goes home in mid-service and disturbs nobody', async ({ page, request, browser }) => {
  await openRegister(page, request);
  const ask = await backendOf(page, request);
  const place = async (payload = {}) => {
    const items = [{ name: 'Taco', quantity: 1, price: TACO_CENTS }];
    const p_payload = { ...CASA_VERANO, status: 'pending', fulfillment_type: 'pickup', items, ...payload };
    const call = { p_payload, p_idempotency_key: randomUUID() };
    return ask<{ id: number; number: number }>('POST', '/rest/v1/rpc/create_pos_order_idempotent', call);
  };
  const payInCash = ({ id }: { id: number }) =>
    ask('POST', '/functions/v1/checkout', {
      ...CASA_VERANO,
      order_id: id,
      cash_payments: [{ amount: TACO_CENTS }],
    });

  await ask('PATCH', '/rest/v1/orders?location_id=eq.3&closed=eq.false', { closed: true });
  const paid = await place();
  await payInCash(paid);
  await ask('PATCH', `/rest/v1/orders?id=eq.${paid.id}`, { status: 'ready' });
  const payLater = await place();
  const tomorrow = await place({ scheduled_time: new Date(Date.now() + 24 * 3_600_000).toISOString() });
  await payInCash(tomorrow);
  const onTheRoad = await place({ fulfillment_type: 'delivery', delivery_address: '1 Main St' });
  const [driver] = await ask<{ id: number }[]>(
    'GET',
    '/rest/v1/driver_profiles?assigned_business_id=eq.2&select=id',
  );
  const { shift_id: driverShift } = await ask<{ shift_id: number }>(
    'POST',
    '/rest/v1/rpc/assign_delivery_driver',
    { p_order_id: onTheRoad.id, p_driver_id: driver.id },
  );
  const readDriverShift = () =>
    ask(
      'GET',
      `/rest/v1/driver_shifts?id=eq.${driverShift}&select=total_deliveries,total_cash_orders_collected_cents`,
    );
  const collected = await readDriverShift();
  // A keyed-in card is held until the order is done.
  await press(page, /^Agua Mineral|^Horchata/);
  await press(page, /^Charge/);
  await press(page, 'Keyed-In Card');
  await press(page, /^Remaining Amount/);
  await press(page, 'Succeeds');
  await press(page, /^Process Payment \(/);
  await press(page, 'Process Payment');
  const notice = page.getByText(/^Order #\d+ • Total/);
  const held = { number: Number(/#(\d+)/.exec((await notice.textContent()) ?? '')?.[1]) };

  const other = await openSecondRegister(browser, page);
  await openTab(other, 'Orders');
  const stateOf = ({ number }: { number: number }) => other.getByTestId(`order-${number}`);
  const expectStillOpen = async () => {
    for (const order of [payLater, tomorrow, onTheRoad, held]) {
      await expect(stateOf(order)).toContainText(/Pending|Unpaid/);
    }
  };
  await openTab(page, 'Settings');
  const clockOut = async (button: string) => {
    await press(page, 'Clock In');
    await press(page, 'Clock Out');
    await expect(page.getByText(/^You have 5 open orders/)).toBeVisible();
    await page.getByRole('alert').getByRole('button', { name: button }).click();
    await expect(page.getByTestId('daily-report')).toBeVisible();
  };

  await clockOut('Clock Out');
  await press(page, 'Close');
  await expect(stateOf(paid)).toContainText('Ready');
  await expectStillOpen();

  await clockOut('Mark All Done & Close');
  await expect(page.getByText('4 orders stay open')).toBeVisible();
  await expect(stateOf(paid)).toContainText('Done');
  await expectStillOpen();
  expect(await readDriverShift()).toEqual(collected);
  await other.context().close();
});
