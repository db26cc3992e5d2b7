import { createStore } from 'zustand/vanilla';
import type { PaymentEntry } from '../../../app/services/checkout/paying/entries';
import { tellAlreadyPaid } from '../../../app/services/payments/notices';
import { voidIntent } from '../../../app/services/payments/openIntents';
import { toCents } from '../../../app/shared/formatters';
import { type CardPayment, type Outcome, cardPaymentOf, releaseCard } from './cards';
import { tellCardFirst, tellLeftHeld, tellNotReleased, tellStillOwed, tellTooMuch } from './notices';
import { sumUp, toCompletion } from './paymentSums';
import type { PaymentModalProps } from './types';

export type TenderMethod = 'cash' | 'card' | 'keyed-in';

export interface PaymentState {
  /** Dollars. */
  totalAmount: number;
  tenders: readonly PaymentEntry[];
  /** A card payment that a tender dialog has begun and that is no tender yet. */
  begun: CardPayment | null;
  opened: TenderMethod | 'pay-later' | null;
  /** One thing at a time: an order must not be paid by cards that are being released. */
  step: 'completing' | 'releasing' | null;
  releasingId: number | null;
  /** Tenders that staff removed, but whose card could not be released. */
  heldIds: readonly number[];
  /** Charged cards whose money staff are about to give back, and the step that does it. */
  question: { cards: readonly CardPayment[]; goOn: () => Promise<void> } | null;
}

type Host = Pick<PaymentModalProps, 'onClose' | 'onPaymentComplete' | 'onCalledOff' | 'onPayLater'>;

/** One payment, from the opening of its dialog to the end. */
export class Payment {
  readonly store;
  private isOver = false;
  /** The host has tried to record these tenders and failed: perhaps only the answer got lost. */
  private mayBePaid = false;
  private wasRepeated = false;

  constructor(
    totalAmount: number,
    private host: Host,
  ) {
    this.store = createStore<PaymentState>(() => ({
      totalAmount,
      tenders: [],
      begun: null,
      opened: null,
      step: null,
      releasingId: null,
      heldIds: [],
      question: null,
    }));
  }

  private get state() {
    return this.store.getState();
  }

  private get isFree() {
    return !this.isOver && this.state.step === null;
  }

  /** The amount and the callbacks in force. */
  follow(totalAmount: number, host: Host): void {
    this.host = host;
    const { tenders, opened, totalAmount: current } = this.state;
    if (totalAmount !== current) this.store.setState({ totalAmount });
    if (host.onCalledOff && this.isFree && tenders.length === 0 && opened === null) {
      this.isOver = true;
      host.onCalledOff();
    }
  }

  open(opened: NonNullable<PaymentState['opened']>): void {
    if (this.isFree) this.store.setState({ opened });
  }

  readonly back = (): void => this.store.setState({ opened: null });

  readonly take = (tender: PaymentEntry): void => {
    const card = cardPaymentOf(tender);
    const { opened, tenders } = this.state;
    if (this.isFree && opened) {
      this.store.setState({ tenders: [...tenders, tender], begun: null, opened: null });
    } else if (card) {
      // Its dialog was left meanwhile, so nobody counts on this money.
      void releaseCard(card);
    }
  };

  readonly updateActiveIntent = (intentId?: string | null, stripeAccountId?: string | null): void =>
    this.store.setState({ begun: intentId && stripeAccountId ? { intentId, stripeAccountId } : null });

  readonly cancelActiveIntent = async (intentId?: string | null, stripeAccountId?: string | null) => {
    const { begun } = this.state;
    const id = intentId || begun?.intentId;
    if (!id) return;
    const account = stripeAccountId || begun?.stripeAccountId;
    // Until it is released staff see it, and no other charge starts.
    if (!begun) this.updateActiveIntent(id, account);
    await voidIntent(id, account);
    this.forget(id);
  };

  readonly remove = (tender: PaymentEntry): void => {
    const card = cardPaymentOf(tender);
    this.askFirst(card ? [card] : [], () => this.takeOut(tender));
  };

  readonly close = (): void => this.askFirst(this.cards(), this.giveUp);

  readonly keepCards = (): void => this.store.setState({ question: null });

  readonly giveBack = (): void => {
    const { question } = this.state;
    this.keepCards();
    void question?.goOn();
  };

