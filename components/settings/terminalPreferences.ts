import { useEffect } from 'react';
import { create } from 'zustand';
import { useTenantScope } from '../../app/providers/TenantScope';
import { isRecord } from '../../app/shared/fields';
import { ONLY_SIMULATED } from '../../platform/cardReader';
import { storage } from '../../platform/storage';

const KEY = 'terminalSettings';

const DEFAULTS = {
  soundEnabled: true,
  notificationsEnabled: true,
  autoRefresh: true,
  locationSwitchEnabled: true,
  isSimulationMode: ONLY_SIMULATED,
};

type TerminalPreferences = typeof DEFAULTS;

/** What is set up on this device. Until it was read, a change would store the defaults over it. */
const usePreferences = create(() => ({ ...DEFAULTS, isRead: false }));

async function readPreferences(): Promise<void> {
  const stored: unknown = JSON.parse((await storage.getItem(KEY).catch(() => null)) ?? 'null');
  const read = (name: keyof TerminalPreferences) => {
    const value = isRecord(stored) ? stored[name] : null;
    return typeof value === 'boolean' ? value : DEFAULTS[name];
  };
  usePreferences.setState({
    soundEnabled: read('soundEnabled'),
    notificationsEnabled: read('notificationsEnabled'),
    autoRefresh: read('autoRefresh'),
    locationSwitchEnabled: read('locationSwitchEnabled'),
    isSimulationMode: read('isSimulationMode'),
    isRead: true,
  });
}

function save(changes: Partial<TerminalPreferences>): void {
  const { isRead, ...preferences } = usePreferences.getState();
  if (!isRead) return;
  usePreferences.setState(changes);
  storage.setItem(KEY, JSON.stringify({ ...preferences, ...changes })).catch(() => {});
}

export function useTerminalPreferences() {
  const { business, stripeTestMode } = useTenantScope();
  const { isRead, ...preferences } = usePreferences();
  useEffect(() => {
    readPreferences().catch(() => usePreferences.setState({ isRead: true }));
  }, []);

  // Until the business is known, nobody knows either whether it takes real payments.
  const isLive = business !== null && !stripeTestMode;
  useEffect(() => {
    if (isRead && isLive) save({ isSimulationMode: DEFAULTS.isSimulationMode });
  }, [isRead, isLive]);
  return { ...preferences, isSimulationMode: preferences.isSimulationMode && stripeTestMode, save };
}
