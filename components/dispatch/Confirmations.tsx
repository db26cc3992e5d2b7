import { useI18n } from '../../app/i18n/I18nContext';
import { ConfirmModal } from '../ConfirmModal';
import { driverReturnFlow, unassignOrderFlow } from './actions/delivery';
import { settleShiftFlow } from './actions/shifts';
import { setBoardState, useBoardState } from './board/boardState';
import { settleMessage, tipsToCome } from './shifts/settlement';

/** What is asked before a change that can't be taken back with one tap. */
export function Confirmations() {
  return (
    <>
      <UnassignQuestion />
      <ReturnQuestion />
      <SettleQuestion />
    </>
  );
}

function UnassignQuestion() {
  const { t } = useI18n();
  const order = useBoardState((board) => board.confirmUnassignOrder);
  if (!order) return null;
  return (
    <ConfirmModal
      visible
      title={t('dispatch.confirmUnassign.title')}
      message={t('dispatch.confirmUnassign.message', {
        order: order.orderCode,
        driver: order.driverName ?? t('dispatch.confirmUnassign.assignedDriverFallback'),
      })}
      confirmText={t('dispatch.confirmUnassign.confirmBtn')}
      cancelText={t('dispatch.confirmUnassign.cancelBtn')}
      isDestructive={false}
      iconName="arrow-undo-outline"
      iconColor="#D97706"
      iconBgColor="#FEF3C7"
      onConfirm={() => void unassignOrderFlow(order)}
      onCancel={() => setBoardState({ confirmUnassignOrder: null })}
    />
  );
}

function ReturnQuestion() {
  const { t } = useI18n();
  const question = useBoardState((board) => board.confirmReturnDriver);
  if (!question) return null;
  const { driver, deliveries } = question;
  return (
    <ConfirmModal
      visible
      title={t('dispatch.confirmReturn.title')}
      message={t('dispatch.confirmReturn.message', { driver: driver.name, count: deliveries.length })}
      confirmText={t('dispatch.confirmReturn.confirmBtn')}
      isDestructive={false}
      iconName="checkmark-done-outline"
      iconColor="#059669"
      iconBgColor="#D1FAE5"
      onConfirm={() => void driverReturnFlow(driver, deliveries)}
      onCancel={() => setBoardState({ confirmReturnDriver: null })}
    />
  );
}

function SettleQuestion() {
  const { t } = useI18n();
  const question = useBoardState((board) => board.confirmSettleShift);
  if (!question) return null;
  const { shift, heldOrders } = question;
  return (
    <ConfirmModal
      visible
      title={t('dispatch.confirmSettle.title')}
      message={[settleMessage(shift, t), tipsToCome(heldOrders, t)].filter(Boolean).join('\n\n')}
      confirmText={t('dispatch.confirmSettle.confirmBtn')}
      cancelText={t('common.back')}
      iconName="cash-outline"
      onConfirm={() => void settleShiftFlow(question)}
      onCancel={() => setBoardState({ confirmSettleShift: null })}
    />
  );
}
