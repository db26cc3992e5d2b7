import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes, Shadows, Spacing } from '../../theme';

interface LocationCardProps {
  name: string;
  address: string;
  isSelected: boolean;
  onPress: () => void;
}

export function LocationCard({ name, address, isSelected, onPress }: LocationCardProps) {
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={name}
      accessibilityState={{ checked: isSelected }}
      onPress={onPress}
      style={({ pressed }) => [
        styles.card,
        pressed && !isSelected ? styles.pressed : null,
        isSelected ? styles.selected : null,
      ]}
    >
      <View style={[styles.pin, isSelected ? styles.selectedPin : null]}>
        <Ionicons
          name={isSelected ? 'location' : 'location-outline'}
          size={26}
          color={isSelected ? Colors.white : Colors.gray500}
        />
      </View>
      <View style={styles.texts}>
        <Text style={[styles.name, isSelected ? styles.selectedName : null]}>{name}</Text>
        <Text style={styles.address}>{address}</Text>
      </View>
      <Ionicons
        name="checkmark-circle"
        size={28}
        color={Colors.primary}
        style={isSelected ? null : styles.hidden}
      />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    ...Shadows.small,
    minHeight: 88,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    padding: Spacing.md,
    borderWidth: 2,
    borderColor: Colors.border,
    borderRadius: BorderRadius.xl,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray100 },
  selected: { borderColor: Colors.primary, backgroundColor: '#FEF2F2' },
  pin: {
    width: 52,
    height: 52,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.full,
    backgroundColor: Colors.gray100,
  },
  selectedPin: { backgroundColor: Colors.primary },
  texts: { flex: 1 },
  name: { fontSize: FontSizes.lg, fontWeight: '700', color: Colors.gray900 },
  selectedName: { color: Colors.primaryDark },
  address: { marginTop: 2, fontSize: FontSizes.sm + 1, lineHeight: 21, color: Colors.gray500 },
  // Keeps its place, so that the text does not wrap anew when a card is chosen.
  hidden: { opacity: 0 },
});
