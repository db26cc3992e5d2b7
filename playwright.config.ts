import { defineConfig } from '@playwright/test';
import { PATIENCE_MS } from './test/patience.mts';

const port = Number(process.env.E2E_PORT) || 4471;

export default defineConfig({
  testDir: 'e2e',
  timeout: 60_000,
  expect: { timeout: PATIENCE_MS },
  workers: 2,
  reporter: [['list']],
  use: {
    baseURL: `http://127.0.0.1:${port}`,
    viewport: { width: 1280, height: 800 },
    launchOptions: {
      executablePath: process.env.CHROMIUM_PATH || '/usr/bin/chromium',
      // Otherwise nothing is printed without a screen, and nobody learns what a page does afterwards.
      args: ['--disable-print-preview'],
    },
    trace: 'retain-on-failure',
  },
  webServer: {
    command: `npx tsx e2e/server.ts ${port}`,
    url: `http://127.0.0.1:${port}/local/info`,
    reuseExistingServer: false,
    timeout: 60_000,
  },
});
