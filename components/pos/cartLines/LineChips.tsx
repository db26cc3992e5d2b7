import { Pressable, StyleSheet, Text, View } from 'react-native';
import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors } from '../../theme';
import { shieldLastTap } from '../../ui/TapGuard';
import type { chipsOf } from './chips';

interface LineChipsProps {
  chips: ReturnType<typeof chipsOf>;
  isExpanded: boolean;
  onToggle: () => void;
  t: I18nContextValue['t'];
}

export function LineChips({ chips: { shown, surplus }, isExpanded, onToggle, t }: LineChipsProps) {
  if (shown.length === 0) return null;
  return (
    <View style={styles.chips}>
      {shown.map((text, position) => (
        // The same option can stand in a line twice.
        <Text key={`${text}:${position}`} numberOfLines={1} style={styles.chip}>
          {text}
        </Text>
      ))}
      {surplus > 0 ? (
        <Pressable
          accessibilityRole="button"
          accessibilityState={{ expanded: isExpanded }}
          aria-expanded={isExpanded}
          onPress={() => {
            onToggle();
            // With fewer options, the buttons for the quantity move up to this place.
            shieldLastTap();
          }}
          style={styles.toggle}
        >
          <Text style={[styles.chip, styles.toggleText]}>
            {isExpanded ? t('pos.cart.showLess') : t('pos.cart.moreToppings', { count: surplus })}
          </Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, paddingRight: 8, paddingBottom: 8 },
  chip: {
    maxWidth: '100%',
    overflow: 'hidden',
    paddingVertical: 3,
    paddingHorizontal: 8,
    borderRadius: BorderRadius.md,
    backgroundColor: Colors.gray100,
    fontSize: 14,
    lineHeight: 20,
    color: Colors.gray700,
  },
  // Easier to hit than it is high: upwards, away from the buttons that change the quantity.
  toggle: { marginTop: -18, paddingTop: 18 },
  toggleText: { backgroundColor: Colors.primaryLight, fontWeight: '700', color: Colors.primaryDark },
});
