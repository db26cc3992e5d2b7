import { useEffect, useState } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { DOUBLE_TAP_MS } from '../../app/shared/doubleTap';

/**
 * Around a list that also changes by itself. Whoever aims at a row would press the one that has just come to its place,
 * and a double tap that completes an order would complete the next one, too: rows that moved take no taps for a moment.
 */
export function SteadyRows({ rows, children, ...view }: ViewProps & { rows: readonly { id: number }[] }) {
  const places = rows.map(({ id }) => id).join();
  const [seenPlaces, setSeenPlaces] = useState(places);
  useEffect(() => {
    const timer = setTimeout(() => setSeenPlaces(places), DOUBLE_TAP_MS);
    return () => clearTimeout(timer);
  }, [places]);
  return (
    <View {...view}>
      {children}
      {places === seenPlaces ? null : (
        // Android would leave out a view that shows nothing.
        <View collapsable={false} style={StyleSheet.absoluteFill} />
      )}
    </View>
  );
}
