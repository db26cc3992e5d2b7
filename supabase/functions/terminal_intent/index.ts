import { edgeFunction } from '../_shared/edgeFunction.ts';
import { createIntent } from '../_shared/newIntent.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';

// The reader asks for the tip itself, so nothing is left to be added: the money is taken at once.
Deno.serve(
  edgeFunction(async (call) =>
    createIntent(call, await readPaymentAccount(call), {
      payment_method_types: ['card_present'],
      capture_method: 'automatic',
    }),
  ),
);
