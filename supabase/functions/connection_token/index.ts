import { edgeFunction } from '../_shared/edgeFunction.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';
import { processorFor } from '../_shared/processor.ts';
import { atTerminalLocation } from '../_shared/terminalLocation.ts';

Deno.serve(
  edgeFunction(async (call) => {
    const account = await readPaymentAccount(call);
    const { connectionTokens } = processorFor(account.livemode).terminal;
    return atTerminalLocation(call, account, async (location) => {
      const { secret } = await connectionTokens.create(location ? { location } : {}, {
        stripeAccount: account.accountId,
      });
      return { secret, stripe_location_id: location, test_mode: !account.livemode };
    });
  }),
);
