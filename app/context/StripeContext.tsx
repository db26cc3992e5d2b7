import { createContext, type ReactNode, useContext, useEffect, useMemo } from 'react';
import { CardEntryProvider } from '../../platform/cardEntry';
import type { Merchant } from '../data/types';
import { useTenantScope } from '../providers/TenantScope';
import type { Failure } from '../services/failure';
import {
  fetchPublishableKey,
  forgetOnScopeChange,
  resolveStripeKeyConfig,
  usableAccount,
  useConfig,
} from './stripe/config';
import { setPosTestMode, setWebsiteTestMode, type WebsiteModeResult } from './stripe/paymentModes';
import { keyOfMode, resolveDefaultPublishableKey } from './stripe/publishableKeys';

/** @public Named here for other programs. */
export { resolveDefaultPublishableKey };

export interface StripeContextValue {
  /** Never one of the other payment mode. */
  publishableKey: string | null;
  merchant: Merchant | null;
  /** The connected account of the payment mode in force. */
  stripeAccountId: string | null;
  /** For an account that the backend named with a payment. */
  setStripeAccountId: (accountId: string | null) => void;
  liveAccountId: string | null;
  testAccountId: string | null;
  isTestMode: boolean;
  setPosTestMode: (testMode: boolean) => Promise<boolean>;
  websiteTestMode: boolean;
  setWebsiteTestMode: (testMode: boolean) => Promise<WebsiteModeResult>;
  websiteId: number | null;
  isLoading: boolean;
  /** Why accounts and key are not known. */
  error: Failure | null;
  fetchPublishableKey: (testMode?: boolean | null) => Promise<string | null>;
}

/** Empty where there is no provider. */
const StripeContext = createContext<Partial<StripeContextValue>>({});
export default StripeContext;

export const useStripe = (): Partial<StripeContextValue> => useContext(StripeContext);

/** What the card field is always set up with. */
export const CARD_ENTRY_APP = { merchantIdentifier: 'com.zorvanik.pos', urlScheme: 'zorvanik' };

/** Whom card payments go to, and the card field that is set up for them. */
export function StripeProvider({ children }: { children: ReactNode }) {
  const { businessId, business, locationId, stripeTestMode, bootstrapContext } = useTenantScope();
  const isWaiting = businessId !== null && business === null;
  const config = useConfig();
  useEffect(forgetOnScopeChange, []);
  useEffect(() => {
    // The accounts come with the business's settings, and no card is taken before.
    if (isWaiting) return;
    void resolveStripeKeyConfig({ businessId, locationId, stripeTestMode, bootstrapContext });
  }, [isWaiting, businessId, locationId, stripeTestMode, bootstrapContext]);

  const value = useMemo<StripeContextValue>(
    () => ({
      ...config,
      publishableKey: keyOfMode(config.publishableKey, stripeTestMode),
      stripeAccountId: usableAccount(stripeTestMode ? config.testAccountId : config.liveAccountId),
      setStripeAccountId: (id) =>
        useConfig.setState({ [stripeTestMode ? 'testAccountId' : 'liveAccountId']: id }),
      isTestMode: stripeTestMode,
      setPosTestMode,
      setWebsiteTestMode,
      fetchPublishableKey,
    }),
    [config, stripeTestMode],
  );
  return (
    <StripeContext.Provider value={value}>
      <CardEntryProvider
        publishableKey={value.publishableKey ?? resolveDefaultPublishableKey(stripeTestMode)}
        stripeAccountId={value.stripeAccountId ?? undefined}
        {...CARD_ENTRY_APP}
      >
        {children}
      </CardEntryProvider>
    </StripeContext.Provider>
  );
}
