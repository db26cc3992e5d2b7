import { StyleSheet } from 'react-native';

/** The columns of the orders, for their headers and rows alike. */
export const COLUMNS = StyleSheet.create({
  number: { width: 76 },
  customer: { flex: 1, minWidth: 120, paddingRight: 12 },
  source: { width: 68 },
  type: { width: 164 },
  status: { width: 126 },
  total: { width: 80 },
  // Date and time, one above the other.
  date: { width: 92 },
  actions: { width: 300 },
});
