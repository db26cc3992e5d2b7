import { escapeHtml } from '../../app/shared/html';
import { canShareFiles, shareFile, writeTextFile } from '../../platform/documents';

// A table that spreadsheet programs open as a worksheet. Its rows have three columns.

type Value = string | number;

const STYLE = `
  table { width: 100%; border-collapse: collapse; font-family: Arial, sans-serif; }
  th, td { padding: 6px; border: 1px solid #d1d5db; text-align: left; }
  th { background: #f3f4f6; font-weight: bold; }
  .title { font-size: 18px; text-align: center; background: #ffffff; border: none; }
  .caption, .spacer { text-align: center; border: none; }
  .section { background: #e5e7eb; font-weight: bold; text-transform: uppercase; }
  .metric { font-weight: bold; }
  .total { background: #f3f4f6; font-weight: bold; }
  .text { mso-number-format: "\\@"; }
`;

const row = (...cells: string[]) => `<tr>${cells.join('')}</tr>`;

const cell = (content: Value, look = '', span = 1) =>
  `<td${look && ` class="${look}"`}${span > 1 ? ` colspan="${span}"` : ''}>${escapeHtml(content)}</td>`;

export const titleRow = (text: string) => row(`<th colspan="3" class="title">${escapeHtml(text)}</th>`);

export const captionRow = (text: string) => row(cell(text, 'caption', 3));

/** Stands before every section but the first. */
export const spacerRow = () => row(cell('', 'spacer', 3));

/** A section's name, alone or with the captions of the other two columns. */
export const sectionRow = (name: string, ...captions: string[]) =>
  captions.length > 0
    ? row(...[name, ...captions].map((text) => cell(text, 'section')))
    : row(cell(name, 'section', 3));

export const metricRow = (label: string, value: Value) => row(cell(label, 'metric', 2), cell(value));

export const totalRow = (label: string, value: Value) => row(cell(label, 'total', 2), cell(value, 'total'));

/** Its first cell is a name. Marked as text, since "1-2" would become a date, and "=A1" a formula. */
export const dataRow = (name: string, second: Value, third: Value) =>
  row(cell(name, 'text'), cell(second, typeof second === 'string' ? 'text' : ''), cell(third));

const sheetDocument = (rows: readonly string[]) =>
  `<html xmlns:o="urn:schemas-microsoft-com:office:office" xmlns:x="urn:schemas-microsoft-com:office:excel" xmlns="http://www.w3.org/TR/REC-html40">
<head><meta http-equiv="Content-Type" content="text/html; charset=utf-8"><style>${STYLE}</style></head>
<body><table>
${rows.join('\n')}
</table></body></html>`;

/** Writes the sheet and offers to share it. False when this device cannot share; the file is there all the same. */
export async function shareSheet(
  name: string,
  rows: readonly string[],
  dialogTitle: string,
): Promise<boolean> {
  const file = await writeTextFile(`${name}.xls`, sheetDocument(rows));
  if (!(await canShareFiles())) return false;
  await shareFile(file, {
    mimeType: 'application/vnd.ms-excel',
    typeIdentifier: 'com.microsoft.excel.xls',
    dialogTitle,
  });
  return true;
}
