import { edgeFunction } from '../_shared/edgeFunction.ts';
import { textIn } from '../_shared/fields.ts';
import { createIntent } from '../_shared/newIntent.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';

// Held until the order is completed, when the customer may add a tip: where the account can't have that, asking for it
// would have every card refused.
Deno.serve(
  edgeFunction(async (call) => {
    const account = await readPaymentAccount(call);
    return createIntent(call, account, {
      payment_method_types: ['card'],
      capture_method: 'manual',
      payment_method: textIn(call.body, 'payment_method_id') || undefined,
      ...(account.mayRaiseHolds && {
        payment_method_options: { card: { request_incremental_authorization: 'if_available' } },
      }),
    });
  }),
);
