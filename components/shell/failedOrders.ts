import { translate } from '../../app/i18n/translate';
import { formatMoneyCents } from '../../app/shared/formatters';
import { totalCentsOf } from '../../app/store/outbox/entries';
import type { OutboxEntry } from '../../app/store/outbox/types';

const isCashPaid = ({ mode }: OutboxEntry) => mode === 'cash_paid';

function describe(
  order: OutboxEntry,
  itemKey: 'nav.header.deadLetterCashItem' | 'shell.cashPaidItem',
): string {
  return translate(itemKey, {
    key: (order.idempotencyKey || order.id).slice(-8),
    amount: formatMoneyCents(totalCentsOf(order)),
    reason: order.deadLetterReason || order.lastError || translate('common.errors.unknownError'),
  });
}

/** What is said about orders that the backend refused for good. Money in the drawer is named as such. */
export function failedOrderTexts(orders: readonly OutboxEntry[]) {
  const count = orders.length;
  if (orders.every(isCashPaid)) {
    const details = orders.map((order) => describe(order, 'nav.header.deadLetterCashItem')).join('\n');
    return {
      badge: translate('nav.header.deadLetterCashBadge', { count }),
      title: translate('nav.header.deadLetterCashTitle'),
      message: translate('nav.header.deadLetterCashBody', { count, details }),
    };
  }
  const details = orders
    .map((order) =>
      describe(order, isCashPaid(order) ? 'shell.cashPaidItem' : 'nav.header.deadLetterCashItem'),
    )
    .join('\n');
  return {
    badge: translate('shell.failedOrdersBadge', { count }),
    title: translate('shell.failedOrdersTitle'),
    message: translate('shell.failedOrdersBody', { count, details }),
  };
}
