import { expect, type Route, test } from '@playwright/test';
import { openCounter, readPaidOrder } from './counter';

test.use({ viewport: { width: 1024, height: 600 } });

test('on a small tablet and after a bad start, a guest pays with the second card', async ({
  page,
  request,
}) => {
  const refuse = (route: Route) => route.fulfill({ status: 503, json: {} });
  await page.route('**/functions/v1/connection_token', refuse, { times: 1 });
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
  // The reader is back without anybody doing anything.
  await openCounter(page, request);

  await press(/^Tomato Basil Soup/);
  await press('Charge $8.25');
  await press('Keyed-In Card');
  await page.getByLabel('Enter Amount to Charge').fill('3');
  await expect(page.getByPlaceholder('Card number')).toBeInViewport({ ratio: 1 });
  await press('Succeeds');
  await press(/^Process Payment/);

  await press('Card (Terminal)');
  await press(/^Charge/);
  await press('No tip');
  await press('Tap a card that is declined');
  const reason = page.getByRole('dialog').getByText('Your card was declined.');
  await expect(reason).toHaveCount(2);
  await expect(reason).toHaveCount(1);
  await page.waitForTimeout(1000);
  await expect(reason).toBeVisible();
  await press(/^Charge/);
  await press(/^18%/);
  await press('Tap a good card');

  // The reader's dialog, which may still be open, has such a button, too.
  await page.getByTestId('payment').getByRole('button', { name: 'Close' }).click();
  await expect(page.getByText(/^Already charged: \$3\.00 .*, \$6\.20 /)).toBeVisible();
  await press('Keep Payment');
  await press('Process Payment');
  const notice = page.getByText(/^Order #\d+ • Total/);
  const order = await readPaidOrder(page, request, (await notice.textContent())?.split(' ')[1] ?? '');
  expect(order).toMatchObject({ total: 920, tip: 95 });

  // An unpaid delivery has the most that can be done with it.
  await page.getByRole('tab', { name: 'Orders', exact: true }).click();
  // Newer orders of other tests may have moved it to the next page.
  await page.getByPlaceholder(/^Search by order/).fill('500');
  const row = page.getByTestId('order-500');
  await row.scrollIntoViewIfNeeded();
  await expect(row.getByRole('button')).toHaveCount(5);
  await expect(row.getByRole('button').last()).toBeInViewport({ ratio: 1 });
});

test('on the smallest tablet, all buttons of a cash sale are in sight', async ({ page, request }) => {
  await page.setViewportSize({ width: 960, height: 528 });
  await openCounter(page, request);
  const press = async (name: string | RegExp) => {
    const button = page.getByRole('button', { name }).last();
    await expect(button).toBeInViewport({ ratio: 1 });
    await button.click();
  };
  await page.getByText('Tomato Basil Soup').click();
  await press('Charge $8.25');
  // The change of the second one takes six kinds of bills and coins.
  for (const received of ['5', '45.66']) {
    await press('Cash');
    await page.getByRole('dialog').getByRole('textbox').fill(received);
    await press(/^Confirm/);
  }
  await press('Process Payment');
  await press('Done / Next Order');
});
