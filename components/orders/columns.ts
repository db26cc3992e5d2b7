import { StyleSheet } from 'react-native';

/** The columns of the orders, for their headers and rows alike: wide enough for each language's longest word. */
export const COLUMNS = StyleSheet.create({
  number: { width: 108 },
  customer: { flex: 1, minWidth: 120, paddingRight: 6 },
  source: { width: 62 },
  type: { width: 168 },
  status: { width: 136 },
  total: { width: 74 },
  // Date and time, one above the other.
  date: { width: 88 },
  actions: { width: 308 },
});
