import { Children, type ReactNode } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';

const HALF_GAP = 4;
export const WIDEST_DIALOG = 1180;

interface TileGridProps {
  narrowestTile: number;
  children: ReactNode;
}

/** Tiles of equal width, as many beside each other as have room. */
export function TileGrid({ narrowestTile, children }: TileGridProps) {
  const width = Math.min(useWindowDimensions().width, WIDEST_DIALOG);
  const columns = Math.max(1, Math.floor(width / narrowestTile));
  return (
    <View style={styles.grid}>
      {Children.map(children, (tile) => (
        <View style={[styles.cell, { width: `${100 / columns}%` }]}>{tile}</View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', margin: -HALF_GAP },
  cell: { padding: HALF_GAP },
});
