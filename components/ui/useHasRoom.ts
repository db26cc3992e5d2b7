import { useWindowDimensions } from 'react-native';

const ROOM_FOR_DETAILS = 1240;

/** Whether the window is wide enough for icons and second lines beside what is needed. */
export const useHasRoom = () => useWindowDimensions().width >= ROOM_FOR_DETAILS;
