import type { ViewStyle } from 'react-native';
import { useHasRoom } from '../ui/useHasRoom';

type Column = 'number' | 'customer' | 'source' | 'type' | 'status' | 'total' | 'date' | 'actions';
type Width = Pick<ViewStyle, 'flex' | 'width' | 'minWidth' | 'paddingRight' | 'display'>;

/** Wide enough for each language's longest word. */
const WIDE: Record<Column, Width> = {
  number: { width: 108 },
  customer: { flex: 1, minWidth: 120, paddingRight: 6 },
  source: { width: 62 },
  type: { width: 168 },
  status: { width: 136 },
  total: { width: 74 },
  // Date and time, one above the other.
  date: { width: 88 },
  actions: { width: 308 },
};

/** Nothing may push the actions out of sight, not even on a tablet 960 wide. Staff miss the source least. */
const NARROW: typeof WIDE = {
  ...WIDE,
  number: { width: 82 },
  customer: { flex: 1, minWidth: 100, paddingRight: 4 },
  source: { display: 'none' },
  type: { width: 96, paddingRight: 4 },
  status: { width: 114 },
  total: { width: 67 },
  date: { width: 78 },
  actions: { width: 244 },
};

/** The columns of the orders, for their headers and rows alike. */
export const useColumns = () => (useHasRoom() ? WIDE : NARROW);
