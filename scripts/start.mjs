// npm start: the register in the browser, with its backend and a demonstration restaurant, on any computer with Node.js.
import { ensurePackages } from './setup.mjs';
import { ensureWebApp } from './web.mjs';

ensurePackages();
ensureWebApp();
await import('tsx');
await import('../local-backend/main.ts');
