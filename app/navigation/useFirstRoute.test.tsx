import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { useFirstRoute } from './useFirstRoute';

const world = vi.hoisted(() => ({
  segments: ['(tabs)', 'pos'],
  session: null as { user: object } | null,
  isReady: true,
  location: null as { id: number } | null,
  isLoading: false,
  router: { replace: vi.fn<(route: string) => void>() },
  ask: vi.fn<(session: unknown) => Promise<string>>(),
}));
vi.mock('expo-router', () => ({
  default: {
    useRootNavigationState: () => ({ key: 'root' }),
    useRouter: () => world.router,
    useSegments: () => world.segments,
  },
}));
vi.mock('../providers/SessionProvider', () => ({
  useSession: () => ({
    session: world.session,
    isReady: world.isReady,
    resolveAuthenticatedRoute: world.ask,
  }),
}));
vi.mock('../providers/TenantScope', () => ({
  useTenantScope: () => ({ activeRestaurant: world.location, isLoading: world.isLoading }),
}));

const signedIn = () => ({ user: {} });
beforeEach(() => {
  Object.assign(world, { segments: ['(tabs)', 'pos'], session: null, isReady: true, location: null });
});

it('decides nothing before the session is known', () => {
  world.isReady = false;
  const { result, rerender } = renderHook(useFirstRoute);
  expect([result.current, world.router.replace.mock.calls]).toEqual([false, []]);
  world.isReady = true;
  rerender();
  expect(world.router.replace).toHaveBeenCalledWith('/login');
});

it.each([
  ['a code being entered', ['verify-otp'], null, null],
  ['a tab with its location', ['(tabs)', 'orders'], signedIn(), { id: 3 }],
])('leaves %s alone', (_case, segments, session, location) => {
  Object.assign(world, { segments, session, location });
  expect(renderHook(useFirstRoute).result.current).toBe(true);
  expect(world.router.replace).not.toHaveBeenCalled();
});

it('asks again when the session changes before the answer', async () => {
  const answers: ((route: string) => void)[] = [];
  world.ask.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  world.session = signedIn();
  const { result, rerender } = renderHook(useFirstRoute);
  world.session = signedIn();
  rerender();
  await act(async () => answers[0]?.('/enter-business'));
  expect(world.router.replace).not.toHaveBeenCalled();
  await act(async () => answers[1]?.('select-location'));
  expect(world.router.replace).toHaveBeenCalledExactlyOnceWith('/select-location');
  expect(result.current).toBe(true);

  // A later sign-out finds its own way.
  world.session = null;
  rerender();
  expect(world.router.replace).toHaveBeenCalledOnce();
});
