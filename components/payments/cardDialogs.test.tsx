import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import StripeContext from '../../app/context/StripeContext';
import TerminalContext, { type TerminalContextValue } from '../../app/context/TerminalContext';
import * as repo from '../../app/data/paymentsRepo';
import type { Location, Merchant } from '../../app/data/types';
import TenantScopeContext, { type TenantScopeContextValue } from '../../app/providers/TenantScope';
import type { PaymentEntry } from '../../app/services/checkout/paying/entries';
import { Failure } from '../../app/services/failure';
import { normalizeBusinessFeeConfig } from '../../app/shared/feeConfig';
import { useToastStore } from '../../app/store/toasts';
import type { ReaderPaymentIntent } from '../../platform/readerRecords';
import CardPaymentModal from './CardPaymentModal';
import KeyedInPaymentModal from './KeyedInPaymentModal';

/** What the processor holds on cards, and the way to it, on which each step can be held up. */
const world = {
  books: new Map<string, 'open' | 'held' | 'released'>(),
  failingVoids: 0,
  isDeclined: false,
  country: 'US',
  heldUpAt: '',
  goOn: () => {},
  requests: [] as object[],
};

async function step<Result>(name: string, work: () => Result): Promise<Result> {
  if (name === world.heldUpAt) await new Promise<void>((resolve) => (world.goOn = resolve));
  return work();
}

function authorise(id: string): void {
  if (world.isDeclined || world.books.get(id) !== 'open') throw new Error('Your card was declined.');
  world.books.set(id, 'held');
}

vi.mock('../../app/data/payments/functions');
vi.mock('../../app/data/payments/merchants');
vi.mock('../../app/services/payments/openIntents', () => ({
  rememberIntent: () => step('remember', () => {}),
}));
vi.mock('../../platform/cardEntry', () => ({
  CardEntryProvider: null,
  CardField: ({ onChange }: { onChange: (isComplete: boolean) => void }) => (
    <button onClick={() => onChange(true)}>card</button>
  ),
  setUpCardEntry: async () => {},
  createCardPaymentMethod: () =>
    step('card', () => ({ paymentMethod: { id: 'pm_1', country: world.country } })),
  confirmCardPayment: (secret: string) =>
    step('charge', () => {
      const id = secret.split('_secret')[0] ?? '';
      try {
        authorise(id);
      } catch (error) {
        return { error };
      }
      return { paymentIntent: { id, status: 'RequiresCapture', cardBrand: 'visa', last4: '4242' } };
    }),
}));

const createIntent = (body: object) =>
  step('intent', () => {
    world.requests.push(body);
    const id = `pi_${world.books.size + 1}`;
    world.books.set(id, 'open');
    return { client_secret: `${id}_secret_x`, intent_id: id, stripe_account_id: 'acct_1' };
  });

const intent = (id: string | undefined, status: string): { paymentIntent: ReaderPaymentIntent } => ({
  paymentIntent: { id, status, amount: 0 },
});
const reader: Partial<TerminalContextValue> = {
  connectionStatus: 'connected',
  connectedReader: { label: 'Counter', deviceType: 'wisePosE' },
  hasReaderScreen: true,
  supportsReaderTipping: true,
  paymentStatus: 'ready',
  terminalDisplayMessage: '',
  setReaderDisplay: () => step('display', () => ({})),
  clearReaderDisplay: async () => ({}),
  cancelCollectPaymentMethod: async () => ({}),
  retrievePaymentIntent: (secret: string) =>
    step('retrieve', () => intent(secret.split('_secret')[0], 'requiresPaymentMethod')),
  collectPaymentMethod: ({ paymentIntent }) => step('collect', () => ({ paymentIntent })),
  processPaymentIntent: ({ paymentIntent: { id = '' } }) =>
    step('charge', () => {
      authorise(id);
      return intent(id, 'succeeded');
    }),
};

const fees = {
  processing_fee_payer: 'customer',
  foreign_card_fee_payer: 'customer',
  keyed_in_processing_fee_percent: 2,
  keyed_in_processing_fee_fixed_cents: 0,
  pos_customer_service_fee_cents: 50,
};
const scope = {
  businessId: 7,
  locationId: 3,
  activeRestaurant: { id: 3, business_id: 7, name: 'Oak' } as Location,
  feeConfig: normalizeBusinessFeeConfig(fees),
  stripeTestMode: true,
} as TenantScopeContextValue;

