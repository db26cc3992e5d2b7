/*
 * Turns a set of prepared labels and amounts into one HTML string for printing. The caller has
 * already chosen and formatted nearly everything; only the revenue of the items is formatted here.
 * Small builders make the cards, lines and table rows, and renderReportPage sets them into the
 * page together with the style sheet. The caller's text is escaped at the place where it is
 * written into markup, so it must arrive as plain text.
 */
import { getCurrentLocale } from '../../app/i18n/activeLanguage';
import { translate } from '../../app/i18n/translate';
import { escapeHtml } from '../../app/shared/html';
import type { UnifiedSalesReport } from '../../app/shared/salesReport/types';
import { formatMoney } from '../../app/utils/money';
import type { ReportFigure } from './figures';

/**
 * Each tone is also the name of a class in STYLE, so a new one needs a colour rule there.
 */
type Tone = 'accent' | 'red' | 'amber' | 'grey' | 'green';

/**
 * Serves both the large cards at the top and the statistics further down; only the style of the
 * surrounding block differs.
 */
interface KeyFigure {
  label: string;
  value: string | number;
  tone?: Tone;
  hint?: string;
}

/** What a printed page of sales says, in its order. */
export interface ReportPage {
  restaurantName: string;
  restaurantAddress: string;
  title: string;
  period: string;
  /**
   * An empty notice leaves no paragraph behind.
   */
  notice?: string;
  keyFigures: KeyFigure[];
  /** Of each, the last line is the total. */
  boxes: { title: string; figures: ReportFigure[] }[];
  /**
   * STYLE sets these in five columns, so a sixth would start a second row.
   */
  statistics: KeyFigure[];
  items: UnifiedSalesReport['items'];
  /**
   * Printed across the table when there are no items, so that the table is not left without rows.
   */
  noItems: string;
}

// Colours only print when the page insists on them.
const STYLE = `
  @page { margin: 14mm; }
  * { box-sizing: border-box; -webkit-print-color-adjust: exact; print-color-adjust: exact; }
  body { margin: 0; color: #111827; background: #fff; font: 13px/1.45 system-ui, Roboto, Arial, sans-serif; }
  header { display: flex; justify-content: space-between; gap: 24px; padding-bottom: 14px;
    border-bottom: 3px solid #dc2626; }
  header > :last-child { text-align: right; }
  h1 { margin: 0; font-size: 24px; line-height: 1.2; }
  header h2 { margin: 0; font-size: 17px; }
  header p, .hint { margin: 2px 0 0; color: #6b7280; }
  .notice { margin: 14px 0 0; padding: 8px 12px; border-radius: 8px; background: #fef3c7; }
  .label, section h2, th { font-size: 11px; font-weight: 700; letter-spacing: .6px; text-transform: uppercase;
    color: #6b7280; }
  .key, .boxes { display: grid; grid-template-columns: 1fr 1fr; gap: 12px; margin-top: 16px; }
  .card, .boxes section { padding: 12px 14px; border: 1px solid #e5e7eb; border-radius: 10px; break-inside: avoid; }
  .key .value { font-size: 24px; font-weight: 800; }
  .accent, .red { color: #dc2626; } .amber { color: #b45309; } .grey { color: #4b5563; } .green { color: #047857; }
  section h2 { margin: 0 0 8px; }
  .line { display: flex; justify-content: space-between; gap: 16px; padding: 4px 0; }
  .line:last-child { margin-top: 4px; padding-top: 8px; border-top: 1px solid #d1d5db; font-weight: 800; }
  .statistics { display: grid; grid-template-columns: repeat(5, 1fr); gap: 10px; text-align: center; }
  .statistics .value { font-size: 20px; font-weight: 800; }
  .below { margin-top: 20px; }
  table { width: 100%; border-collapse: collapse; font-variant-numeric: tabular-nums; }
  th { padding: 6px 8px; text-align: left; border-bottom: 2px solid #d1d5db; }
  td { padding: 6px 8px; border-bottom: 1px solid #e5e7eb; overflow-wrap: anywhere; }
  tr { break-inside: avoid; }
  td:first-child { font-weight: 600; }
  th + th, td + td { text-align: right; white-space: nowrap; }
  td[colspan] { font-weight: 400; text-align: center; color: #6b7280; }
`;

/**
 * The tone goes into the class attribute as it is, so it has to stay one of the fixed words of
 * Tone. A figure without one prints grey.
 */
const keyFigure = ({ label, value, tone = 'grey', hint }: KeyFigure) =>
  `<div class="card"><div class="label">${escapeHtml(label)}</div><div class="value ${tone}">${escapeHtml(value)}</div>${
    hint ? `<p class="hint">${escapeHtml(hint)}</p>` : ''
  }</div>`;

/**
 * Only pending money is marked here. The rule and bold type of a total come from the last-child
 * style, so the total must be the last figure of its box, with nothing placed after it in the
 * section.
 */
const line = ({ label, value, isPending = false }: ReportFigure) =>
  `<div class="line${isPending ? ' amber' : ''}"><span>${escapeHtml(label)}</span><span>${escapeHtml(value)}</span></div>`;

/**
 * The cells follow the order of the column headings in renderReportPage. STYLE aligns the first
 * one left and the others right.
 */
const itemRow = ({ name, quantity, revenue }: UnifiedSalesReport['items'][number]) =>
  `<tr><td>${escapeHtml(name)}</td><td>${escapeHtml(quantity)}</td><td>${escapeHtml(formatMoney(revenue))}</td></tr>`;

/** One self-contained page for the system's print dialog. */
export function renderReportPage(page: ReportPage): string {
  const { keyFigures, boxes, statistics, items, notice } = page;
  // Escapes by itself. A text that was escaped before would show its entities in print.
  const heading = (text: string) => `<h2>${escapeHtml(text)}</h2>`;
  // A fourth column would need a cell in itemRow and a wider colspan in the row for no items.
  const columns = [
    translate('reports.sales.itemName'),
    translate('reports.sales.quantity'),
    translate('reports.sales.revenue'),
  ];
  // Only fixed markup, STYLE and the output of the builders go in raw. Any other text added to
  // this template needs escapeHtml of its own.
  return `<!doctype html>
<html lang="${escapeHtml(getCurrentLocale())}">
<head><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${escapeHtml(page.title)}</title><style>${STYLE}</style></head>
<body>
<header>
<div><h1>${escapeHtml(page.restaurantName)}</h1><p>${escapeHtml(page.restaurantAddress)}</p></div>
<div>${heading(page.title)}<p>${escapeHtml(page.period)}</p></div>
</header>
${notice ? `<p class="notice">${escapeHtml(notice)}</p>` : ''}
<div class="key">${keyFigures.map(keyFigure).join('\n')}</div>
<div class="boxes">${boxes
    .map(({ title, figures }) => `<section>${heading(title)}${figures.map(line).join('\n')}</section>`)
    .join('\n')}</div>
<section class="below">${heading(translate('reports.dailyModal.orderStatistics'))}
<div class="statistics">${statistics.map(keyFigure).join('\n')}</div></section>
<section class="below">${heading(translate('reports.dailyModal.itemsSoldOverview'))}
<table><thead><tr>${columns.map((column) => `<th>${escapeHtml(column)}</th>`).join('')}</tr></thead>
<tbody>${items.length > 0 ? items.map(itemRow).join('\n') : `<tr><td colspan="3">${escapeHtml(page.noItems)}</td></tr>`}</tbody></table></section>
</body>
</html>`;
}