  /** The guest may have read "Approved" and left with the food: a slip must not give the money back. */
  private askFirst(cards: readonly CardPayment[], goOn: () => Promise<void>): void {
    if (!this.isFree) return;
    const charged = cards.filter(({ tender }) => tender && !this.state.heldIds.includes(tender.id));
    if (charged.length) this.store.setState({ question: { cards: charged, goOn } });
    else void goOn();
  }

  private readonly takeOut = (tender: PaymentEntry): Promise<void> =>
    this.alone('releasing', async () => {
      const card = cardPaymentOf(tender);
      if (!card) {
        // Whether these tenders have paid the order shows only when a card is released.
        if (this.mayBePaid) tellCardFirst();
        else this.drop(tender.id);
        return;
      }
      const outcome = await this.release(card);
      if (outcome === 'recorded') await this.finishSale();
      else if (outcome !== 'released') tellNotReleased();
    });

  /** Tries again to release a card whose tender dialog was left. */
  readonly releaseBegun = (): Promise<void> =>
    this.alone('releasing', async () => {
      const { begun } = this.state;
      if (begun && (await this.release(begun)) !== 'released') tellNotReleased();
    });

  readonly complete = (): Promise<void> =>
    this.alone('completing', async () => {
      const { tenders, totalAmount } = this.state;
      const { remainingAmount, paidAmount } = sumUp(tenders, totalAmount);
      if (remainingAmount > 0) tellStillOwed(remainingAmount.toFixed(2));
      else if (toCents(paidAmount) > toCents(totalAmount)) {
        tellTooMuch(paidAmount.toFixed(2), totalAmount.toFixed(2));
      } else await this.record();
    });

  private readonly giveUp = (): Promise<void> =>
    this.alone('releasing', async () => {
      const left: CardPayment[] = [];
      let outcome: Outcome = 'released';
      for (const card of this.cards()) {
        // Without a network each try takes its time; what is left is released as soon as there is one.
        if (outcome !== 'unreachable') outcome = await this.release(card);
        if (outcome === 'recorded') {
          await this.finishSale();
          return;
        }
        if (outcome !== 'released') left.push(card);
      }
      this.leave();
      if (left.length) tellLeftHeld(left, this.mayBePaid);
    });

  readonly payLater = (): void => {
    if (!this.isFree) return;
    const { totalAmount } = this.state;
    this.leave();
    this.host.onPayLater?.({ isPayLater: true, totalAmount, timestamp: new Date().toISOString() });
  };

  private async alone(step: PaymentState['step'], work: () => Promise<void>): Promise<void> {
    if (!this.isFree) return;
    this.store.setState({ step });
    try {
      await work();
    } finally {
      this.store.setState({ step: null, releasingId: null });
    }
  }

  private cards(): CardPayment[] {
    const { begun, tenders } = this.state;
    const listed = tenders.map(cardPaymentOf).filter((card) => card !== null);
    return begun && !listed.some(({ intentId }) => intentId === begun.intentId) ? [begun, ...listed] : listed;
  }

  private async release(card: CardPayment): Promise<Outcome> {
    const id = card.tender?.id;
    this.store.setState({ releasingId: id ?? null });
    const outcome = await releaseCard(card);
    if (outcome === 'released') {
      this.mayBePaid = false;
      this.forget(card.intentId);
      if (id) this.drop(id);
    } else if (id && outcome !== 'recorded' && !this.state.heldIds.includes(id)) {
      this.store.setState({ heldIds: [...this.state.heldIds, id] });
    }
    return outcome;
  }

  private drop(id: number): void {
    const { tenders, heldIds } = this.state;
    this.store.setState({
      tenders: tenders.filter((tender) => tender.id !== id),
      heldIds: heldIds.filter((held) => held !== id),
    });
  }

  private forget(intentId: string): void {
    if (this.state.begun?.intentId === intentId) this.store.setState({ begun: null });
  }

  private async record(): Promise<void> {
    const { tenders, totalAmount } = this.state;
    try {
      await this.host.onPaymentComplete(toCompletion(tenders, totalAmount));
    } finally {
      this.mayBePaid = tenders.some(cardPaymentOf);
    }
  }

  /** These very tenders have paid the order: recorded once more, the sale gets the answer that was lost. */
  private async finishSale(): Promise<void> {
    if (this.wasRepeated) {
      this.leave();
      tellAlreadyPaid();
      return;
    }
    this.wasRepeated = true;
    this.store.setState({ step: 'completing', releasingId: null, heldIds: [] });
    await this.record();
  }

  private leave(): void {
    this.isOver = true;
    this.host.onClose();
  }
}