const NO_HOST = {
  onPaymentSuccess: () => {},
  updateActiveIntent: () => {},
  cancelActiveIntent: async () => {},
};

type Tender = 'reader' | 'keyed-in';
const DIALOGS = { reader: CardPaymentModal, 'keyed-in': KeyedInPaymentModal };

/** Plays the payment dialog. */
function open(tender: Tender) {
  let begun: string | null = null;
  const onPaymentSuccess = vi.fn<(entry: PaymentEntry) => void>();
  const onClose = vi.fn<() => void>(() => view.unmount());
  const Dialog = DIALOGS[tender];
  const view = render(
    <TenantScopeContext.Provider value={scope}>
      <StripeContext.Provider value={{ publishableKey: 'pk_test_1', isTestMode: true }}>
        <TerminalContext.Provider value={reader as TerminalContextValue}>
          <Dialog
            visible
            remainingAmount={20}
            onPaymentSuccess={onPaymentSuccess}
            onClose={onClose}
            updateActiveIntent={(id) => (begun = id ?? null)}
            cancelActiveIntent={async (id) => {
              const released = id ?? begun;
              if (!released) return;
              world.failingVoids -= 1;
              if (world.failingVoids >= 0) throw new Error('Network request failed');
              world.books.set(released, 'released');
              if (begun === released) begun = null;
            }}
          />
        </TerminalContext.Provider>
      </StripeContext.Provider>
    </TenantScopeContext.Provider>,
  );
  if (tender === 'keyed-in') {
    fireEvent.change(screen.getByRole('textbox'), { target: { value: '20' } });
    press('card');
  }
  return { onPaymentSuccess, onClose };
}

const press = (name: RegExp | string) => fireEvent.click(screen.getByRole('button', { name }));
const CHARGE = /^(Process Payment|Charge)/;
const charge = () => press(CHARGE);
const toast = () => useToastStore.getState().toast;
const settle = () =>
  act(async () => {
    await new Promise((resolve) => setTimeout(resolve, 20));
  });

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue();
  useToastStore.setState({ toast: null });
  const start = { failingVoids: 0, isDeclined: false, country: 'US', heldUpAt: '', requests: [] };
  Object.assign(world, { ...start, books: new Map() });
  vi.mocked(repo.invokePaymentIntent).mockImplementation(createIntent);
  vi.mocked(repo.invokeTerminalIntent).mockImplementation(createIntent);
  vi.mocked(repo.fetchMerchantForBusiness).mockImplementation(() =>
    step('merchant', () => ({
      businessId: 7,
      locationId: 3,
      testMode: true,
      merchant: { id: 5 } as Merchant,
      stripeAccountId: 'acct_1',
      liveAccountId: null,
      testAccountId: 'acct_1',
    })),
  );
});

it.each<[Tender, string]>([
  ['keyed-in', 'merchant'],
  ['keyed-in', 'card'],
  ['keyed-in', 'intent'],
  ['keyed-in', 'remember'],
  ['keyed-in', 'charge'],
  ['reader', 'merchant'],
  ['reader', 'intent'],
  ['reader', 'remember'],
  ['reader', 'display'],
  ['reader', 'retrieve'],
  ['reader', 'collect'],
  ['reader', 'charge'],
])('%s: cancelled during the step "%s", nothing stays on the card', async (tender, heldUpAt) => {
  world.heldUpAt = heldUpAt;
  const { onPaymentSuccess, onClose } = open(tender);
  charge();
  await settle();
  // The release that comes with the cancel finds no network; the card is charged after it.
  world.failingVoids = world.books.size;
  press('Close');
  await waitFor(() => expect(onClose).toHaveBeenCalledOnce());
  world.goOn();
  await settle();

  expect([...world.books.values()].filter((state) => state !== 'released')).toEqual([]);
  expect(onPaymentSuccess).not.toHaveBeenCalled();
  expect(toast()).toBeNull();
});

it('releases the card at once, not the next one after a reader that is slow to stop', async () => {
  vi.spyOn(reader, 'cancelCollectPaymentMethod').mockReturnValueOnce(new Promise(() => {}));
  world.heldUpAt = 'collect';
  open('reader');
  charge();
  await settle();
  press('Close');
  await settle();
  expect([...world.books]).toEqual([['pi_1', 'released']]);
});

