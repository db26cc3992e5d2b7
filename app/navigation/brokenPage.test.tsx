import { act, fireEvent, render, screen } from '@testing-library/react';
import { ExpoRoot, router, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import TabsLayout from '../(tabs)/_layout';
import MenuTab from '../(tabs)/pos';
import { pagesOf } from '../../test/pagesOf';
import RootLayout from '../_layout';
import Index from '../index';

vi.mock('./pages', () => ({ pages: Object.assign(() => {}, { keys: () => [] }) }));

let isBroken = true;
const Login = () => {
  const [, redraw] = useState({});
  if (isBroken) throw new Error('Broken');
  return <Text onPress={() => redraw({})}>Sign in</Text>;
};
const EnterCode = () => {
  const [, redraw] = useState({});
  const { email } = useLocalSearchParams<{ email: string }>();
  if (isBroken) throw new Error('Broken');
  return <Text onPress={() => redraw({})}>Code for {email}</Text>;
};
const pages = pagesOf({
  './verify-otp.tsx': EnterCode,
  './_layout.tsx': RootLayout,
  './index.tsx': Index,
  './login.tsx': Login,
  './(tabs)/_layout.tsx': TabsLayout,
  './(tabs)/pos.tsx': MenuTab,
});

it('tries a page of the sign-in again, whether it broke at the start or later', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  render(<ExpoRoot context={pages} location="/" />);
  const tryAgain = await screen.findByText('Try Again');
  isBroken = false;
  fireEvent.click(tryAgain);
  const page = await screen.findByText('Sign in');

  isBroken = true;
  fireEvent.click(page);
  isBroken = false;
  fireEvent.click(await screen.findByText('Try Again'));
  expect(await screen.findByText('Sign in')).toBeTruthy();

  // The code is on its way to this address.
  act(() => router.push({ pathname: '/verify-otp', params: { email: 'ada@one.test' } }));
  const entry = await screen.findByText('Code for ada@one.test');
  isBroken = true;
  fireEvent.click(entry);
  isBroken = false;
  fireEvent.click(await screen.findByText('Try Again'));
  expect(await screen.findByText('Code for ada@one.test')).toBeTruthy();
});
