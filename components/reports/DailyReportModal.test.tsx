import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { answerWith, refusal, sentTo } from '../../app/data/testing';
import { useConnection } from '../../app/providers/network/connection';
import type { OrderView } from '../../app/services/orders/types';
import { setActiveStoreTimeZone } from '../../app/utils/storeTimeZone';
import * as documents from '../../platform/documents';
import DailyReportModal from './DailyReportModal';

vi.mock(
  '../../app/services/supabase/client',
  async () => (await import('../../app/data/testing')).recordingClient,
);

const HARBOR = {
  id: 2,
  business_id: 1,
  name: 'Harbor',
  timezone: 'America/New_York',
  address: { city: 'Salem' },
};
const order = (createdAt: string, totalAmount: number) =>
  ({
    id: totalAmount,
    createdAt,
    totalAmount,
    status: 'done',
    fulfillment_type: 'pickup',
    items: [],
  }) as Partial<OrderView> as OrderView;
/** Of last evening, of this night, and one that was left open last week. */
const EVENING = order('2027-01-15T23:00:00+00:00', 2000);
const NIGHT = order('2027-01-16T05:40:00+00:00', 365);
const STALE = order('2027-01-08T23:00:00+00:00', 9900);

const show = (orders: OrderView[], isOpen = true) => (
  <DailyReportModal visible={isOpen} orders={orders} restaurant={HARBOR} onClose={() => {}} />
);
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const cash = (amount: number) => [
  { id: amount, created_at: EVENING.createdAt, status: 'succeeded', payment_method: 'cash', amount },
];

beforeEach(() => {
  // Ten past one at the store.
  vi.useFakeTimers({ now: new Date('2027-01-16T06:10:00Z'), toFake: ['Date'] });
  setActiveStoreTimeZone('America/New_York');
  answerWith(() => cash(2365));
});
afterEach(() => {
  vi.useRealTimers();
  setActiveStoreTimeZone(null);
});

it('covers the whole evening past midnight, under its date', async () => {
  render(show([NIGHT, EVENING, STALE]));
  expect(await screen.findByText('01/15/2027')).toBeTruthy();
  expect(sentTo('charges')[0].filters.created_at).toBe('lt.2027-01-16T11:00:00.000Z');
  expect(screen.getByTestId('daily-report').textContent).toMatch(/Pickup\$23\.65.*2 orders/);
  expect(screen.getAllByText('$23.65').length).toBeGreaterThan(2);
});

it('says that the payments are missing, and prints nothing until they are there', async () => {
  answerWith(() => refusal('57014', 500));
  const print = vi.spyOn(documents, 'printHtml').mockResolvedValue();
  const { rerender } = render(show([EVENING]));
  expect(await screen.findByText("The day's payments could not be loaded. Refused: 57014")).toBeTruthy();
  expect(screen.queryByText('$0.00')).toBeNull();
  expect(screen.queryByRole('button', { name: 'Print Report' })).toBeNull();

  answerWith(() => cash(2000));
  act(() => {
    useConnection.setState({ isConnected: false });
    useConnection.setState({ isConnected: true });
  });
  await screen.findByText('01/15/2027');
  press('Print Report');
  await waitFor(() => expect(print).toHaveBeenCalledOnce());
  const [page] = print.mock.calls[0];
  expect(page).toContain('Salem');
  expect(page).toContain('01/15/2027');

  // A change of some order leaves the figures in place until newer ones have come.
  answerWith(() => cash(2365));
  rerender(show([EVENING, NIGHT]));
  expect(screen.getByText('01/15/2027')).toBeTruthy();
  await waitFor(() => expect(screen.getAllByText('$23.65').length).toBeGreaterThan(2));
});

it('offers no figures of its last opening to be signed', async () => {
  const { rerender } = render(show([EVENING]));
  await screen.findByText('01/15/2027');
  rerender(show([EVENING], false));
  rerender(show([EVENING, NIGHT]));
  expect(screen.queryByRole('button', { name: 'Print Report' })).toBeNull();
  expect(await screen.findByText('2 orders')).toBeTruthy();
});
