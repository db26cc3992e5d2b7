import { defineConfig } from '@playwright/test';

const port = Number(process.env.E2E_PORT) || 4471;

/** So long a slow computer may take for a single step, such as opening a page. */
const WAIT_MS = 30_000;
const TEST_MS = 300_000;

export default defineConfig({
  testDir: 'e2e',
  timeout: TEST_MS,
  expect: { timeout: WAIT_MS, toPass: { timeout: WAIT_MS } },
  workers: 2,
  reporter: [['list']],
  use: {
    baseURL: `http://127.0.0.1:${port}`,
    viewport: { width: 1280, height: 800 },
    actionTimeout: WAIT_MS,
    navigationTimeout: WAIT_MS,
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH || '/usr/bin/chromium',
      // Otherwise nothing is printed without a screen, and nobody learns what a page does afterwards.
      args: ['--disable-print-preview'],
    },
    // Its pictures take as much of the processor as half of the tests; the pages themselves are still in it.
    trace: { mode: 'retain-on-failure', screenshots: false },
  },
  webServer: {
    command: `node --import tsx e2e/server.ts ${port}`,
    url: `http://127.0.0.1:${port}/local/info`,
    reuseExistingServer: false,
    timeout: TEST_MS,
  },
});
