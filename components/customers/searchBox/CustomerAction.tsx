import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { BorderRadius, Colors, FontSizes } from '../../theme';
import type { IconName } from '../../ui/Button';

interface CustomerActionProps {
  icon: IconName;
  label: string;
  onPress: () => void;
}

/** Beside the order's time. Where that leaves no room for the label, the label wraps out of sight. */
export const CustomerAction = ({ icon, label, onPress }: CustomerActionProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    onPress={onPress}
    style={({ pressed }) => [styles.action, pressed ? styles.pressed : null]}
  >
    <View style={styles.icon}>
      <Ionicons name={icon} size={18} color={Colors.gray800} />
    </View>
    <Text style={styles.label}>{label}</Text>
  </Pressable>
);

const HEIGHT = 44;

const styles = StyleSheet.create({
  action: {
    minWidth: HEIGHT,
    height: HEIGHT,
    flexShrink: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'center',
    columnGap: 6,
    overflow: 'hidden',
    paddingHorizontal: 8,
    marginLeft: 'auto',
    borderWidth: 1,
    borderColor: Colors.borderDark,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  pressed: { backgroundColor: Colors.gray50 },
  icon: { height: HEIGHT - 2, justifyContent: 'center' },
  label: { fontSize: FontSizes.sm, lineHeight: HEIGHT - 2, fontWeight: '700', color: Colors.gray800 },
});
