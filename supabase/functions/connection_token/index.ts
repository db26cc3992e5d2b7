import { edgeFunction } from '../_shared/edgeFunction.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';
import { processorFor } from '../_shared/processor.ts';
import { terminalLocation } from '../_shared/terminalLocation.ts';

Deno.serve(
  edgeFunction(async (call) => {
    const account = await readPaymentAccount(call);
    const location = await terminalLocation(call, account);
    const { secret } = await processorFor(account.livemode).terminal.connectionTokens.create(
      location ? { location } : {},
      { stripeAccount: account.accountId },
    );
    return { secret, stripe_location_id: location, test_mode: !account.livemode };
  }),
);
