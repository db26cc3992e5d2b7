import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { AlertProvider } from '../../app/context/AlertContext';
import * as locations from '../../app/data/restaurant/locations';
import * as staff from '../../app/data/restaurant/staff';
import type { Location } from '../../app/data/types';
import { useToastStore } from '../../app/store/toasts';
import EnterBusinessScreen from './business/EnterBusinessScreen';
import { parseBusinessId } from './business/submitEnterBusinessFlow';
import { maskEmailForDisplay } from './code/maskEmail';
import VerifyOTPScreen from './code/VerifyOTPScreen';
import SelectLocationScreen from './location/SelectLocationScreen';
import LoginScreen from './login/LoginScreen';

const { auth, router, session, scope } = vi.hoisted(() => ({
  auth: {
    signInWithOtp: vi.fn<(request: object) => Promise<object>>(),
    verifyOtp: vi.fn<(request: object) => Promise<object>>(),
  },
  router: {
    canDismiss: () => false,
    replace: vi.fn<(route: string) => void>(),
    push: vi.fn<(route: object) => void>(),
    setParams: () => {},
  },
  session: {
    isReady: true,
    user: { id: 'ada', email: 'ada@one.test' },
    userProfile: null,
    setUserProfile: vi.fn<(profile: object) => Promise<void>>(),
    resolveUserBusinesses: vi.fn<() => Promise<object>>(),
    signOut: vi.fn<() => Promise<void>>(),
  },
  scope: { setActiveRestaurant: vi.fn<(location: object) => Promise<void>>() },
}));
const isSignInWritten = vi.hoisted(() => vi.fn(() => true));
vi.mock('../../app/services/supabase/client', () => ({ supabase: { auth }, isSignInWritten }));
vi.mock('expo-router', () => ({
  default: { router, useLocalSearchParams: () => ({ email: 'ada@one.test' }) },
}));
vi.mock('../../app/providers/SessionProvider', () => ({ useSession: () => session }));
vi.mock('../../app/providers/TenantScope', () => ({ useTenantScope: () => scope }));
vi.mock('../../app/data/restaurant/locations');
vi.mock('../../app/data/restaurant/staff', () => ({ resolveStaffMembershipForBusiness: vi.fn() }));

const anchor = { id: 7, name: 'Anchor', logo: null, role: 'cashier' };
const market: Location = { id: 3, business_id: 7, name: 'Market' };
const harbour: Location = { id: 4, business_id: 7, name: 'Harbour' };
const worksAs = (role: string, locationId: number | null = null) =>
  vi.mocked(staff.resolveStaffMembershipForBusiness).mockResolvedValue({
    isAuthorized: true,
    matchedAdmin: null,
    employeeData: {
      id: 2,
      user_id: 'ada',
      business_id: 7,
      location_id: locationId,
      role,
      data: null,
      settings: null,
      name: 'Ada',
      email: null,
    },
    raw: true,
    role,
    locationId,
  });

const toast = () => useToastStore.getState().toast;
const press = (name: string) => act(async () => fireEvent.click(screen.getByRole('button', { name })));
const NO_INSETS = { top: 0, bottom: 0, left: 0, right: 0 };
const show = (page: React.ReactNode) =>
  render(
    <SafeAreaProvider initialMetrics={{ frame: { x: 0, y: 0, width: 1280, height: 800 }, insets: NO_INSETS }}>
      <AlertProvider>{page}</AlertProvider>
    </SafeAreaProvider>,
  );

beforeEach(() => {
  useToastStore.setState(useToastStore.getInitialState());
  vi.spyOn(console, 'warn').mockReturnValue();
  session.resolveUserBusinesses.mockResolvedValue({ businesses: [anchor], primaryProfile: null });
  session.setUserProfile.mockResolvedValue();
  scope.setActiveRestaurant.mockResolvedValue();
  vi.mocked(locations.fetchLocationsForBusiness).mockResolvedValue([market]);
});

