import { edgeFunction } from '../_shared/edgeFunction.ts';
import { requiredId, textIn } from '../_shared/fields.ts';
import { readPaymentAccount } from '../_shared/paymentAccount.ts';
import { processorFor } from '../_shared/processor.ts';
import { Refusal } from '../_shared/refusal.ts';
import { atTerminalLocation } from '../_shared/terminalLocation.ts';

// For other programs: the register knows readers only that Stripe has already.
Deno.serve(
  edgeFunction(async (call) => {
    requiredId(call.body, 'location_id');
    const code = textIn(call.body, 'registration_code');
    if (!code) throw new Refusal(400, 'Enter the registration code that the reader shows.');
    const account = await readPaymentAccount(call);
    const { readers } = processorFor(account.livemode).terminal;
    return atTerminalLocation(call, account, async (location) => ({
      reader: await readers.create(
        {
          registration_code: code,
          label: textIn(call.body, 'label') || undefined,
          location: location ?? undefined,
        },
        { stripeAccount: account.accountId },
      ),
    }));
  }),
);
