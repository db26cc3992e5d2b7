import { StyleSheet, View } from 'react-native';
import { useI18n } from '../../../app/i18n/I18nContext';
import { Spacing } from '../../theme';
import { Button } from '../../ui/Button';
import { TextField } from '../../ui/TextField';
import { saveShiftLedgerFlow } from '../actions/shifts';
import { type LedgerEdit, setBoardState } from '../board/boardState';

/** A minus sign or a letter can't be typed. */
const amountOf = (text: string) => text.replaceAll(/[^\d.,]/g, '');

export function LedgerEditor({ edit, isSaving }: { edit: LedgerEdit; isSaving: boolean }) {
  const { t } = useI18n();
  const change = (changed: Partial<LedgerEdit>) => setBoardState({ ledgerEdit: { ...edit, ...changed } });
  const field = {
    keyboardType: 'decimal-pad',
    placeholder: '0.00',
    selectTextOnFocus: true,
    editable: !isSaving,
  } as const;
  return (
    <View style={styles.editor}>
      <TextField
        {...field}
        label={t('dispatch.settlementModal.startingFloatInput')}
        value={edit.float}
        onChangeText={(text) => change({ float: amountOf(text) })}
        style={styles.field}
      />
      <TextField
        {...field}
        label={t('dispatch.settlementModal.midShiftDropsInput')}
        value={edit.drops}
        onChangeText={(text) => change({ drops: amountOf(text) })}
        style={styles.field}
      />
      <Button
        label={t('dispatch.settlementModal.saveRecalculate')}
        busy={isSaving}
        onPress={() => void saveShiftLedgerFlow(edit)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { flexDirection: 'row', alignItems: 'flex-end', gap: Spacing.sm },
  field: { flex: 1 },
});
