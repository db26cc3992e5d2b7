import { edgeFunction } from '../_shared/edgeFunction.ts';
import { textIn } from '../_shared/fields.ts';
import { createIntent } from '../_shared/newIntent.ts';

// Held until the order is completed, when the customer may add a tip.
Deno.serve(
  edgeFunction((call) =>
    createIntent(call, {
      payment_method_types: ['card'],
      capture_method: 'manual',
      payment_method_options: { card: { request_incremental_authorization: 'if_available' } },
      payment_method: textIn(call.body, 'payment_method_id') || undefined,
    }),
  ),
);
