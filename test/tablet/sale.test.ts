import { expect, test, vi } from 'vitest';
import { plainText, readTicket } from '../../local-backend/local/ticket';
import { testBackend } from '../../local-backend/testing';
import { exportScript } from './bundle';
import { personAt } from './person';
import { startTablet } from './tablet';

const EMAIL = 'manager@demo.test';

test('a tablet signs in, sells a dish for cash and prints the receipt', async () => {
  const [script, { url, codeFor }] = await Promise.all([exportScript(), testBackend()]);
  const tablet = startTablet(script, url);
  const { see, tap, type, switchOn } = personAt(tablet);

  await type('Email address', EMAIL);
  await tap('Send Verification Code');
  await see('Verify Your Email');
  const digits = codeFor(EMAIL)?.split('') ?? [];
  for (const [at, digit] of digits.entries()) await type(`Verify Your Email ${at + 1}`, digit);
  await tap('Juniper Riverside');
  await tap('Continue to POS');
  await see('Garlic Bread');

  await tap('Settings');
  await type('Printer IP Address', '127.0.0.1');
  await switchOn('Auto-Print Receipts');
  await tap('Save');

  await tap('Menu');
  await tap('Pickup');
  await tap('Garlic Bread');
  await tap('Charge $');
  await tap('Cash');
  await type('Cash Received from Customer', '20');
  await tap('Confirm');
  await tap('Process Payment');
  await tap('Done / Next Order');
  await see('No items in order');

  await vi.waitFor(() => expect(plainText(readTicket(tablet.printed()))).toMatch(/Garlic Bread.*7\.15/s));
  expect(tablet.failures).toEqual([]);
});
