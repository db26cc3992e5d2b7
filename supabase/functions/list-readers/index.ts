import { edgeFunction } from '../_shared/edgeFunction.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';
import { processorFor } from '../_shared/processor.ts';
import { terminalLocation } from '../_shared/terminalLocation.ts';

// For other programs: the register finds its readers through the reader's own SDK.
Deno.serve(
  edgeFunction(async (call) => {
    const account = await readPaymentAccount(call);
    const location = await terminalLocation(call, account);
    const { data } = await processorFor(account.livemode).terminal.readers.list(
      { limit: 100, ...(location && { location }) },
      { stripeAccount: account.accountId },
    );
    return { readers: data };
  }),
);