describe('asking for a code', () => {
  it.each([
    ['Signups not allowed for otp', 'Account Not Found'],
    ['email rate limit exceeded', 'Too Many Attempts: Too many login attempts'],
    ['Rate Limit', 'Failed to send verification code'],
    ['Network request failed', 'Failed to send verification code'],
  ])('explains "%s"', async (message, explanation) => {
    auth.signInWithOtp.mockResolvedValue({ error: { message } });
    show(<LoginScreen />);
    await press('Send Verification Code');
    expect(`${toast()?.title}: ${toast()?.text}`).toContain(explanation);
    expect(router.push).not.toHaveBeenCalled();
  });

  it.each([
    { name: 'AuthRetryableFetchError', status: 500, message: 'Error sending magic link email' },
    { status: 400, message: 'Email address "ada@one.test" cannot be used as it is not authorized' },
  ])('tells of a mail server that is not set up: $message', async (error) => {
    auth.signInWithOtp.mockResolvedValue({ error });
    show(<LoginScreen />);
    await press('Send Verification Code');
    expect(toast()?.text).toContain('The mail server sends nothing to this address.');
  });

  it('leads to the entry of the last code where it is too soon for a new one', async () => {
    const message = 'For security purposes, you can only request this after 42 seconds.';
    auth.signInWithOtp.mockResolvedValue({ error: { status: 429, message } });
    show(<LoginScreen />);
    await press('Send Verification Code');
    expect(toast()).toMatchObject({
      title: 'Too Many Attempts',
      text: expect.stringContaining('still works. Enter it'),
    });
    await waitFor(() => expect(router.push).toHaveBeenCalled());
  });

  it('sends nothing to what is no address', async () => {
    show(<LoginScreen />);
    fireEvent.change(screen.getByPlaceholderText('Email address'), { target: { value: 'ada@one' } });
    await press('Send Verification Code');
    expect(toast()?.title).toBe('Invalid Email');
    expect(auth.signInWithOtp).not.toHaveBeenCalled();
  });

  it('passes the address on in lower case, without blanks', async () => {
    auth.signInWithOtp.mockResolvedValue({ error: null });
    show(<LoginScreen />);
    fireEvent.change(screen.getByPlaceholderText('Email address'), { target: { value: ' Ada@One.test ' } });
    await press('Send Verification Code');
    const params = { email: 'ada@one.test' };
    await waitFor(() => expect(router.push).toHaveBeenCalledWith({ pathname: '/verify-otp', params }));
  });
});

