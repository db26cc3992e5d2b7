import { memo, useRef } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import type { TimeSlot } from './bookableTimes';

const SLOTS_IN_ROW = 3;
const TILE_HEIGHT = 56;
const GAP = 8;
/** Of the row before, so that nobody takes the first one in sight for the day's first. */
const EARLIER_IN_SIGHT = 24;

interface SlotGridProps {
  slots: readonly TimeSlot[];
  /** In sight at first. */
  likely?: TimeSlot;
  chosen: TimeSlot | null;
  onChoose: (slot: TimeSlot) => void;
}

export function SlotGrid({ slots, likely, chosen, onChoose }: SlotGridProps) {
  const list = useRef<ScrollView>(null);
  const rows = Array.from({ length: Math.ceil(slots.length / SLOTS_IN_ROW) }, (_, row) =>
    slots.slice(row * SLOTS_IN_ROW, (row + 1) * SLOTS_IN_ROW),
  );
  const likelyRow = rows.findIndex((row) => row.some((slot) => slot === likely));

  const showLikely = () => {
    const y = Math.max(0, likelyRow * (TILE_HEIGHT + GAP) - EARLIER_IN_SIGHT);
    list.current?.scrollTo({ y, animated: false });
  };

  return (
    <ScrollView
      ref={list}
      keyboardShouldPersistTaps="handled"
      onContentSizeChange={showLikely}
      style={styles.list}
      contentContainerStyle={styles.content}
    >
      {rows.map((row) => (
        <View key={row[0].value} style={styles.row}>
          {row.map((slot) => (
            <SlotTile key={slot.value} slot={slot} isChosen={slot === chosen} onChoose={onChoose} />
          ))}
          {Array.from({ length: SLOTS_IN_ROW - row.length }, (_, place) => (
            <View key={place} style={styles.space} />
          ))}
        </View>
      ))}
    </ScrollView>
  );
}

interface SlotTileProps {
  slot: TimeSlot;
  isChosen: boolean;
  onChoose: (slot: TimeSlot) => void;
}

const SlotTile = memo(function SlotTile({ slot, isChosen, onChoose }: SlotTileProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityState={{ selected: isChosen, disabled: slot.disabled }}
      aria-pressed={isChosen}
      disabled={slot.disabled}
      onPress={() => onChoose(slot)}
      style={({ pressed }) => [
        styles.tile,
        slot.disabled ? styles.pastTile : null,
        pressed ? styles.pressedTile : null,
        isChosen ? styles.chosenTile : null,
      ]}
    >
      <Text
        style={[styles.time, slot.disabled ? styles.pastTime : null, isChosen ? styles.chosenTime : null]}
      >
        {slot.time}
      </Text>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  list: { flex: 1 },
  content: { gap: GAP, paddingBottom: Spacing.sm },
  row: { flexDirection: 'row', gap: GAP },
  space: { flex: 1 },
  tile: {
    flex: 1,
    height: TILE_HEIGHT,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1.5,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pastTile: { borderColor: Colors.borderLight, backgroundColor: Colors.gray50 },
  pressedTile: { backgroundColor: Colors.productActive },
  chosenTile: { borderColor: Colors.primary, backgroundColor: Colors.primary },
  time: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900, fontVariant: ['tabular-nums'] },
  pastTime: { fontWeight: '500', color: Colors.gray400, textDecorationLine: 'line-through' },
  chosenTime: { color: Colors.white },
});
