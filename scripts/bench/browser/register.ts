import { chromium, type Browser, type BrowserContextOptions, type Page } from '@playwright/test';
import { startBackend, type LocalBackend } from '../../../local-backend/server';
import { findChromium } from '../../setup.mjs';
import { fillBusyDay } from './busyDay';

const MANAGER = 'manager@demo.test';
const TABLET = { width: 1280, height: 800 };

export interface Register {
  url: string;
  db: LocalBackend['db'];
  /** The register as it is found in the morning: signed in, in a browser that remembers nothing else. */
  newPage: () => Promise<Page>;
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
    newPage: async () => (await browser.newContext(options)).newPage(),
    close: async () => {
      await browser.close();
      await backend.close();
    },
  };
}
