import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';

export function HexDump({ dump }: { dump: string }) {
  const { t } = useI18n();
  const [isShown, setIsShown] = useState(false);
  return (
    <View style={styles.section}>
      <Pressable
        accessibilityRole="button"
        accessibilityState={{ expanded: isShown }}
        onPress={() => setIsShown(!isShown)}
        style={styles.toggle}
      >
        <Ionicons name="code-slash" size={18} color={Colors.gray500} />
        <Text style={styles.label}>
          {t(isShown ? 'reports.thermalPreview.hideHex' : 'reports.thermalPreview.showHex')}
        </Text>
        <Ionicons name={isShown ? 'chevron-up' : 'chevron-down'} size={18} color={Colors.gray500} />
      </Pressable>
      {isShown ? (
        <Text selectable style={styles.dump}>
          {dump}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { overflow: 'hidden', borderRadius: BorderRadius.lg, backgroundColor: Colors.white },
  toggle: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.md,
  },
  label: { flex: 1, fontSize: FontSizes.sm, fontWeight: '600', color: Colors.gray700 },
  dump: {
    padding: Spacing.md,
    fontFamily: 'monospace',
    fontSize: FontSizes.xs,
    lineHeight: 18,
    color: Colors.gray100,
    backgroundColor: Colors.gray900,
  },
});
