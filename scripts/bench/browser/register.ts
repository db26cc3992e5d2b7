import { chromium, type Browser, type BrowserContextOptions, type Page } from '@playwright/test';
import { startBackend, type LocalBackend } from '../../../local-backend/server';
import { findChromium } from '../../setup.mjs';
import { fillBusyDay } from './busyDay';

const MANAGER = 'manager@demo.test';
const TABLET = { width: 1280, height: 800 };

/** How many times slower than this computer a cheap tablet is taken to be. */
export const SLOW_TABLET = 4;

export interface Register {
  url: string;
  db: LocalBackend['db'];
  /**
   * The register as it is found in the morning: signed in, in a browser that remembers nothing else; on a computer so
   * many times slower than this one.
   */
  newPage: (slowdown?: number) => Promise<Page>;
  close: () => Promise<void>;
}

async function signIn(browser: Browser, { url, codeFor }: LocalBackend) {
  const page = await browser.newPage({ viewport: TABLET });
  await page.goto(url);
  await page.getByPlaceholder('Email address').fill(MANAGER);
  await page.getByRole('button', { name: 'Send Verification Code' }).click();
  await page.getByText('Verify Your Email').waitFor();
  await page.keyboard.type(codeFor(MANAGER) ?? '');
  await page.getByRole('radio', { name: 'Riverside' }).click();
  await page.getByRole('button', { name: 'Continue to POS' }).click();
  await page.getByTestId('product-grid').waitFor();
  // The menu and the orders are kept on the device soon after they came.
  await page.waitForTimeout(2000);
  const state = await page.context().storageState();
  await page.close();
  return state;
}

/** The exported app in a browser, over a restaurant of its own with a busy day. */
export async function openRegister(webRoot: string): Promise<Register> {
  const backend = await startBackend({ port: 0, seed: true, webRoot, log: () => {} });
  await fillBusyDay(backend.db);
  const browser = await chromium.launch({ executablePath: findChromium() ?? undefined });
  const storageState = await signIn(browser, backend);
  const options: BrowserContextOptions = { viewport: TABLET, storageState };
  return {
    url: backend.url,
    db: backend.db,
    async newPage(slowdown = 1) {
      const context = await browser.newContext(options);
      const page = await context.newPage();
      const devTools = await context.newCDPSession(page);
      await devTools.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
      return page;
    },
    close: async () => {
      await browser.close();
      await backend.close();
    },
  };
}
