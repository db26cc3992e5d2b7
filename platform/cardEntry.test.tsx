import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { CardField, confirmCardPayment } from './cardEntry';
import { configureLocalBackend } from './localBackend';

const sent: string[] = [];

async function answer({ pathname }: URL, init?: { body?: string }) {
  if (pathname === '/local/info') return Response.json({ local: true });
  sent.push(init?.body ?? '');
  return pathname.endsWith('/payment-method')
    ? Response.json({ id: 'pm_1', card: { country: 'US' } })
    : Response.json({ payment_intent: { id: 'pi_1', status: 'requires_capture' } });
}

afterEach(() => {
  vi.unstubAllGlobals();
  sent.length = 0;
});

test.each([
  ['4242424242424242', true, { paymentIntent: { id: 'pi_1', status: 'RequiresCapture' } }],
  ['5555555555554444', false, { error: { message: 'Your card details are incomplete.' } }],
])('card %s: complete and charged %s', async (number, isTestCard, result) => {
  vi.stubGlobal('fetch', answer);
  configureLocalBackend({ baseUrl: 'http://localhost:1', accessToken: async () => 'user' });
  const onChange = vi.fn();
  render(<CardField onChange={onChange} />);
  await userEvent.type(screen.getByPlaceholderText('Card number'), number);
  await userEvent.type(screen.getByPlaceholderText('MM/YY'), '1230');
  await userEvent.type(screen.getByPlaceholderText('CVC'), '123');
  await userEvent.type(screen.getByPlaceholderText('ZIP'), '94103');

  expect(onChange).toHaveBeenLastCalledWith(isTestCard);
  expect(await confirmCardPayment('pi_1_secret_2')).toMatchObject(result);
  // A real card's number must never leave the page.
  expect(sent.some((body) => body.includes(number))).toBe(isTestCard);
});
