import { useEffect } from 'react';
import { AppRegistry } from 'react-native';
import { create } from 'zustand';
import { StripeProvider } from '../../../app/context/StripeContext';
import { TerminalProvider, useTerminal } from '../../../app/context/TerminalContext';
import { TenantScopeProvider, useTenantScope } from '../../../app/providers/TenantScope';
import { forgetCashSale } from '../../../app/services/checkout/paying/cashSale';
import { processCheckout } from '../../../app/services/checkout/paying/processCheckout';
import { claimOrderKey } from '../../../app/services/checkout/placing/orderKey';
import { buildPosOrderPayload } from '../../../app/services/checkout/placing/payload';
import { supabase } from '../../../app/services/supabase/client';
import { lendLocalBackend } from '../../../app/services/supabase/localBackend';
import { useCartStore } from '../../../app/store/cart/store';
import { showToast } from '../../../app/store/toasts';
import { NativeAlertHost } from '../../../platform/alert';
import { ToastHost } from '../../toasts/ToastHost';
import type { PaymentCompletion } from '../dialog/types';
import PaymentModal from '../PaymentModal';

const MANAGER = 'manager@demo.test';
const TOTAL_CENTS = 4000;

export async function signIn(url: string): Promise<void> {
  lendLocalBackend();
  await supabase.auth.signInWithOtp({ email: MANAGER, options: { shouldCreateUser: false } });
  const mails: { email: string; code: string }[] = await (await fetch(`${url}/local/inbox.json`)).json();
  const token = mails.find(({ email }) => email === MANAGER)?.code ?? '';
  const { error } = await supabase.auth.verifyOtp({ email: MANAGER, token, type: 'email' });
  if (error) throw error;
}

/** Cents that recorded orders took of these card payments. */
export async function recordedCents(intentIds: readonly string[]): Promise<number[]> {
  const charges = supabase.from('charges').select('amount').in('processor_transaction_id', intentIds);
  const { data, error } = await charges.in('status', ['requires_capture', 'succeeded']);
  if (error) throw error;
  return data.map(({ amount }: { amount: number }) => amount);
}

/** Records the sale as the counter does, under the key that belongs to its cart and tenders. */
async function record({ payments, totalTipCents }: PaymentCompletion): Promise<void> {
  const cards = payments.flatMap((tender) => (tender.method === 'cash' ? [] : [tender]));
  const tenders = {
    payments: cards.map(({ intent_id, method, baseAmountCents, tipCents, amountCents }) => ({
      intent_id,
      method,
      base_amount: baseAmountCents,
      tip_cents: tipCents,
      amount: amountCents,
    })),
    cashPayments: payments.flatMap((tender) =>
      tender.method === 'cash' ? [{ amount: tender.amountCents }] : [],
    ),
  };
  const idempotencyKey = await claimOrderKey(tenders);
  const orderPayload = buildPosOrderPayload({
    items: useCartStore.getState().cartItems,
    subTotalCents: TOTAL_CENTS,
    tipCents: totalTipCents,
    totalCents: TOTAL_CENTS + totalTipCents,
  });
  await processCheckout({ orderPayload, ...tenders, idempotencyKey });
}

const useCounter = create(() => ({ isRunning: true, isPaying: false }));
export const closePayment = () => useCounter.setState({ isPaying: false });

/** Opens the payment of a new cart. */
export function openPayment(): void {
  const { clearCart, addToCart } = useCartStore.getState();
  clearCart();
  addToCart({ id: 1, name: 'Dinner', price: TOTAL_CENTS / 100 });
  useCounter.setState({ isPaying: true });
}

function Counter() {
  const { setActiveRestaurant, stripeTestMode } = useTenantScope();
  const { isInitialized, discoverReaders, discoveredReaders, connectReader, connectionStatus } =
    useTerminal();
  const { isPaying } = useCounter();

  useEffect(() => {
    const chooseLocation = async () => {
      const { data } = await supabase.from('locations').select('*').eq('business_id', 1).limit(1).single();
      await setActiveRestaurant(data);
    };
    void chooseLocation();
  }, [setActiveRestaurant]);
  const isReady = isInitialized && stripeTestMode;
  useEffect(() => {
    if (isReady) void discoverReaders('internet', true);
  }, [isReady, discoverReaders]);
  useEffect(() => {
    if (discoveredReaders[0]) void connectReader(discoveredReaders[0]);
  }, [discoveredReaders, connectReader]);

  if (connectionStatus !== 'connected') return null;
  return (
    <PaymentModal
      visible={isPaying}
      totalAmount={TOTAL_CENTS / 100}
      onClose={closePayment}
      onPaymentComplete={async (completion) => {
        try {
          await record(completion);
          await forgetCashSale();
          closePayment();
        } catch (error) {
          showToast('error', 'Payment Failed', error instanceof Error ? error.message : '');
        }
      }}
    />
  );
}

function Register() {
  const { isRunning } = useCounter();
  return isRunning ? (
    <TenantScopeProvider>
      <TerminalProvider>
        <StripeProvider>
          <Counter />
          <ToastHost />
          <NativeAlertHost />
        </StripeProvider>
      </TerminalProvider>
    </TenantScopeProvider>
  ) : null;
}

/** The register with a reader connected. It outlasts a single test, as it does an order. */
export function startRegister(): void {
  const rootTag = document.body.appendChild(document.createElement('div'));
  AppRegistry.registerComponent('Register', () => Register);
  AppRegistry.runApplication('Register', { rootTag });
}

export const stopRegister = () => useCounter.setState({ isRunning: false });
