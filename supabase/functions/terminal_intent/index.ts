import { edgeFunction } from '../_shared/edgeFunction.ts';
import { createIntent } from '../_shared/newIntent.ts';

// The reader asks for the tip itself, so nothing is left to be added: the money is taken at once.
Deno.serve(
  edgeFunction((call) =>
    createIntent(call, { payment_method_types: ['card_present'], capture_method: 'automatic' }),
  ),
);
