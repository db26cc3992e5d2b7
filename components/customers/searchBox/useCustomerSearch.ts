import { useEffect, useState } from 'react';
import type { CustomerRecord } from '../../../app/services/CustomerService';
import type { CustomerSearchProps } from './types';

const SHORTEST_SEARCH = 3;
const PAUSE_IN_TYPING_MS = 250;
const AGAIN_MS = 3000;

const isLongEnough = (text: string) => text.trim().length >= SHORTEST_SEARCH;

/** Finds customers while their name or phone is typed. `results` is null when there is nothing to show. */
export function useCustomerSearch(
  { searchCustomers, searchResetKey, hasSearchFailed }: Omit<CustomerSearchProps, 'onSelectCustomer'>,
  isActive: boolean,
) {
  // Each new object is searched for, also with the same text.
  const [wanted, setWanted] = useState({ text: '' });
  const { text } = wanted;
  const [results, setResults] = useState<CustomerRecord[] | null>(null);
  const [knownResetKey, setKnownResetKey] = useState(searchResetKey);

  // Results stay while the next ones are looked for, so that the list doesn't flicker under the finger.
  const setText = (next: string) => {
    setWanted({ text: next });
    if (!isLongEnough(next)) setResults(null);
  };
  if (searchResetKey !== knownResetKey) {
    setKnownResetKey(searchResetKey);
    setText('');
  }

  useEffect(() => {
    if (!isActive || !isLongEnough(wanted.text)) return undefined;
    let isLatest = true;
    const search = async () => {
      const found = await searchCustomers(wanted.text);
      if (isLatest) setResults(Array.isArray(found) ? found : []);
    };
    const hideResults = () => {
      if (isLatest) setResults(null);
    };
    const timer = setTimeout(() => void search().catch(hideResults), PAUSE_IN_TYPING_MS);
    return () => {
      isLatest = false;
      clearTimeout(timer);
    };
  }, [isActive, searchCustomers, wanted]);

  // Nobody types the same name once more when the network is back.
  const isToRepeat = isActive && hasSearchFailed && isLongEnough(text);
  useEffect(() => {
    if (!isToRepeat) return undefined;
    const timer = setInterval(() => setWanted((last) => ({ ...last })), AGAIN_MS);
    return () => clearInterval(timer);
  }, [isToRepeat]);

  return { text, setText, results, hideResults: () => setResults(null) };
}
