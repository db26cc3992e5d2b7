import { edgeFunction } from '../_shared/edgeFunction.ts';
import { settingFor } from '../_shared/processor.ts';

// Publishable keys are the same for all merchants: their payments name the connected account.
Deno.serve(
  edgeFunction(async ({ body }) => ({
    publishableKey: settingFor('STRIPE_PUBLISHABLE_KEY', body['test_mode'] === false),
  })),
);
