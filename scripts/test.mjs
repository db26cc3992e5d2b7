// npm test: everything that must hold before a change lands, quickest first.
import { ensurePackages, findChromium, run } from './setup.mjs';
import { ensureWebApp } from './web.mjs';

ensurePackages();
const chromium = findChromium();
if (!chromium) {
  console.error('The browser tests need Chromium: install it, or name its path in CHROMIUM_PATH.');
  process.exit(1);
}

const step = (title, command, args) => {
  console.log(`\n=== ${title}`);
  run('npx', ['--no-install', command, ...args], { env: { ...process.env, CHROMIUM_PATH: chromium } });
};

step('Format', 'oxfmt', ['--check', '.']);
step('Types and lint', 'oxlint', []);
step('Unused code', 'knip', []);
step('Unit and backend tests', 'vitest', ['run']);
console.log('\n=== Web build');
ensureWebApp();
step('Browser tests', 'playwright', ['test']);
