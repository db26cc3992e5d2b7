import { expect, vi } from 'vitest';
import { signInTo, testBackend } from '../local-backend/testing';
import { HARBOR } from '../supabase/functions/tests/restaurant';
import { deviceStorage } from './deviceStorage';

const AT_THE_HARBOR = { email: 'cashier@harbor.test', businessId: HARBOR, locationId: HARBOR };

/**
 * A tablet on which the app can end and start anew, with what the last run left on its disk. Each start has modules of
 * its own; `load` imports those that a test needs besides the usual ones.
 */
export function testTablet<Parts extends object>(load: () => Promise<Parts>) {
  const { disk, open } = deviceStorage();

  const startApp = async ({ email, ...place } = AT_THE_HARBOR) => {
    vi.stubEnv('EXPO_PUBLIC_SUPABASE_URL', (await testBackend()).url);
    vi.resetModules();
    vi.doMock('../platform/storage', () => ({ storage: open() }));
    vi.doMock('../platform/network', () => ({
      getNetworkState: async () => ({ isConnected: true }),
      getDeviceAddress: async () => '',
    }));
    // An ended app's timers go on here: on a busy machine it sent its order anew after the next test had deleted that.
    vi.doMock('../app/utils/retryTimer');
    const scope = await import('../app/utils/authStorage');
    // As the shell does it: the order that was taken back belongs to a location.
    scope.setCurrentTenantScope(place);
    const app = {
      ...scope,
      ...(await import('../app/services/supabase/client')),
      ...(await import('../app/i18n/translate')),
      ...(await import('../app/store/toasts')),
      ...(await import('../app/store/useCartStore')),
      ...(await load()),
    };
    await vi.waitFor(() => expect(app.useCartStore.persist.hasHydrated()).toBe(true));
    const { data } = await app.supabase.auth.getSession();
    if (!data.session) await signInTo(app.supabase, email);
    app.setCurrentTenantScope(place);
    return app;
  };
  return { disk, startApp };
}
