import { createContext, useContext, useMemo, useState, type ReactNode } from 'react';
import { AlertModal, type AlertChoice } from '../../components/AlertModal';

export type { AlertChoice };

interface AlertOptions {
  isDestructive?: boolean;
  onConfirm?: () => void;
}

interface AlertRecord extends AlertOptions {
  title?: string;
  message?: string;
}

interface AlertState {
  visible: boolean;
  title: string;
  message: string;
  isDestructive: boolean;
  onConfirm: (() => void) | null;
  choices: AlertChoice[] | null;
}

export interface ShowAlert {
  (title: string, message?: unknown, options?: AlertOptions | AlertChoice[] | string): void;
  (alert?: AlertRecord): void;
}

export interface AlertContextValue {
  showAlert: ShowAlert;
  hideAlert: () => void;
}

const CLOSED: AlertState = {
  visible: false,
  title: '',
  message: '',
  isDestructive: false,
  onConfirm: null,
  choices: null,
};

const AlertContext = createContext<AlertContextValue | null>(null);

export function useAlert(): AlertContextValue {
  const value = useContext(AlertContext);
  if (!value) throw new Error('useAlert must be used within an AlertProvider');
  return value;
}

function stateFromRecord({ title, message, isDestructive, onConfirm }: AlertRecord): AlertState {
  return {
    visible: true,
    title: title ?? '',
    message: message ?? '',
    isDestructive: isDestructive ?? false,
    onConfirm: onConfirm ?? null,
    choices: null,
  };
}

function toAlertState(
  first: string | AlertRecord = {},
  message?: unknown,
  third?: AlertOptions | AlertChoice[] | string,
): AlertState {
  if (typeof first !== 'string') return stateFromRecord(first);
  const text = typeof message === 'string' ? message : '';
  if (Array.isArray(third) && third.length > 0) {
    return { ...stateFromRecord({ title: first, message: text }), choices: third };
  }
  const options = third && typeof third === 'object' && !Array.isArray(third) ? third : {};
  return stateFromRecord({
    title: first,
    message: text,
    isDestructive: Boolean(options.isDestructive),
    onConfirm: options.onConfirm,
  });
}

export function AlertProvider({ children }: { children: ReactNode }) {
  const [alert, setAlert] = useState<AlertState>(CLOSED);

  // Made once: a screen that can open an alert is not drawn again when one opens or closes.
  const value = useMemo<AlertContextValue>(
    () => ({
      showAlert: (...args: Parameters<typeof toAlertState>) => setAlert(toAlertState(...args)),
      hideAlert: () => setAlert((current) => ({ ...current, visible: false })),
    }),
    [],
  );

  return (
    <AlertContext.Provider value={value}>
      {children}
      <AlertModal
        visible={alert.visible}
        title={alert.title}
        message={alert.message}
        isDestructive={alert.isDestructive}
        // A check mark would call a question settled.
        iconName={alert.isDestructive || alert.choices ? 'alert-circle-outline' : 'checkmark-circle-outline'}
        onConfirm={alert.onConfirm ?? value.hideAlert}
        choices={alert.choices}
        onDismiss={value.hideAlert}
        onChoice={(choice) => {
          // Closed first, so that the choice may open another alert.
          value.hideAlert();
          choice.onPress?.();
        }}
      />
    </AlertContext.Provider>
  );
}
