import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, Spacing } from '../../theme';

const ROWS = [
  ['7', '8', '9'],
  ['4', '5', '6'],
  ['1', '2', '3'],
  ['.', '0', 'BACKSPACE'],
];

export function CashKeypad({ onKey }: { onKey: (key: string) => void }) {
  const { t } = useI18n();
  return (
    <View style={styles.keypad}>
      {ROWS.map((row) => (
        <View key={row[0]} style={styles.row}>
          {row.map((key) => (
            <Pressable
              key={key}
              accessibilityRole="button"
              accessibilityLabel={key === 'BACKSPACE' ? t('payment.backspace') : key}
              onPress={() => onKey(key)}
              style={({ pressed }) => [styles.key, pressed && styles.pressed]}
            >
              {key === 'BACKSPACE' ? (
                <Ionicons name="backspace-outline" size={30} color={Colors.gray700} />
              ) : (
                <Text style={styles.text}>{key}</Text>
              )}
            </Pressable>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  // Its keys don't fill the room that is left: they would grow with what stands beside them, and push the button away.
  keypad: { gap: Spacing.sm },
  row: { flexDirection: 'row', gap: Spacing.sm },
  key: {
    flex: 1,
    minHeight: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.gray100,
  },
  pressed: { backgroundColor: Colors.gray300 },
  text: { fontSize: 28, fontWeight: '700', color: Colors.gray900 },
});
