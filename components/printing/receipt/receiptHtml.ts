import type { I18nContextValue } from '../../../app/i18n/I18nContext';
import { escapeHtml } from '../../../app/shared/html';
import type { ReceiptContent, ReceiptRow } from './receiptContent';
import type { ReceiptItem } from './receiptItems';

// Badges and rules keep their colours only when the page insists on printing backgrounds.
const STYLE = `
  @page { margin: 12mm; }
  * { box-sizing: border-box; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
  body { max-width: 400px; margin: 0 auto; padding: 16px; color: #111827; background: #fff;
    font: 13px/1.5 ui-monospace, 'Courier New', Courier, monospace; overflow-wrap: anywhere; }
  header { padding-bottom: 12px; text-align: center; border-bottom: 1px dashed #9ca3af; }
  h1 { margin: 0 0 4px; font-size: 22px; line-height: 1.25; }
  header p { margin: 0; font-size: 12px; color: #4b5563; }
  header .kind { margin-top: 10px; font-weight: 700; letter-spacing: 2px; color: #111827; }
  section { padding: 12px 0; }
  .row { display: flex; justify-content: space-between; gap: 16px; padding: 2px 0; break-inside: avoid; }
  .row > :first-child { flex-shrink: 0; color: #4b5563; }
  .row > :last-child { max-width: 65%; text-align: right; }
  .badge { padding: 0 10px; border-radius: 999px; font-weight: 700; }
  table { width: 100%; border-collapse: collapse; }
  th { padding: 6px 0; font-size: 11px; letter-spacing: 1px; text-transform: uppercase; text-align: left;
    color: #4b5563; border-top: 1px solid #111827; border-bottom: 1px solid #111827; }
  tr { break-inside: avoid; }
  td { padding: 6px 0; vertical-align: top; }
  .amount { padding-left: 16px; text-align: right; white-space: nowrap; }
  .detail { padding-left: 16px; font-size: 12px; color: #4b5563; }
  .empty { text-align: center; color: #6b7280; }
  .total { margin: 8px 0; padding: 8px 0; font-size: 18px; font-weight: 700; border-top: 1px dashed #9ca3af; }
  .total > :first-child, .strong > * { color: #111827; font-weight: 700; }
  footer { padding-top: 12px; text-align: center; font-weight: 700; border-top: 1px dashed #9ca3af; }
`;

function row({ label, value, badge, isStrong }: ReceiptRow, className = isStrong ? 'strong' : ''): string {
  const look = badge ? ` class="badge" style="color:${badge.color};background:${badge.background}"` : '';
  return `<div class="row ${className}"><span>${escapeHtml(label)}</span><span${look}>${escapeHtml(value)}</span></div>`;
}

function itemRow({ title, details, amount }: ReceiptItem): string {
  const lines = details.map((detail) => `<div class="detail">${escapeHtml(detail)}</div>`).join('');
  return `<tr><td><div>${escapeHtml(title)}</div>${lines}</td><td class="amount">${escapeHtml(amount)}</td></tr>`;
}

/** The receipt as a page of its own, to be printed or kept as a PDF. */
export function buildReceiptHtml(
  { restaurant, rows, items, totals, grandTotal, settlement }: ReceiptContent,
  { t, language }: Pick<I18nContextValue, 't' | 'language'>,
): string {
  const contact = [restaurant.address, restaurant.phone, restaurant.email]
    .filter(Boolean)
    .map((line) => `<p>${escapeHtml(line)}</p>`);
  const noItems = `<tr><td colspan="2" class="empty">${escapeHtml(t('orders.detail.noItems'))}</td></tr>`;
  return `<!doctype html>
<html lang="${language}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><style>${STYLE}</style></head>
<body>
<header><h1>${escapeHtml(restaurant.name)}</h1>${contact.join('')}
<p class="kind">${escapeHtml(t('orders.receipt.orderReceipt'))}</p></header>
<section>${rows.map((each) => row(each)).join('\n')}</section>
<table>
<thead><tr><th>${escapeHtml(t('orders.receipt.item'))}</th><th class="amount">${escapeHtml(t('orders.receipt.price'))}</th></tr></thead>
<tbody>${items.length > 0 ? items.map(itemRow).join('\n') : noItems}</tbody>
</table>
<section>${totals.map((each) => row(each)).join('\n')}
${row({ label: t('orders.receipt.grandTotal'), value: grandTotal }, 'total')}
${settlement.map((each) => row(each)).join('\n')}</section>
<footer>${escapeHtml(t('orders.receipt.thankYou'))}</footer>
</body>
</html>`;
}
