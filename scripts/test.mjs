// npm test: everything that must hold before a change lands, quickest first.
import { ensurePackages, findChromium, run } from './setup.mjs';
import { ensureWebApp } from './web.mjs';

ensurePackages();
const chromium = findChromium();
if (!chromium) {
  console.error('The browser tests need Chromium: install it, or name its path in CHROMIUM_PATH.');
  process.exit(1);
}

// Windows starts the commands in node_modules/.bin through a shell only.
const step = (title, program, ...args) => {
  console.log(`\n=== ${title}`);
  run(process.execPath, [`node_modules/${program}`, ...args], {
    env: { ...process.env, CHROMIUM_PATH: chromium },
  });
};

step('Format', 'oxfmt/bin/oxfmt', '--check', '.');
step('Types and lint', 'oxlint/bin/oxlint');
step('Unused code', 'knip/bin/knip.js');
step('Unit and backend tests', 'vitest/vitest.mjs', 'run');
console.log('\n=== Web build');
ensureWebApp();
step('Browser tests', '@playwright/test/cli.js', 'test');
