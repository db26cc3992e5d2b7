import { loadIconFont } from '../components/ui/iconFont';
import { AlertProvider } from './context/AlertContext';
import { CustomerProvider } from './context/CustomerContext';
import { DriverProvider } from './context/DriverContext';
import { ProductProvider } from './context/ProductContext';
import { StripeProvider } from './context/StripeContext';
import { TerminalProvider } from './context/TerminalContext';
import { useScreenKeepAwake } from './hooks/useScreenKeepAwake';
import { I18nProvider } from './i18n/I18nContext';
import { GuardedNavigator } from './navigation/GuardedNavigator';
import { NetworkProvider } from './providers/NetworkProvider';
import { SessionProvider } from './providers/SessionProvider';
import { TenantScopeProvider } from './providers/TenantScope';
import { lendLocalBackend } from './services/supabase/localBackend';
// A sign-out empties the stored cart, also one that comes before anybody has looked into it.
import './store/useCartStore'; // oxlint-disable-line import/no-unassigned-import

void loadIconFont();
lendLocalBackend();

/** Each provider stands inside those that it reads. */
const app = (
  <SessionProvider>
    <NetworkProvider>
      <TenantScopeProvider>
        <I18nProvider>
          <AlertProvider>
            <ProductProvider>
              <DriverProvider>
                <CustomerProvider>
                  <TerminalProvider>
                    <StripeProvider>
                      <GuardedNavigator />
                    </StripeProvider>
                  </TerminalProvider>
                </CustomerProvider>
              </DriverProvider>
            </ProductProvider>
          </AlertProvider>
        </I18nProvider>
      </TenantScopeProvider>
    </NetworkProvider>
  </SessionProvider>
);

export default function RootLayout() {
  useScreenKeepAwake('zorvanik-pos-always-on');
  return app;
}
