import { expect, test, type APIRequestContext, type Page } from '@playwright/test';

interface Mail {
  email: string;
  code: string;
}

async function codeFor(request: APIRequestContext, email: string): Promise<string> {
  const mails = (await (await request.get('/local/inbox.json')).json()) as Mail[];
  return mails.find((mail) => mail.email === email)?.code ?? '';
}

async function askForCode(page: Page, email: string) {
  await page.getByPlaceholder('Email address').fill(email);
  await page.getByRole('button', { name: 'Send Verification Code' }).click();
  await expect(page.getByText('Verify Your Email')).toBeVisible();
  await expect(page.getByRole('textbox').first()).toBeFocused();
}

test('an owner signs in, chooses where to work and signs out', async ({ page, request }) => {
  await page.goto('/');
  await askForCode(page, 'owner@demo.test');
  const code = await codeFor(request, 'owner@demo.test');

  await page.keyboard.type(code === '000000' ? '000001' : '000000');
  await expect(page.getByText('Invalid Code')).toBeVisible();
  await expect(page.getByRole('textbox').first()).toBeFocused();
  await page.keyboard.type(code);

  await page.getByRole('button', { name: 'Juniper & Salt' }).click();
  await page.getByRole('button', { name: 'Verify & Continue' }).click();
  await page.getByRole('radio', { name: 'Old Mill' }).click();
  await page.getByRole('button', { name: 'Continue to POS' }).click();
  await expect(page).toHaveURL(/\/pos$/);

  // The next morning: straight to work, in the same place.
  await page.goto('/');
  await expect(page.getByText('Juniper Old Mill')).toBeVisible();
  await expect(page).toHaveURL(/\/pos$/);

  await page.getByRole('tab', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByTestId('confirm').getByRole('button', { name: 'Logout' }).click();
  await expect(page.getByText('POS Login')).toBeVisible();
  await page.reload();
  await expect(page.getByText('POS Login')).toBeVisible();
});
