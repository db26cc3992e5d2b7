import { beforeEach, expect, it } from 'vitest';
import { clearReaderDisplay, retrievePaymentIntent, setReaderDisplay } from './payments';
import { sdk, startRegister, useDevice } from './testing';
import { showConnected, showDisconnected } from './view';

const cart = { currency: 'USD', tax: 12.4, total: -5, lineItems: [] };

beforeEach(() => {
  startRegister();
  useDevice.setState({ isInitialized: true });
});

it('shows the cart only on a connected reader with a screen', async () => {
  showConnected({ deviceType: 'stripeM2' });
  expect(await setReaderDisplay(cart)).toEqual({ skipped: true });
  expect(await clearReaderDisplay()).toEqual({ skipped: true });

  showConnected({ deviceType: 'wisePosE' });
  expect(await setReaderDisplay(cart)).toEqual({});
  expect(sdk.setReaderDisplay).toHaveBeenCalledExactlyOnceWith({
    currency: 'usd',
    tax: 12,
    total: 0,
    lineItems: [],
  });
  sdk.clearReaderDisplay.mockRejectedValueOnce(new Error('Lost'));
  expect(await clearReaderDisplay()).toEqual({ error: { message: 'Lost' } });

  showDisconnected();
  expect(await setReaderDisplay(cart)).toEqual({ skipped: true });
});

it('initialises the library for a payment, and tries again after a failure', async () => {
  useDevice.setState({ isInitialized: false });
  sdk.initialize.mockResolvedValueOnce({ error: { message: '' } });
  expect(await retrievePaymentIntent('secret')).toEqual({
    error: { message: 'Stripe Terminal SDK is not initialized.' },
  });
  await Promise.all([retrievePaymentIntent('secret'), retrievePaymentIntent('secret')]);
  expect(sdk.initialize).toHaveBeenCalledTimes(2);
  expect(sdk.retrievePaymentIntent).toHaveBeenCalledTimes(2);
});
