import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { ExpoRoot } from 'expo-router';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import TabsLayout from '../../app/(tabs)/_layout';
import { AlertProvider } from '../../app/context/AlertContext';
import type { OutboxEntry } from '../../app/store/outbox/types';
import { pagesOf } from '../../test/pagesOf';

const network = vi.hoisted(() => ({
  isConnected: true,
  syncQueue: [] as OutboxEntry[],
  deadLetterQueue: [] as OutboxEntry[],
  retryDeadLetter: vi.fn(),
  dismissDeadLetter: vi.fn(),
  triggerSync: vi.fn(async () => undefined),
}));
const session = vi.hoisted(() => ({ isReady: true, isAuthenticated: true }));

vi.mock('../../app/providers/NetworkProvider', () => ({ useNetwork: () => network }));
vi.mock('../../app/providers/SessionProvider', () => ({ useSession: () => session }));
vi.mock('../../app/providers/TenantScope', () => ({
  useTenantScope: () => ({ activeRestaurant: { name: 'Harbour Street', business_id: 1 }, isLoading: false }),
}));
vi.mock('../pos/PosScreen', () => ({
  PosScreen: ({ isShown }: { isShown: boolean }) => (isShown ? <Text>The menu</Text> : null),
}));

const NO_INSETS = { top: 0, bottom: 0, left: 0, right: 0 };
const Layout = () => (
  <SafeAreaProvider initialMetrics={{ insets: NO_INSETS, frame: { x: 0, y: 0, width: 1280, height: 800 } }}>
    <AlertProvider>
      <TabsLayout />
    </AlertProvider>
  </SafeAreaProvider>
);
const pages = pagesOf({
  './(tabs)/_layout.tsx': Layout,
  './(tabs)/pos.tsx': () => <></>,
  './(tabs)/orders.tsx': () => <Text>The orders</Text>,
});

const open = (location = '/pos') => render(<ExpoRoot context={pages} location={location} />);
const selectedTab = () => screen.getByRole('tab', { selected: true }).getAttribute('aria-label');

const refused = (entry: Partial<OutboxEntry>): OutboxEntry => ({
  id: 'pos_off_1',
  idempotencyKey: '',
  mode: 'cash_paid',
  businessId: 1,
  locationId: 1,
  orderData: {},
  createdAt: '2027-01-01T10:00:00.000Z',
  retryCount: 3,
  lastError: null,
  status: 'dead_letter',
  ...entry,
});

beforeEach(() => {
  Object.assign(network, { isConnected: true, syncQueue: [], deadLetterQueue: [] });
  Object.assign(session, { isReady: true, isAuthenticated: true });
});

describe('shell around the tabs', () => {
  it('switches tabs and shows which one is open', async () => {
    open('/orders');
    expect(await screen.findByText('The orders')).toBeTruthy();
    expect(selectedTab()).toBe('Orders');
    fireEvent.click(screen.getByRole('tab', { name: 'Menu' }));
    expect(await screen.findByText('The menu')).toBeTruthy();
    expect(screen.queryByText('The orders')).toBeNull();
    expect(selectedTab()).toBe('Menu');
  });

  it('remembers on the device whether the sidebar is collapsed', async () => {
    const { unmount } = open();
    fireEvent.click(await screen.findByTestId('sidebar-toggle'));
    expect(screen.queryByText('Orders')).toBeNull();
    await waitFor(async () => expect(await AsyncStorage.getItem('@pos_sidebar_collapsed')).toBe('true'));
    unmount();
    open();
    fireEvent.click(await screen.findByLabelText('Expand the sidebar'));
    expect(screen.getByText('Orders')).toBeTruthy();
  });

  it('shows nothing to somebody who is not signed in', async () => {
    session.isAuthenticated = false;
    open();
    await waitFor(() => expect(screen.queryByText('Loading...')).toBeNull());
    expect(screen.queryByTestId('sidebar-toggle')).toBeNull();
    expect(screen.queryByText('The menu')).toBeNull();
  });

  it.each([
    [true, [], 'Online'],
    [true, [1, 1], 'Syncing (2)'],
    [true, [2], 'Online'],
    [false, [], 'Offline'],
    [false, [1, 2, 1], 'Offline (2 queued)'],
  ])(
    'connected %s, with orders of the businesses %j waiting, reads %s',
    async (isConnected, owners, text) => {
      const syncQueue = owners.map((businessId) => refused({ businessId, status: 'pending' }));
      Object.assign(network, { isConnected, syncQueue });
      open();
      expect((await screen.findByTestId('connection-state')).textContent).toBe(text);
    },
  );
});

describe('orders that the backend refused for good', () => {
  const cash = refused({
    id: 'a',
    idempotencyKey: 'pos_off_cash_0_ab12cd',
    orderData: JSON.parse('{"orderPayload":{"total":950}}'),
    deadLetterReason: 'Item sold out',
  });
  const unpaid = refused({ id: 'pos_off_saved_77', mode: 'pay_later' });

  const askAbout = async (orders: OutboxEntry[]) => {
    network.deadLetterQueue = orders;
    open();
    const badge = await screen.findByTestId('failed-orders');
    fireEvent.click(badge);
    return { badge: badge.textContent, alert: within(await screen.findByTestId('alert')) };
  };

  it('are called cash-paid when they all are', async () => {
    const { badge, alert } = await askAbout([cash]);
    expect(badge).toBe('1 Cash Sync Failed');
    expect(alert.getByText('Cash Orders Failed to Sync')).toBeTruthy();
    expect(alert.getByText(/Order 0_ab12cd \(\$9\.50\): Item sold out$/)).toBeTruthy();
  });

  it('are all listed, with the money in the drawer named', async () => {
    const { badge, alert } = await askAbout([cash, unpaid]);
    expect(badge).toBe('2 Order Syncs Failed');
    const message = alert.getByText(/2 offline order/).textContent;
    expect(message).not.toContain('cash-paid');
    expect(message).toContain('Order 0_ab12cd ($9.50, paid in cash): Item sold out');
    expect(message).toContain('Order saved_77 ($0.00): An unknown error occurred.');
  });

  it.each([
    ['Retry All', network.retryDeadLetter, 1],
    ['Dismiss', network.dismissDeadLetter, 0],
  ])('%s acts on each of them', async (choice, operation, drains) => {
    const { alert } = await askAbout([cash, unpaid]);
    fireEvent.click(alert.getByText(choice));
    expect(operation.mock.calls).toEqual([['a'], ['pos_off_saved_77']]);
    expect(network.triggerSync).toHaveBeenCalledTimes(drains);
    expect(screen.queryByTestId('alert')).toBeNull();
  });
});
