import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { formatCents } from '../../../app/shared/formatters';
import type { ReceiptOrderRecord } from '../../../services/receiptOrder';
import { optionText, readReceiptLines, type ReceiptOption } from '../../../services/receiptRules';

export interface ReceiptItem {
  key: string;
  /** "2x Lemonade" */
  title: string;
  amount: string;
  /** The options and the note, a line each. */
  details: string[];
}

export function describeItems(order: ReceiptOrderRecord, t: I18nContextValue['t']): ReceiptItem[] {
  const chosen = ({ members, ...option }: ReceiptOption) =>
    members?.length
      ? members.map((member) => ({ ...member, name: member.name || t('common.modifier') }))
      : [option];

  return readReceiptLines({ ...order, _amountsInCents: true }).map((line, index) => ({
    key: `${line.id}:${index}`,
    title: `${line.quantity}x ${line.name || t('common.unknownItem')}`,
    amount: formatCents(line.amountCents),
    details: [
      ...line.options
        .flatMap(chosen)
        .filter(({ name }) => name)
        .map((option) => {
          const cents = option.priceCents * option.quantity;
          return `+ ${optionText(option)}${cents > 0 ? ` (+${formatCents(cents)})` : ''}`;
        }),
      ...(line.note ? [`${t('orders.receipt.noteLabel')} ${line.note}`] : []),
    ],
  }));
}
