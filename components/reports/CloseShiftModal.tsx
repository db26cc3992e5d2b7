import { useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import type { CloseShiftPreview } from '../../app/data/ordersRepo';
import type { DriverShift } from '../../app/data/types';
import { useI18n } from '../../app/i18n';
import { Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { DialogFooter } from '../ui/DialogFooter';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { CheckboxRow } from './closeShift/CheckboxRow';
import { OrderChoice } from './closeShift/OrderChoice';
import { OpenShifts, ProtectedOrders } from './closeShift/Remarks';

interface CloseShiftModalProps {
  visible: boolean;
  loading?: boolean;
  submitting?: boolean;
  restaurantName?: string;
  /** Orders from before this moment are offered. */
  dateLabel?: string;
  preview?: CloseShiftPreview | null;
  openDriverShifts?: readonly DriverShift[];
  onClose: () => void;
  onConfirm: (choice: { orderIds: number[]; printSummary: boolean }) => void;
  onOpenDriversTab?: () => void;
}

/** Takes the orders of earlier days out of the orders tab, those that staff choose. */
export default function CloseShiftModal({ visible, ...dialog }: CloseShiftModalProps) {
  const { submitting = false, preview, onClose } = dialog;
  const close = () => {
    if (!submitting) onClose();
  };
  return (
    <AppModal visible={visible} onRequestClose={close} closesOnOutsideTap width={580} testID="close-shift">
      {/* Another list is another choice. */}
      <Content key={preview ? 'listed' : 'reading'} {...dialog} onClose={close} />
    </AppModal>
  );
}

function Content({
  loading = false,
  submitting = false,
  restaurantName = '',
  dateLabel = '',
  preview = null,
  openDriverShifts = [],
  onClose,
  onConfirm,
  onOpenDriversTab,
}: Omit<CloseShiftModalProps, 'visible'>) {
  const { t } = useI18n();
  const [chosen, setChosen] = useState<ReadonlySet<number>>(new Set());
  const [printSummary, setPrintSummary] = useState(false);
  const restaurant = restaurantName || t('common.restaurant');
  const confirm = () => {
    const orderIds = (preview?.eligibleOrders ?? []).map(({ id }) => id).filter((id) => chosen.has(id));
    onConfirm({ orderIds, printSummary });
  };
  return (
    <>
      <DialogTitleBar
        icon="lock-closed"
        title={t('reports.closeShiftModal.title')}
        subtitle={
          dateLabel
            ? t('reports.closeShiftModal.subtitleWithDate', { restaurant, date: dateLabel })
            : t('reports.closeShiftModal.subtitleNoDate', { restaurant })
        }
        onClose={onClose}
      />
      {loading ? (
        <View style={styles.loading}>
          <ActivityIndicator size="large" color={Colors.primary} />
          <Text style={styles.loadingText}>{t('reports.closeShiftModal.checkingOrders')}</Text>
        </View>
      ) : (
        <ScrollView style={styles.body} contentContainerStyle={styles.content}>
          <OrderChoice preview={preview} chosen={chosen} setChosen={setChosen} disabled={submitting} />
          {preview ? <ProtectedOrders preview={preview} /> : null}
          <OpenShifts shifts={openDriverShifts} onOpen={onOpenDriversTab} disabled={submitting} />
          <CheckboxRow
            checked={printSummary}
            onToggle={() => setPrintSummary(!printSummary)}
            label={t('reports.closeShiftModal.printSummaryOption')}
            disabled={submitting}
          />
        </ScrollView>
      )}
      <DialogFooter>
        <Button label={t('common.cancel')} look="secondary" disabled={submitting} onPress={onClose} />
        <Button
          label={t('reports.closeShiftModal.confirmClose', { count: chosen.size })}
          icon="lock-closed"
          busy={submitting}
          disabled={loading || chosen.size === 0}
          onPress={confirm}
        />
      </DialogFooter>
    </>
  );
}

const styles = StyleSheet.create({
  loading: { alignItems: 'center', gap: Spacing.md, padding: Spacing.xxl },
  loadingText: { fontSize: FontSizes.md, color: Colors.gray600 },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: Spacing.md, padding: Spacing.md },
});
