import { ScrollView, StyleSheet, View } from 'react-native';
import { useI18n } from '../../app/i18n/I18nContext';
import type { RestaurantRecord } from '../../services/print/restaurantHeader';
import type { ReceiptOrderRecord } from '../../services/receiptOrder';
import { Colors, Spacing } from '../theme';
import { AppModal } from '../ui/AppModal';
import { Button } from '../ui/Button';
import { DialogTitleBar } from '../ui/DialogTitleBar';
import { describeReceipt } from './receipt/receiptContent';
import { ReceiptPaper } from './receipt/ReceiptPaper';
import { useReceiptActions } from './receipt/useReceiptActions';

interface ReceiptPreviewProps {
  /** Amounts in cents. */
  order: ReceiptOrderRecord;
  restaurant?: RestaurantRecord | null;
  onClose?: () => void;
  showPrintButton?: boolean;
}

function ReceiptPreview({ order, restaurant, onClose, showPrintButton = true }: ReceiptPreviewProps) {
  const i18n = useI18n();
  const { t } = i18n;
  const content = describeReceipt(order, restaurant, i18n);
  const { isPrinting, print, share } = useReceiptActions({ order, restaurant, content, onClose });
  return (
    <>
      <DialogTitleBar
        icon="receipt-outline"
        title={t('orders.receipt.previewTitle', { orderCode: content.orderCode })}
        subtitle={content.createdAt}
        onClose={() => onClose?.()}
      />
      <ScrollView style={styles.body} contentContainerStyle={styles.content}>
        <ReceiptPaper content={content} />
      </ScrollView>
      <View style={styles.actions}>
        <Button
          label={t('common.share')}
          icon="share-outline"
          look="outline"
          style={styles.action}
          onPress={() => void share()}
        />
        {showPrintButton ? (
          <Button
            label={t('common.print')}
            icon="print-outline"
            busy={isPrinting}
            style={styles.action}
            onPress={() => void print()}
          />
        ) : null}
        <Button label={t('common.close')} look="secondary" style={styles.action} onPress={onClose} />
      </View>
    </>
  );
}

interface ReceiptPreviewModalProps extends Omit<ReceiptPreviewProps, 'order'> {
  visible: boolean;
  order: ReceiptOrderRecord | null;
}

/** An order's receipt on the screen, to be printed again or shared as a PDF. */
export function ReceiptPreviewModal({ visible, order, onClose, ...rest }: ReceiptPreviewModalProps) {
  return (
    <AppModal
      visible={visible && order !== null}
      onRequestClose={() => onClose?.()}
      closesOnOutsideTap
      width={520}
      testID="receipt-preview"
    >
      {order ? <ReceiptPreview order={order} onClose={onClose} {...rest} /> : null}
    </AppModal>
  );
}

const styles = StyleSheet.create({
  body: { flexGrow: 0, flexShrink: 1, backgroundColor: Colors.gray100 },
  content: { padding: Spacing.md },
  actions: {
    flexDirection: 'row',
    gap: Spacing.sm,
    padding: Spacing.md,
    borderTopWidth: 1,
    borderTopColor: Colors.border,
  },
  action: { flex: 1 },
});
