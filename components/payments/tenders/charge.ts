import type { CardTenderEntry } from '../../../app/services/checkout/paying/entries';
import { type NewIntent, rememberIntent } from '../../../app/services/payments/openIntents';
import type { CardTenderDialogProps } from './props';

export type ChargeHost = Pick<CardTenderDialogProps, 'updateActiveIntent' | 'cancelActiveIntent'>;

/** An earlier try may still hold money on the customer's card. */
export class EarlierChargeHeldError extends Error {}

class ChargeCancelled extends Error {}

/**
 * One try to charge a card. Staff may cancel it at any moment, while the step under way goes on regardless: whatever
 * was authorised by then is released and never becomes a tender.
 */
export class Charge {
  private isCancelled = false;
  private intent: NewIntent | null = null;

  constructor(private readonly host: ChargeHost) {}

  cancel(): void {
    this.isCancelled = true;
  }

  /** Gives the result of a step, unless the charge was cancelled while it ran. */
  async after<Result>(step: Promise<Result>): Promise<Result> {
    const result = await step;
    if (this.isCancelled) throw new ChargeCancelled();
    return result;
  }

  /** From here on the card may be charged, so the payment must not be forgotten, whatever happens. */
  async open(intent: NewIntent): Promise<void> {
    this.intent = intent;
    if (!this.isCancelled) this.host.updateActiveIntent(intent.intentId, intent.stripeAccountId);
    await this.after(rememberIntent(intent));
  }

  /** Null when it was cancelled. */
  async run(takeMoney: (charge: Charge) => Promise<CardTenderEntry>): Promise<CardTenderEntry | null> {
    try {
      await this.after(this.releaseEarlier());
      return await this.after(takeMoney(this));
    } catch (error) {
      if (!this.isCancelled) throw error;
    }
    if (this.intent) {
      const { intentId, stripeAccountId } = this.intent;
      // What can't be released now is released when the payment is over or the network is back.
      await this.host.cancelActiveIntent(intentId, stripeAccountId).catch(() => {});
    }
    return null;
  }

  private async releaseEarlier(): Promise<void> {
    try {
      await this.host.cancelActiveIntent();
    } catch (cause) {
      throw new EarlierChargeHeldError('The earlier charge is not released yet.', { cause });
    }
  }
}
