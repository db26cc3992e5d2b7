import { expect, type Locator, test } from '@playwright/test';
import { openCounter } from './counter';

const BAR = 48;

test("nothing that staff press lies beneath the tablet's own buttons", async ({ page, request }) => {
  const tablet = await page.context().newCDPSession(page);
  await tablet.send('Emulation.setSafeAreaInsetsOverride', { insets: { top: 24, bottom: BAR } });
  await openCounter(page, request);
  const edge = (page.viewportSize()?.height ?? 0) - BAR;
  /** Close above them: the room is left free once, not by the page and again by what stands on it. */
  const expectAtEdge = (button: Locator) =>
    expect(async () => {
      const { y, height } = (await button.boundingBox()) ?? { y: NaN, height: NaN };
      expect(edge - y - height).toBeGreaterThanOrEqual(0);
      expect(edge - y - height).toBeLessThan(BAR);
    }).toPass();

  await expectAtEdge(page.getByRole('button', { name: 'Cancel' }));
  await page.getByText('Loaded Nachos').click();
  await expectAtEdge(page.getByRole('button', { name: 'Save & Add' }));
  await page.getByRole('button', { name: 'Save & Add' }).click();
  await page.getByText('Delivery', { exact: true }).click();
  await page.getByText('Later', { exact: true }).click();
  await expectAtEdge(page.getByRole('button', { name: 'Set Fulfillment Time' }));
  // While it is still opening, it neither has its role nor listens.
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();
  for (const tab of ['Orders', 'Dispatch']) {
    await page.getByRole('tab', { name: tab }).click();
    await expectAtEdge(page.getByRole('button', { name: 'Next' }));
  }
});
