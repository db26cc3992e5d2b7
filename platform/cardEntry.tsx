import { useEffect, useState, type ReactNode } from 'react';
import { Text } from 'react-native';
import { asRecord, askLocalBackend, findLocalBackend, LocalBackendError } from './localBackend';
import type { DeviceFailure } from './readerRecords';
import { TestCardField } from './testCard/TestCardField';
import { typedCard } from './testCard/typedCard';

export interface CardEntrySetup {
  publishableKey: string;
  /** The connected account that is paid. */
  stripeAccountId?: string;
  merchantIdentifier?: string;
  urlScheme?: string;
}

export interface CardFieldProps {
  /** Told on each change whether the card details are complete. */
  onChange: (isComplete: boolean) => void;
  disabled?: boolean;
}

interface CardFailure extends DeviceFailure {
  localizedMessage?: string;
}

export interface CardPaymentMethodResult {
  /** The country is a code such as "US". */
  paymentMethod?: { id: string; country?: string };
  error?: CardFailure;
}

export interface CardPaymentResult {
  /** Authorised when the status is "Succeeded" or "RequiresCapture". */
  paymentIntent?: { id: string; status: string; cardBrand?: string; last4?: string };
  error?: CardFailure;
}

/** Stands once around everything that uses the card field. */
export function CardEntryProvider({ children }: CardEntrySetup & { children: ReactNode }) {
  return <>{children}</>;
}

/** Sets the card field up anew, for another account. */
export async function setUpCardEntry(_setup: CardEntrySetup): Promise<void> {}

/** Takes number, expiry, security code and postal code. A browser takes test cards only. */
export function CardField(props: CardFieldProps) {
  const [isAvailable, setIsAvailable] = useState(true);
  useEffect(() => {
    void findLocalBackend().then((backend) => setIsAvailable(backend !== null));
  }, []);
  return isAvailable ? (
    <TestCardField {...props} />
  ) : (
    <Text>Cards can be keyed in on the tablet only. This is not available in the browser.</Text>
  );
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : undefined);

async function registerCard(): Promise<{ id: string; country?: string }> {
  if (!(await findLocalBackend())) {
    throw new LocalBackendError('Keyed-in cards are not available in the browser.', 'UNAVAILABLE');
  }
  const { id, card } = await askLocalBackend('/local/cards/payment-method', typedCard());
  return { id: textOf(id) ?? '', country: textOf(asRecord(card)['country']) };
}

function toFailure(reason: unknown): CardFailure {
  if (reason instanceof LocalBackendError) return { code: reason.code, message: reason.message };
  return { message: reason instanceof Error ? reason.message : String(reason) };
}

/** Registers the card in the field, without charging it. */
export async function createCardPaymentMethod(): Promise<CardPaymentMethodResult> {
  try {
    return { paymentMethod: await registerCard() };
  } catch (error) {
    return { error: toFailure(error) };
  }
}

/** Pays the intent with the card in the field. */
export async function confirmCardPayment(clientSecret: string): Promise<CardPaymentResult> {
  try {
    const { id: cardId } = await registerCard();
    const answer = await askLocalBackend('/local/cards/confirm', {
      client_secret: clientSecret,
      payment_method: cardId,
    });
    const { id, status, payment_method: method } = asRecord(answer['payment_intent']);
    const card = asRecord(asRecord(method)['card']);
    return {
      paymentIntent: {
        id: textOf(id) ?? '',
        // The library writes "requires_capture" as "RequiresCapture".
        status: (textOf(status) ?? '').replaceAll(/(?:^|_)(\w)/g, (_, letter: string) =>
          letter.toUpperCase(),
        ),
        cardBrand: textOf(card['brand']),
        last4: textOf(card['last4']),
      },
    };
  } catch (error) {
    return { error: toFailure(error) };
  }
}
