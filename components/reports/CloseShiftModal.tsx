import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { useTenantScope } from '../../app/providers/TenantScope';
import { getBusinessDayBounds } from '../../app/utils/businessDay';
import { formatUsDateTime } from '../../app/utils/money';
import { Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { DialogFooter } from '../ui/DialogFooter';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { Loading } from '../ui/Loading';
import { CheckboxRow } from './closeShift/CheckboxRow';
import { confirmCloseShiftFlow } from './closeShift/closeShiftActions';
import { OrderChoice } from './closeShift/OrderChoice';
import { OpenShifts, ProtectedOrders } from './closeShift/Remarks';
import { type DeskState, setDeskState, useDeskState } from './desk/state';

function close(): void {
  if (!useDeskState.getState().isClosingShift) setDeskState({ isCloseShiftOpen: false });
}

/** Takes the orders of earlier days out of the orders tab, those that staff choose. */
export default function CloseShiftModal() {
  const isOpen = useDeskState((state) => state.isCloseShiftOpen);
  const offer = useDeskState((state) => state.closeShiftOffer);
  return (
    <AppModal visible={isOpen} onRequestClose={close} closesOnOutsideTap width={580} testID="close-shift">
      {/* Another list is another choice. */}
      <Content key={offer ? 'listed' : 'reading'} offer={offer} />
    </AppModal>
  );
}

function Content({ offer }: { offer: DeskState['closeShiftOffer'] }) {
  const { t } = useI18n();
  const { activeRestaurant } = useTenantScope();
  const isClosing = useDeskState((state) => state.isClosingShift);
  const [chosen, setChosen] = useState<ReadonlySet<number>>(new Set());
  const [printSummary, setPrintSummary] = useState(false);
  // The list stays as it was read, also when another day begins.
  const [today] = useState(() => getBusinessDayBounds(activeRestaurant).startDate);
  return (
    <>
      <DialogTitleBar
        icon="lock-closed"
        title={t('reports.closeShiftModal.title')}
        subtitle={t('reports.closeShiftModal.subtitleWithDate', {
          restaurant: activeRestaurant?.name,
          date: formatUsDateTime(today),
        })}
        onClose={close}
      />
      {offer ? (
        <ScrollView style={styles.body} contentContainerStyle={styles.content}>
          <OrderChoice preview={offer.preview} chosen={chosen} setChosen={setChosen} disabled={isClosing} />
          <ProtectedOrders preview={offer.preview} />
          <OpenShifts shifts={offer.openShifts} disabled={isClosing} />
          <CheckboxRow
            checked={printSummary}
            onToggle={() => setPrintSummary(!printSummary)}
            label={t('reports.closeShiftModal.printSummaryOption')}
            disabled={isClosing}
          />
        </ScrollView>
      ) : (
        <Loading text={t('reports.closeShiftModal.checkingOrders')} style={styles.loading} />
      )}
      <DialogFooter>
        <Button label={t('common.cancel')} look="secondary" disabled={isClosing} onPress={close} />
        <Button
          label={t('reports.closeShiftModal.confirmClose', { count: chosen.size })}
          icon="lock-closed"
          busy={isClosing}
          disabled={chosen.size === 0}
          onPress={() => void confirmCloseShiftFlow(chosen, printSummary)}
        />
      </DialogFooter>
    </>
  );
}

const styles = StyleSheet.create({
  loading: { padding: Spacing.xxl },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { gap: Spacing.md, padding: Spacing.md },
});
