import { expect, type Locator, type Page, test } from '@playwright/test';
import { POS_TRAINING_MODULES } from '../components/tour/catalogue/modules';
import { openCounter } from './counter';

const LESSONS = 20;
/** What each lesson is about. */
const ELEMENTS = POS_TRAINING_MODULES.flatMap(({ steps }) => steps.map(({ targets }) => targets[0]));
const SIDEBAR_WIDTH = 112;

const tab = (page: Page, name: string) => page.getByTestId(`tab-${name}`).last();
const READS = /\/(rpc\/get_\w+|functions\/v1\/(stripe_config|connection_token)|auth\/.*)$/;

/** Whatever a page asks the backend to change from now on. */
function changesOf(page: Page): string[] {
  const changes: string[] = [];
  page.on('request', (request) => {
    const { pathname } = new URL(request.url());
    if (!['GET', 'HEAD', 'OPTIONS'].includes(request.method()) && !READS.test(pathname))
      changes.push(pathname);
  });
  return changes;
}

type Light = Awaited<ReturnType<Locator['boundingBox']>>;

/** The card moves with the light, away from the element of the lesson before. A tap that is down meanwhile is lost. */
async function findLight(page: Page, former: Light = null): Promise<Light> {
  let light: Light = null;
  await expect(async () => {
    light = await page.getByTestId('tour-spotlight').boundingBox();
    expect(light).not.toEqual(former);
    // It is on what the lesson is about, never on a button of the sidebar.
    expect(light?.x).toBeGreaterThan(SIDEBAR_WIDTH - 20);
  }).toPass();
  return light;
}

test.beforeEach(({ page, request }) => openCounter(page, request));

test('a newcomer walks through all lessons in the middle of a sale', async ({ page }) => {
  await page.getByRole('tab', { name: 'Dine-in' }).click();
  await page.getByPlaceholder('Table #').fill('7');
  for (const _ of [1, 2]) await page.getByRole('button', { name: /^Garlic Bread/ }).click();
  await expect(page.getByRole('button', { name: 'Charge $14.30' })).toBeVisible();

  await tab(page, 'settings').click();
  await page.getByRole('button', { name: 'Start Full Training (6 Modules)' }).click();
  const changes = changesOf(page);
  let light: Light = null;
  for (let lesson = 1; lesson <= LESSONS; lesson += 1) {
    await expect(page.getByText(`Step ${lesson} of ${LESSONS}`)).toBeVisible();
    const staysLit = ELEMENTS[lesson - 1] === ELEMENTS[lesson - 2];
    light = await findLight(page, staysLit ? null : light);
    await expect(page.getByTestId('pos-tour-exit-btn')).toBeInViewport({ ratio: 1 });
    await page.getByTestId('pos-tour-next-btn').click();
  }
  await expect(page.getByText('6 of 6 Modules Mastered')).toBeVisible();
  expect(changes).toEqual([]);
  await page.getByRole('button', { name: 'Go to POS Menu' }).click();
  await expect(page.getByRole('button', { name: 'Charge $14.30' })).toBeVisible();

  await tab(page, 'settings').click();
  await page.reload();
  await expect(page.getByText('6/6 Modules Mastered')).toBeVisible();
});

test('a lesson takes taps on its element alone, and goes on once a category was chosen', async ({ page }) => {
  await tab(page, 'settings').click();
  await page.getByTestId('training-orders-create').click();
  await findLight(page);
  await page.getByTestId('pos-tour-next-btn').click();
  await expect(page.getByText('TRY IT!')).toBeVisible();
  const bar = (await page.getByTestId('tour-spotlight').boundingBox())!;
  // Just below the bar, on the upper edge of a dish.
  await page.mouse.click(bar.x + 60, bar.y + bar.height - 7);
  await page.mouse.click(bar.x + 60, bar.y + bar.height + 40);

  await page.getByRole('button', { name: 'Category: All' }).click();
  await page.waitForTimeout(1200);
  await expect(page.getByText('Step 2 of 4')).toBeVisible();
  await page.getByRole('dialog').getByText('Pizza', { exact: true }).click();
  await expect(page.getByRole('button', { name: 'Category: Pizza' })).toBeVisible();
  await expect(page.getByText('Step 3 of 4')).toBeVisible();
  await findLight(page, bar);

  // The second tap would open the dish beneath.
  await page.getByTestId('pos-tour-exit-btn').dblclick();
  await expect(page.getByTestId('pos-guided-tour-overlay')).toBeHidden();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByText('No items in order')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Category: All' })).toBeVisible();
});

test('a double tap does what one does, and the keyboard reaches nothing beneath the card', async ({
  page,
}) => {
  await tab(page, 'settings').click();
  await page.getByTestId('training-payments').click();
  await expect(page.getByText('Step 1 of 3')).toBeVisible();
  const light = await findLight(page);
  // Round the whole page and on to the card again: the tabs of the register would come in between.
  for (let press = 0; press < 16; press += 1) {
    await page.keyboard.press('Tab');
    await expect(page.locator('[data-testid^="tab-"]:focus')).toHaveCount(0);
  }

  await page.getByTestId('pos-tour-next-btn').dblclick();
  await page.getByRole('button', { name: '+$10.00 Cash' }).dblclick();
  await expect(page.getByText('Step 2 of 3')).toBeVisible();
  await expect(page.getByRole('button', { name: '$10.00 Cash', exact: true })).toBeVisible();
  await page.getByRole('button', { name: '+$14.50 Card' }).click();
  await page.getByRole('button', { name: 'Process Payment' }).dblclick();
  await expect(page.getByText(/^Paid: /)).toBeVisible();

  await page.getByTestId('pos-tour-next-btn').click();
  await expect(page.getByText('Step 3 of 3')).toBeVisible();
  await findLight(page, light);
  await page.getByTestId('pos-tour-next-btn').dblclick();
  await page.waitForTimeout(500);
  await expect(page.getByText('Module Complete!')).toBeVisible();
});