describe('entering the code', () => {
  afterEach(() => {
    vi.useRealTimers();
  });
  const boxes = () => screen.getAllByRole<HTMLInputElement>('textbox');
  const digits = () =>
    boxes()
      .map(({ value }) => value)
      .join('');
  const enter = (code: string) =>
    act(async () => {
      for (const [index, box] of boxes().entries()) {
        fireEvent.change(box, { target: { value: code.charAt(index) } });
      }
    });

  it.each([
    ['Token has expired or is invalid', 0, 'Invalid Code', ''],
    ['Token has expired or is invalid', 6, 'Code Expired', '123456'],
    ['Code has expired', 0, 'Code Expired', '123456'],
    ['Network request failed', 0, 'Verification Failed', '123456'],
  ])('takes "%s" after %i minutes for: %s', async (message, minutes, title, kept) => {
    auth.verifyOtp.mockResolvedValue({ data: {}, error: { message } });
    show(<VerifyOTPScreen />);
    const now = Date.now() + minutes * 60_000;
    vi.spyOn(Date, 'now').mockReturnValue(now);
    await enter('123456');
    expect([toast()?.title, digits()]).toEqual([title, kept]);
    vi.mocked(Date.now).mockRestore();
  });

  it('can be sent again in place of a new one, until there is an answer', async () => {
    const noAnswer = { name: 'AuthRetryableFetchError', message: 'HTTP 503' };
    auth.verifyOtp.mockResolvedValueOnce({ data: {}, error: { message: 'Network request failed' } });
    auth.verifyOtp.mockResolvedValueOnce({ data: {}, error: noAnswer });
    auth.verifyOtp.mockResolvedValueOnce({ data: {}, error: { message: 'Code has expired' } });
    show(<VerifyOTPScreen />);
    await enter('123456');
    expect(screen.queryByRole('button', { name: /Resend/ })).toBeNull();
    await press('Retry');
    await press('Retry');
    expect(auth.verifyOtp).toHaveBeenLastCalledWith(expect.objectContaining({ token: '123456' }));
    expect(screen.queryByRole('button', { name: 'Retry' })).toBeNull();
    screen.getByRole('button', { name: /Resend/ });
  });

  it('is still told from an expired one after no other could be sent', async () => {
    vi.useFakeTimers();
    auth.signInWithOtp.mockResolvedValue({ error: { status: 429, message: 'email rate limit exceeded' } });
    auth.verifyOtp.mockResolvedValue({ data: {}, error: { message: 'Token has expired or is invalid' } });
    show(<VerifyOTPScreen />);
    vi.setSystemTime(Date.now() + 6 * 60_000);
    for (let second = 0; second < 60; second += 1) await act(() => vi.advanceTimersByTimeAsync(1000));
    await press('Resend Code');
    expect(toast()?.text).toMatch('wait a few minutes');
    await enter('123456');
    expect(toast()?.title).toBe('Code Expired');
  });

  it('refuses letters and waits for the last gap', async () => {
    show(<VerifyOTPScreen />);
    await enter('12a45');
    expect(digits()).toBe('1245');
    expect(auth.verifyOtp).not.toHaveBeenCalled();
  });

  const other = { ...anchor, id: 9 };
  it.each([
    ['one business with one location', [anchor], [market], '/(tabs)/pos'],
    ['one business with two locations', [anchor], [market, harbour], '/select-location'],
    ['one business without locations', [anchor], [], '/select-location'],
    ['two businesses', [anchor, other], [], '/enter-business'],
    ['no business', [], [], '/enter-business'],
  ])('leads on with %s', async (_case, businesses, found, route) => {
    auth.verifyOtp.mockResolvedValue({ data: { session: { user: { id: 'ada' } } }, error: null });
    session.resolveUserBusinesses.mockResolvedValue({ businesses, primaryProfile: null });
    vi.mocked(locations.fetchLocationsForBusiness).mockResolvedValue(found);
    show(<VerifyOTPScreen />);
    await enter('123456');
    await waitFor(() => expect(router.replace).toHaveBeenCalledExactlyOnceWith(route));
  });

  it.each([
    ['the businesses', () => session.resolveUserBusinesses.mockRejectedValue(new Error('cut off'))],
    [
      'the locations',
      () => vi.mocked(locations.fetchLocationsForBusiness).mockRejectedValue(new Error('cut off')),
    ],
    ['the location chosen', () => scope.setActiveRestaurant.mockRejectedValue(new Error('cut off'))],
  ])('never asks again for a used code when %s fail', async (_case, fail) => {
    auth.verifyOtp.mockResolvedValue({ data: { session: { user: { id: 'ada' } } }, error: null });
    fail();
    show(<VerifyOTPScreen />);
    await enter('123456');
    await waitFor(() => expect(router.replace).toHaveBeenCalledExactlyOnceWith('/select-location'));
    expect(toast()).toBeNull();
  });
});

describe('a full device', () => {
  const full = /storage of this device is full/;
  beforeEach(() => {
    vi.spyOn(AsyncStorage, 'setItem').mockRejectedValue(
      new Error('database or disk is full (code 13 SQLITE_FULL)'),
    );
  });
  afterEach(() => {
    vi.mocked(AsyncStorage.setItem).mockRestore();
    isSignInWritten.mockReturnValue(true);
  });

  it('is named to whoever asks for a code', async () => {
    auth.signInWithOtp.mockResolvedValue({ error: null });
    show(<LoginScreen />);
    await press('Send Verification Code');
    expect(toast()?.text).toMatch(full);
  });

  it('is named to whoever chooses a location', async () => {
    worksAs('cashier', 3);
    show(<SelectLocationScreen />);
    expect(await screen.findAllByText(full)).not.toHaveLength(0);
  });

  it('is named to whoever it lets in until the next start', async () => {
    isSignInWritten.mockReturnValue(false);
    auth.verifyOtp.mockResolvedValue({ data: { session: { user: { id: 'ada' } } }, error: null });
    show(<VerifyOTPScreen />);
    for (const box of screen.getAllByRole('textbox')) fireEvent.change(box, { target: { value: '1' } });
    await waitFor(() => expect(toast()?.text).toMatch(full));
  });
});

