import { StyleSheet } from 'react-native';

/** The columns of the orders, for their headers and rows alike. */
export const COLUMNS = StyleSheet.create({
  number: { width: 108 },
  customer: { flex: 1, minWidth: 120, paddingRight: 8 },
  source: { width: 62 },
  type: { width: 178 },
  status: { width: 124 },
  total: { width: 74 },
  // Date and time, one above the other.
  date: { width: 84 },
  actions: { width: 304 },
});
