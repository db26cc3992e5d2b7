import { edgeFunction } from '../_shared/edgeFunction.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';
import { processorFor } from '../_shared/processor.ts';
import { atTerminalLocation } from '../_shared/terminalLocation.ts';

// For other programs: the register finds its readers through the reader's own SDK.
Deno.serve(
  edgeFunction(async (call) => {
    const account = await readPaymentAccount(call);
    const { readers } = processorFor(account.livemode).terminal;
    return atTerminalLocation(call, account, async (location) => {
      const { data } = await readers.list(
        { limit: 100, ...(location && { location }) },
        { stripeAccount: account.accountId },
      );
      return { readers: data };
    });
  }),
);
