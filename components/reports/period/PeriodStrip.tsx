import Ionicons from '@expo/vector-icons/Ionicons';
import { Pressable, StyleSheet, Text, TextInput, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { labelled } from '../../../app/i18n/labelled';
import type { ReportDatePreset } from '../../../services/reportRules';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { TourTarget } from '../../tour/TourTarget';
import { FilterTabs } from '../../ui/FilterTabs';
import { IconButton } from '../../ui/IconButton';
import { useDeskState } from '../desk/state';
import { choosePreset, confirmDate, openCalendar, stepDay, typeDate } from './operations';
import type { PeriodEnd } from './period';

/** Which days the reports cover: a preset, or any others. */
export function PeriodStrip() {
  const { t } = useI18n();
  const preset = useDeskState((state) => state.period.datePreset);
  const presets: { key: ReportDatePreset; label: string }[] = [
    { key: 'today', label: t('reports.datePresets.today') },
    { key: 'yesterday', label: t('reports.datePresets.yesterday') },
    { key: 'last7', label: t('reports.datePresets.last7') },
  ];
  const isCustom = preset === 'custom';
  return (
    <TourTarget id="reports-date-strip" style={styles.strip}>
      <FilterTabs tabs={presets} chosen={preset} onChoose={choosePreset} />
      <View style={[styles.custom, isCustom ? styles.chosen : null]}>
        <DateControl end="start" isCustom={isCustom} />
        <View style={styles.divider} />
        <DateControl end="end" isCustom={isCustom} />
      </View>
    </TourTarget>
  );
}

function DateControl({ end, isCustom }: { end: PeriodEnd; isCustom: boolean }) {
  const { t } = useI18n();
  const text = useDeskState((state) =>
    end === 'start' ? state.period.startDateText : state.period.endDateText,
  );
  const name = t(end === 'start' ? 'reports.datePresets.from' : 'reports.datePresets.to');
  const color = isCustom ? Colors.primary : Colors.gray500;
  return (
    <View style={styles.control}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={name}
        onPress={() => openCalendar(end)}
        style={({ pressed }) => [styles.calendar, pressed ? styles.pressed : null]}
      >
        <Ionicons name="calendar-outline" size={18} color={color} />
        <Text style={[styles.name, { color }]}>{name}</Text>
      </Pressable>
      <IconButton
        icon="chevron-back"
        size={20}
        label={labelled(name, t('common.previous'))}
        onPress={() => stepDay(end, -1)}
      />
      <TextInput
        value={text}
        onChangeText={(typed) => typeDate(end, typed)}
        onBlur={() => confirmDate(end)}
        placeholder={t('reports.datePresets.datePlaceholder')}
        placeholderTextColor={Colors.gray400}
        accessibilityLabel={labelled(name, t('reports.datePresets.datePlaceholder'))}
        keyboardType="numbers-and-punctuation"
        returnKeyType="done"
        submitBehavior="blurAndSubmit"
        selectTextOnFocus
        maxLength={10}
        style={styles.field}
      />
      <IconButton
        icon="chevron-forward"
        size={20}
        label={labelled(name, t('common.next'))}
        onPress={() => stepDay(end, 1)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.sm },
  custom: {
    height: 46,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderColor: Colors.border,
    borderRadius: BorderRadius.lg,
    backgroundColor: Colors.white,
  },
  chosen: { borderColor: Colors.primary },
  divider: { width: 1, height: 24, backgroundColor: Colors.border },
  control: { flexDirection: 'row', alignItems: 'center' },
  calendar: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    paddingHorizontal: Spacing.sm + 4,
    borderRadius: BorderRadius.lg,
  },
  pressed: { backgroundColor: Colors.gray100 },
  name: { fontSize: FontSizes.sm, fontWeight: '600' },
  field: {
    width: 112,
    height: 36,
    padding: 0,
    fontSize: FontSizes.md,
    fontWeight: '600',
    color: Colors.gray900,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
});
