import {
  CardField as SdkCardField,
  StripeProvider,
  confirmPayment,
  createPaymentMethod,
  initStripe,
} from '@stripe/stripe-react-native';
import { Colors } from '../components/theme';
import type * as Base from './cardEntry';

export const CardEntryProvider: typeof Base.CardEntryProvider = ({ children, ...setup }) => (
  <StripeProvider {...setup}>
    <>{children}</>
  </StripeProvider>
);

export const setUpCardEntry: typeof Base.setUpCardEntry = initStripe;

const FIELD = { height: 52 };
const LOOK = {
  backgroundColor: Colors.white,
  textColor: Colors.textPrimary,
  placeholderColor: Colors.textSecondary,
  borderColor: Colors.border,
  borderWidth: 1,
  borderRadius: 8,
  fontSize: 16,
};

export const CardField: typeof Base.CardField = ({ onChange, disabled }) => (
  <SdkCardField
    postalCodeEnabled
    disabled={disabled}
    cardStyle={LOOK}
    style={FIELD}
    onCardChange={({ complete }) => onChange(complete)}
  />
);

export const createCardPaymentMethod: typeof Base.createCardPaymentMethod = async () => {
  const { paymentMethod, error } = await createPaymentMethod({ paymentMethodType: 'Card' });
  return error ? { error } : { paymentMethod: { id: paymentMethod.id, country: paymentMethod.Card.country } };
};

export const confirmCardPayment: typeof Base.confirmCardPayment = async (clientSecret) => {
  const { paymentIntent, error } = await confirmPayment(clientSecret, { paymentMethodType: 'Card' });
  if (error) return { error };
  const { id, status, paymentMethod } = paymentIntent;
  return {
    paymentIntent: { id, status, cardBrand: paymentMethod?.Card.brand, last4: paymentMethod?.Card.last4 },
  };
};
