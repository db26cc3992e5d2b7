import Ionicons from '@expo/vector-icons/Ionicons';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { CloseShiftOrder, CloseShiftPreview } from '../../../app/data/orders/shiftClose';
import type { DriverShift } from '../../../app/data/types';
import { useI18n } from '../../../app/i18n/I18nContext';
import { sampleOf } from '../../../app/i18n/sampleOf';
import type { Translate } from '../../../app/i18n/translate';
import { formatOrderCode } from '../../../app/shared/formatters';
import { shiftDriverName } from '../../../services/reports/shiftLabels';
import { BorderRadius, Colors, FontSizes, Spacing } from '../../theme';
import { Button, type IconName } from '../../ui/Button';
import { setDeskState } from '../desk/state';
import { openSection } from '../desk/visit';
import { TAG_LOOKS, type TagLook } from '../Tag';

const LISTED_DRIVERS = 4;

export const formatOrderCodesSample = (
  orders: readonly Pick<CloseShiftOrder, 'orderNumber'>[],
  t: Translate,
  limit = 5,
): string =>
  sampleOf(
    orders.map(({ orderNumber }) => formatOrderCode(orderNumber)),
    limit,
    t,
  );

interface RemarkProps {
  icon: IconName;
  look: TagLook;
  title: string;
  text: string;
  children?: ReactNode;
}

const Remark = ({ icon, look, title, text, children }: RemarkProps) => (
  <View style={[styles.remark, { backgroundColor: look.bg, borderColor: look.border }]}>
    <Ionicons name={icon} size={22} color={look.color} />
    <View style={styles.texts}>
      <Text style={[styles.title, { color: look.color }]}>{title}</Text>
      <Text style={styles.text}>{text}</Text>
      {children}
    </View>
  </View>
);

/** The orders that stay open, and why. */
export function ProtectedOrders({ preview }: { preview: CloseShiftPreview }) {
  const { t } = useI18n();
  const { blockedByHold, blockedByDelivery } = preview;
  return (
    <>
      {blockedByHold.length > 0 ? (
        <Remark
          icon="card-outline"
          look={TAG_LOOKS.red}
          title={t('reports.closeShiftModal.protectedHoldTitle', { count: blockedByHold.length })}
          text={t('reports.closeShiftModal.protectedHoldBody', {
            codes: formatOrderCodesSample(blockedByHold, t),
          })}
        />
      ) : null}
      {blockedByDelivery.length > 0 ? (
        <Remark
          icon="bicycle-outline"
          look={TAG_LOOKS.amber}
          title={t('reports.closeShiftModal.protectedDeliveryTitle', { count: blockedByDelivery.length })}
          text={t('reports.closeShiftModal.protectedDeliveryBody', {
            codes: formatOrderCodesSample(blockedByDelivery, t),
          })}
        />
      ) : null}
    </>
  );
}

function openDrivers(): void {
  setDeskState({ isCloseShiftOpen: false });
  openSection('drivers');
}

export function OpenShifts({ shifts, disabled }: { shifts: readonly DriverShift[]; disabled: boolean }) {
  const { t } = useI18n();
  if (shifts.length === 0) return null;
  const drivers = sampleOf(shifts.map(shiftDriverName), LISTED_DRIVERS, t);
  return (
    <Remark
      icon="people-outline"
      look={TAG_LOOKS.grey}
      title={t('reports.closeShiftModal.openDriverShiftsTitle', { count: shifts.length })}
      text={t('reports.closeShiftModal.openDriverShiftsBody', { drivers })}
    >
      <Button
        size="small"
        look="ghost"
        trailingIcon="chevron-forward"
        label={t('reports.closeShiftModal.viewDriversShifts')}
        disabled={disabled}
        style={styles.link}
        onPress={openDrivers}
      />
    </Remark>
  );
}

const styles = StyleSheet.create({
  remark: {
    flexDirection: 'row',
    gap: Spacing.sm + 4,
    padding: Spacing.sm + 4,
    borderWidth: 1,
    borderRadius: BorderRadius.lg,
  },
  texts: { flex: 1, gap: 2 },
  title: { fontSize: FontSizes.sm, fontWeight: '700' },
  text: { fontSize: FontSizes.sm, lineHeight: 20, color: Colors.gray700 },
  link: { alignSelf: 'flex-start', paddingHorizontal: 0 },
});
