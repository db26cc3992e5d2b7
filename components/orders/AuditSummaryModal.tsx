import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import { formatOrderCode } from '../../app/shared/formatters';
import { BorderRadius, Colors, FontSizes, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import type { IconName } from '../ui/Button';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { FollowUpButton } from '../ui/FollowUpButton';
import type { CancellationAudit } from './orderCancellation';

interface AuditSummaryModalProps {
  visible: boolean;
  auditData: CancellationAudit | null;
  onClose: () => void;
}

const METHODS = {
  split: 'orders.detail.splitCardCash',
  unpaid: 'orders.audit.unpaidPayLater',
  unknown_error: 'orders.audit.unknownError',
  stripe: 'common.paymentMethods.stripeCard',
  cash: 'common.paymentMethods.cash',
} as const;

/** What became of a cancellation, and what is still to be done by hand. */
export function AuditSummaryModal({ visible, auditData, onClose }: AuditSummaryModalProps) {
  const { t, formatOrderStatus } = useI18n();
  if (!auditData) return null;
  const { orderNumber, paymentMethod, originalStatus, finalStatus } = auditData;
  const rows = [
    [t('orders.audit.orderId'), formatOrderCode(orderNumber)],
    [t('orders.audit.method'), t(METHODS[paymentMethod])],
    [t('orders.audit.originalStatus'), formatOrderStatus(originalStatus)],
    [
      t('orders.audit.finalStatus'),
      finalStatus === 'error' ? t('common.error') : formatOrderStatus(finalStatus),
    ],
  ];
  return (
    <AppModal visible={visible} onRequestClose={onClose} width={480} testID="cancellation-audit">
      <DialogTitleBar icon="receipt-outline" title={t('orders.audit.title')} onClose={onClose} />
      <ScrollView style={styles.scroll} contentContainerStyle={styles.body}>
        <View style={styles.overview}>
          {rows.map(([label, value], place) => (
            <View key={label} style={[styles.row, place > 0 && styles.divided]}>
              <Text style={styles.label}>{label}</Text>
              <Text style={[styles.value, place === rows.length - 1 && styles.final]}>{value}</Text>
            </View>
          ))}
        </View>
        <Outcome text={auditData.warning} icon="warning" color="#B91C1C" background="#FEF2F2" />
        <Outcome
          title={t('orders.audit.actionRequired')}
          text={auditData.actionRequired}
          icon="cash"
          color="#B45309"
          background="#FFFBEB"
        />
        <Outcome
          title={t('orders.audit.actionCompleted')}
          text={auditData.actionCompleted}
          icon="checkmark-circle"
          color="#047857"
          background="#ECFDF5"
        />
      </ScrollView>
      <FollowUpButton label={t('common.done')} size="large" onPress={onClose} style={styles.done} />
    </AppModal>
  );
}

interface OutcomeProps {
  title?: string;
  text?: string;
  icon: IconName;
  color: string;
  background: string;
}

function Outcome({ title, text, icon, color, background }: OutcomeProps) {
  if (!text) return null;
  return (
    <View style={[styles.outcome, { backgroundColor: background }]}>
      <Ionicons name={icon} size={24} color={color} />
      <View style={styles.outcomeTexts}>
        {title ? <Text style={[styles.outcomeTitle, { color }]}>{title}</Text> : null}
        <Text style={[styles.outcomeText, title ? null : { color }]}>{text}</Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  scroll: { flexGrow: 0, flexShrink: 1 },
  body: { gap: Spacing.md, padding: Spacing.lg, paddingBottom: Spacing.sm },
  done: { margin: Spacing.lg, marginTop: Spacing.sm },
  overview: { paddingHorizontal: Spacing.md, borderRadius: BorderRadius.lg, backgroundColor: Colors.gray50 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: Spacing.md, paddingVertical: 10 },
  divided: { borderTopWidth: 1, borderTopColor: Colors.border },
  label: { fontSize: FontSizes.md, color: Colors.gray600 },
  value: { flexShrink: 1, fontSize: FontSizes.md, color: Colors.gray900, textAlign: 'right' },
  final: { fontWeight: '800' },
  outcome: { flexDirection: 'row', gap: Spacing.sm + 4, padding: Spacing.md, borderRadius: BorderRadius.lg },
  outcomeTexts: { flex: 1, gap: 2 },
  outcomeTitle: { fontSize: FontSizes.md, fontWeight: '700' },
  outcomeText: { fontSize: FontSizes.lg, lineHeight: 25, color: Colors.gray900 },
});
