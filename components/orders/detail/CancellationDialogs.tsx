import { useEffect, useState } from 'react';
import { useI18n } from '../../../app/i18n/I18nContext';
import { leaveCancellation } from '../../../app/services/checkout/paying/cancellation';
import { AdminPasswordDialog } from '../../AdminPasswordDialog';
import { AuditSummaryModal } from '../AuditSummaryModal';
import { type CancellationAudit, confirmOrderCancellationFlow } from '../orderCancellation';
import type { OrderDetails } from './types';

interface CancellationDialogsProps {
  order: OrderDetails;
  /** Only the words differ: what happens follows from what was paid. */
  isRefund: boolean;
  onGoBack: () => void;
  onDone: () => void;
}

/** Asks for the leave to cancel an order, then tells what became of it and of its money. */
export function CancellationDialogs({ order, isRefund, onGoBack, onDone }: CancellationDialogsProps) {
  const { t } = useI18n();
  const [audit, setAudit] = useState<CancellationAudit | null>(null);
  const { id, orderNumber } = order;
  useEffect(() => () => leaveCancellation(id), [id]);

  const cancel = async () => {
    const outcome = await confirmOrderCancellationFlow(order, t);
    setAudit(outcome);
    return outcome ? null : t('orderList.notCancelledYet');
  };
  if (audit) return <AuditSummaryModal visible auditData={audit} onClose={onDone} />;
  return (
    <AdminPasswordDialog
      prompt={t(`orders.detail.${isRefund ? 'adminPromptRefund' : 'adminPromptCancel'}`, { id: orderNumber })}
      confirmLabel={t(isRefund ? 'orders.detail.refundOrder' : 'orders.detail.actions.cancelOrder')}
      otherLabel={t('orders.detail.goBack')}
      onOther={onGoBack}
      onAccepted={cancel}
      onClose={onGoBack}
    />
  );
}