describe('entering a business', () => {
  const submit = async (id: string) => {
    show(<EnterBusinessScreen />);
    fireEvent.change(screen.getByPlaceholderText(/Business ID/), { target: { value: id } });
    await press('Verify & Continue');
  };

  it.each([
    [' biz-0042 ', 42],
    ['#7', 7],
    ['12abc', 12],
    ['BIZ-#7', Number.NaN],
  ])('reads "%s"', (text, id) => expect(parseBusinessId(text)).toBe(id));

  it('refuses the kitchen and remembers nothing', async () => {
    worksAs('kitchen');
    await submit('7');
    expect(toast()?.text).toContain('(kitchen)');
    expect(session.setUserProfile).not.toHaveBeenCalled();
    expect(router.replace).not.toHaveBeenCalled();
  });

  it('forgets the business chosen before', async () => {
    await AsyncStorage.setItem('selected_business', '{"id":9}');
    worksAs('cashier');
    await submit('BIZ-7');
    expect(session.setUserProfile).toHaveBeenCalledWith(expect.objectContaining({ business_id: 7 }));
    expect(await AsyncStorage.getItem('selected_business')).toBeNull();
    expect(router.replace).toHaveBeenCalledWith('/select-location');
  });

  it('opens the register where the membership names its location', async () => {
    worksAs('cashier', 3);
    vi.mocked(locations.fetchLocationById).mockResolvedValue(market);
    await submit('7');
    expect(scope.setActiveRestaurant).toHaveBeenCalledWith(market);
    expect(router.replace).toHaveBeenCalledWith('/(tabs)/pos');
  });

  it('opens no register where the location is closed for good', async () => {
    worksAs('cashier', 3);
    vi.mocked(locations.fetchLocationById).mockResolvedValue({ ...market, active: false });
    await submit('7');
    expect(scope.setActiveRestaurant).not.toHaveBeenCalled();
    expect(router.replace).toHaveBeenCalledWith('/select-location');
  });
});

describe('choosing a location', () => {
  beforeEach(async () => {
    worksAs('cashier', 4);
    await AsyncStorage.setItem('userProfile', '{"user_id":"ada","business_id":7}');
  });

  it('takes the only one without asking', async () => {
    show(<SelectLocationScreen />);
    await waitFor(() => expect(router.replace).toHaveBeenCalledWith('/(tabs)/pos'));
    expect(scope.setActiveRestaurant).toHaveBeenCalledWith(market);
  });

  it('starts with the one where the user works', async () => {
    vi.mocked(locations.fetchLocationsForBusiness).mockResolvedValue([harbour, market]);
    show(<SelectLocationScreen />);
    await screen.findByText('Market');
    await press('Continue to POS');
    expect(scope.setActiveRestaurant).toHaveBeenCalledWith(harbour);
  });

  it('offers a refused user the way out', async () => {
    worksAs('kitchen');
    show(<SelectLocationScreen />);
    await screen.findByRole('button', { name: 'Retry' });
    expect(screen.getAllByText('Your role (kitchen) is not authorized for POS.')).not.toHaveLength(0);
    await press('Sign Out');
    expect(session.signOut).toHaveBeenCalledOnce();
  });

  it('tries again after a failure', async () => {
    vi.mocked(locations.fetchLocationsForBusiness).mockRejectedValueOnce(new Error('cut off'));
    show(<SelectLocationScreen />);
    await screen.findByRole('button', { name: 'Retry' });
    await press('Retry');
    await waitFor(() => expect(router.replace).toHaveBeenCalledWith('/(tabs)/pos'));
  });
});

it.each([
  ['maria@mail.example.com', 'ma***@ma***.com'],
  ['maria', 'maria'],
  [undefined, ''],
])('shows %s as %s', (email, shown) => expect(maskEmailForDisplay(email)).toBe(shown));