it('tells staff what the reader wants of the card', async () => {
  vi.spyOn(reader, 'paymentStatus', 'get').mockReturnValue('waitingForInput');
  vi.spyOn(reader, 'terminalDisplayMessage', 'get').mockReturnValue('Insert card');
  world.heldUpAt = 'collect';
  open('reader');
  expect(screen.queryByText('Insert card')).toBeNull();
  charge();
  await settle();
  screen.getByText('Insert card');
});

it.each<Tender>(['keyed-in', 'reader'])(
  '%s: charges once, however often the button is pressed',
  async (tender) => {
    const { onPaymentSuccess, onClose } = open(tender);
    const button = screen.getByRole('button', { name: CHARGE });
    act(() => {
      button.click();
      button.click();
    });
    await settle();
    expect([...world.books]).toEqual([['pi_1', 'held']]);
    expect(onPaymentSuccess).toHaveBeenCalledExactlyOnceWith(
      expect.objectContaining({ amount: 20, intent_id: 'pi_1', stripeAccountId: 'acct_1' }),
    );
    expect(onClose).toHaveBeenCalledOnce();
  },
);

it.each<Tender>(['keyed-in', 'reader'])(
  '%s: tries again only once the first try is released',
  async (tender) => {
    world.isDeclined = true;
    const { onPaymentSuccess } = open(tender);
    charge();
    await settle();
    expect(toast()).toMatchObject({ title: 'Payment Failed', text: 'Your card was declined.' });
    act(() => useToastStore.setState({ toast: null }));
    screen.getByText('Your card was declined.');

    Object.assign(world, { isDeclined: false, failingVoids: 1 });
    charge();
    await settle();
    expect(toast()).toMatchObject({ title: 'Card Payment Not Released' });
    expect([...world.books]).toEqual([['pi_1', 'open']]);

    charge();
    expect(screen.queryByText('Your card was declined.')).toBeNull();
    await settle();
    expect([...world.books]).toEqual([
      ['pi_1', 'released'],
      ['pi_2', 'held'],
    ]);
    expect(onPaymentSuccess).toHaveBeenCalledOnce();
  },
);

it.each([
  ['US', 41, undefined],
  ['GB', 72, true],
])('asks the same of a card from %s as it reports', async (country, processingFeeCents, isForeign) => {
  world.country = country;
  const { onPaymentSuccess } = open('keyed-in');
  charge();
  await settle();
  const total = 2050 + processingFeeCents;
  expect(world.requests).toEqual([
    {
      amount: total,
      base_amount: 2000,
      business_id: 7,
      location_id: 3,
      merchant_id: '5',
      payment_type: 'keyed-in',
      source: 'pos',
      capture_method: 'manual',
      stripe_account_id: 'acct_1',
      payment_method_id: 'pm_1',
      card_country: country,
      is_international_card: isForeign,
    },
  ]);
  expect(onPaymentSuccess.mock.lastCall?.[0]).toMatchObject({
    amountCents: total,
    baseAmountCents: 2000,
    serviceFeeCents: 50,
    processingFeeCents,
    fee: (50 + processingFeeCents) / 100,
  });
});

it('brings up no card field while the amount is typed', () => {
  const view = render(
    <TenantScopeContext.Provider value={scope}>
      <StripeContext.Provider value={{ publishableKey: 'pk_test_1', isTestMode: true }}>
        <KeyedInPaymentModal visible remainingAmount={20} onClose={() => {}} {...NO_HOST} />
      </StripeContext.Provider>
    </TenantScopeContext.Provider>,
  );
  const field = view.getByText('card');
  fireEvent.change(screen.getByRole('textbox'), { target: { value: '2' } });
  expect(view.getByText('card')).toBe(field);
});

it('asks for a missing key when the dialog opens, and says why there is none', () => {
  const fetchPublishableKey = vi.fn<() => Promise<null>>().mockResolvedValue(null);
  const stripe = {
    publishableKey: null,
    isLoading: false,
    error: new Failure('offline'),
    fetchPublishableKey,
  };
  const onClose = vi.fn<() => void>();
  render(
    <TenantScopeContext.Provider value={scope}>
      <StripeContext.Provider value={stripe}>
        <KeyedInPaymentModal visible remainingAmount={20} onClose={onClose} {...NO_HOST} />
      </StripeContext.Provider>
    </TenantScopeContext.Provider>,
  );
  expect(fetchPublishableKey).toHaveBeenCalledOnce();
  expect(screen.getByText('There is no connection.')).toBeTruthy();
  press('Close');
  expect(onClose).toHaveBeenCalledOnce();
});
