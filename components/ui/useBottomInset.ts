import { useContext } from 'react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** How much of the screen's lower edge lies beneath the system's buttons. */
export const useBottomInset = (): number => useContext(SafeAreaInsetsContext)?.bottom ?? 0;
