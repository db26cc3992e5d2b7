import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { useSession } from '../providers/SessionProvider';
import { useTenantScope } from '../providers/TenantScope';
import { type CustomerRecord, customerService } from '../services/CustomerService';
import { CustomerProvider, useCustomers } from './CustomerContext';

vi.mock('../providers/SessionProvider', () => ({ useSession: vi.fn() }));
vi.mock('../providers/TenantScope', () => ({ useTenantScope: vi.fn() }));

const [ann, bob] = [{ id: 1 }, { id: 2 }] as [CustomerRecord, CustomerRecord];
const search = vi.spyOn(customerService, 'searchCustomers');

function signedIn(isAuthenticated: boolean, businessId: number | null = 7) {
  vi.mocked(useSession).mockReturnValue({ isAuthenticated } as ReturnType<typeof useSession>);
  vi.mocked(useTenantScope).mockReturnValue({ businessId } as ReturnType<typeof useTenantScope>);
}

/** Searches that are answered when the test says so. */
function holdAnswers() {
  const answers: ((customers: CustomerRecord[]) => void)[] = [];
  search.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  return answers;
}

const start = () => renderHook(useCustomers, { wrapper: CustomerProvider });

beforeEach(() => signedIn(true));

it('shows the later of two searches, and gives each caller its own answer', async () => {
  const answers = holdAnswers();
  const { result } = start();
  await act(async () => {
    const both = [result.current.searchCustomers('ann'), result.current.searchCustomers('bob')];
    answers[1]?.([bob]);
    answers[0]?.([ann]);
    expect(await Promise.all(both)).toEqual([[ann], [bob]]);
  });
  expect(result.current).toMatchObject({ customers: [bob], loading: false });
});

it('shows nothing of a business that was left while its answer was under way', async () => {
  const answers = holdAnswers();
  const { result, rerender } = start();
  act(() => void result.current.searchCustomers('ann'));
  expect(result.current.loading).toBe(true);
  signedIn(true, 8);
  rerender();
  await act(async () => answers[0]?.([ann]));
  expect(result.current).toMatchObject({ customers: [], loading: false });
});

it('answers a failed search with nobody, and says why', async () => {
  search.mockRejectedValue(new Error(''));
  const { result } = start();
  await act(async () => expect(await result.current.searchCustomers('ann')).toEqual([]));
  expect(result.current.error?.kind).toBe('refused');
});

it('searches only for somebody who is signed in', async () => {
  signedIn(false);
  const { result } = start();
  expect(await result.current.searchCustomers('ann')).toEqual([]);
  expect(search).not.toHaveBeenCalled();
});

it('lists a changed customer in its place and a new one first', async () => {
  search.mockResolvedValue([ann, bob]);
  const { result } = start();
  await act(() => result.current.loadCustomers());
  const renamed = { ...bob, name: 'Bo' };
  const carl = { ...ann, id: 3 };
  vi.spyOn(customerService, 'updateCustomer').mockResolvedValueOnce(renamed);
  vi.spyOn(customerService, 'createCustomer').mockResolvedValueOnce(carl);
  await act(() => result.current.updateCustomer(2, { name: 'Bo' }));
  await act(() => result.current.createCustomer({ name: 'Carl' }));
  expect(result.current.customers).toEqual([carl, ann, renamed]);
});
