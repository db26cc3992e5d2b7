import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import type { TrainingModule } from '../tour/catalogue/types';

interface TrainingModuleCardProps {
  module: TrainingModule;
  isDone: boolean;
  onStart: () => void;
}

export function TrainingModuleCard({ module, isDone, onStart }: TrainingModuleCardProps) {
  const { t } = useI18n();
  const { icon, accentColor, titleKey, descriptionKey, durationKey, steps } = module;
  const duration = t(durationKey);
  const size = t('tour.hub.stepsCount', { count: steps.length });
  return (
    <Pressable
      testID={`training-${module.id}`}
      accessibilityRole="button"
      onPress={onStart}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      <View style={styles.line}>
        <View style={[styles.icon, { backgroundColor: `${accentColor}15`, borderColor: `${accentColor}30` }]}>
          <Ionicons name={icon} size={20} color={accentColor} />
        </View>
        <View style={styles.end}>
          <Ionicons
            name={isDone ? 'checkmark-circle' : 'time-outline'}
            size={16}
            color={isDone ? Colors.success : Colors.gray500}
          />
          <Text style={styles.small}>{isDone ? t('tour.hub.moduleCompleted') : duration}</Text>
        </View>
      </View>
      <Text style={styles.title}>{t(titleKey)}</Text>
      <Text numberOfLines={3} style={styles.description}>
        {t(descriptionKey)}
      </Text>
      <View style={styles.line}>
        <Text style={styles.small}>{isDone ? `${size} · ${duration}` : size}</Text>
        <View style={styles.end}>
          <Text style={[styles.action, { color: accentColor }]}>
            {t(isDone ? 'tour.hub.replayModule' : 'tour.hub.startModule')}
          </Text>
          <Ionicons name="arrow-forward" size={16} color={accentColor} />
        </View>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    minWidth: 0,
    flex: 1,
    gap: Spacing.sm,
    padding: Spacing.md - 2,
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: Colors.gray50 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: Spacing.sm },
  icon: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  end: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  small: { fontSize: 13, color: Colors.gray500 },
  title: { fontSize: FontSizes.md, fontWeight: '700', color: Colors.gray900 },
  description: { flexGrow: 1, fontSize: FontSizes.sm, lineHeight: 19, color: Colors.gray600 },
  action: { fontSize: FontSizes.sm, fontWeight: '700' },
});
