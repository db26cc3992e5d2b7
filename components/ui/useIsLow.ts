import { useWindowDimensions } from 'react-native';

/** Whether the screen is one of the small tablets', where each row counts. */
export const useIsLow = (): boolean => useWindowDimensions().height < 700;
