import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { showToast } from '../../app/store/toasts';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { POS_TRAINING_MODULES } from '../tour/catalogue/modules';
import { usePosTour } from '../tour/engine/context';
import { TourTarget } from '../tour/TourTarget';
import { Button } from '../ui/Button';
import { shieldLastTap } from '../ui/TapGuard';
import { ProgressBar } from './ProgressBar';
import { SettingsSection } from './SettingsSection';
import { TrainingModuleCard } from './TrainingModuleCard';

const columnsFor = (width: number) => (width >= 900 ? 3 : width >= 540 ? 2 : 1);

function rowsOf<Item>(items: readonly Item[], columns: number): Item[][] {
  const rows = Math.ceil(items.length / columns);
  return Array.from({ length: rows }, (_, row) => items.slice(row * columns, (row + 1) * columns));
}

/** Where the training begins, with what is done of it on this device. */
export function TrainingSection() {
  const { t } = useI18n();
  const { completedModules, startFullTraining, startModule, resetTrainingProgress } = usePosTour();
  const { width } = useWindowDimensions();
  const [wasReset, setWasReset] = useState(false);
  const progress = { done: completedModules.length, total: POS_TRAINING_MODULES.length };
  const isMastered = progress.done >= progress.total;
  const begin = (start: () => void) => {
    setWasReset(false);
    start();
  };
  const reset = async () => {
    await resetTrainingProgress();
    setWasReset(true);
    shieldLastTap();
    showToast('success', t('tour.hub.resetToastTitle'), t('tour.hub.resetToastMsg'));
  };
  const cta = isMastered ? 'replayFullCta' : progress.done > 0 ? 'resumeCta' : 'fullCta';

  return (
    <TourTarget id="settings-tour-section">
      <SettingsSection
        icon="school-outline"
        title={t('tour.hub.title')}
        badge={<MasteryPill isMastered={isMastered} label={t('tour.hub.masteredCount', progress)} />}
      >
        <View style={styles.top}>
          <Progress percent={Math.round((progress.done / progress.total) * 100)} isMastered={isMastered} />
          <Button icon="play" label={t(`tour.hub.${cta}`)} onPress={() => begin(startFullTraining)} />
          <Button look="outline" icon="refresh" label={t('tour.hub.resetBtn')} onPress={() => void reset()} />
        </View>
        {wasReset ? (
          <View style={styles.notice}>
            <Ionicons name="checkmark-circle" size={18} color={Colors.success} />
            <Text style={styles.text}>{t('tour.hub.resetToastMsg')}</Text>
          </View>
        ) : null}
        {rowsOf(POS_TRAINING_MODULES, columnsFor(width)).map((modules) => (
          <View key={modules[0].id} style={styles.row}>
            {modules.map((module) => (
              <TrainingModuleCard
                key={module.id}
                module={module}
                isDone={completedModules.includes(module.id)}
                onStart={() => begin(() => startModule(module.id))}
              />
            ))}
          </View>
        ))}
      </SettingsSection>
    </TourTarget>
  );
}

function MasteryPill({ isMastered, label }: { isMastered: boolean; label: string }) {
  const color = isMastered ? '#059669' : Colors.primary;
  return (
    <View style={[styles.pill, { backgroundColor: `${color}14` }]}>
      <Ionicons name={isMastered ? 'checkmark-circle' : 'compass-outline'} size={16} color={color} />
      <Text style={[styles.pillText, { color }]}>{label}</Text>
    </View>
  );
}

function Progress({ percent, isMastered }: { percent: number; isMastered: boolean }) {
  const { t } = useI18n();
  return (
    <View style={styles.progress}>
      <Text style={styles.text}>{t('tour.hub.subtitle')}</Text>
      <View style={styles.progressLine}>
        <Text style={styles.progressLabel}>{t('tour.hub.progressLabel')}</Text>
        <Text style={styles.progressLabel}>{`${percent}%`}</Text>
      </View>
      <ProgressBar percent={percent} color={isMastered ? Colors.success : Colors.primary} />
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.md - 4 },
  text: { flexShrink: 1, fontSize: FontSizes.sm, color: Colors.gray600 },
  progress: { minWidth: 280, flex: 1, gap: 6 },
  progressLine: { flexDirection: 'row', justifyContent: 'space-between' },
  progressLabel: { fontSize: FontSizes.sm, fontWeight: '700', color: Colors.gray800 },
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    padding: Spacing.md - 4,
    borderRadius: BorderRadius.lg,
    backgroundColor: '#ECFDF5',
  },
  row: { flexDirection: 'row', gap: Spacing.md - 4 },
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: Spacing.md - 4,
    paddingVertical: 6,
    borderRadius: BorderRadius.full,
  },
  pillText: { fontSize: FontSizes.sm, fontWeight: '700' },
});
