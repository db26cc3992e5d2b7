import { StyleSheet } from 'react-native';

/** The columns of the orders, for their headers and rows alike. */
export const COLUMNS = StyleSheet.create({
  number: { width: 114 },
  customer: { flex: 1, minWidth: 120, paddingRight: 12 },
  source: { width: 60 },
  type: { width: 180 },
  status: { width: 116 },
  total: { width: 76 },
  // Date and time, one above the other.
  date: { width: 84 },
  actions: { width: 304 },
});
