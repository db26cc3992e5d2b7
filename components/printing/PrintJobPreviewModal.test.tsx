import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, test, vi } from 'vitest';
import type { PreviewedJob } from './printJob/outcome';
import { ThermalPrintPreviewModal } from './PrintJobPreviewModal';

const show = (job: PreviewedJob | null, onClose = vi.fn()) =>
  render(<ThermalPrintPreviewModal visible job={job} onClose={onClose} />);

const texts = () => screen.getByTestId('print-job').textContent ?? '';

it.each<[string, PreviewedJob, string[], RegExp]>([
  [
    'a sent job',
    {
      title: 'Receipt 12',
      sentPhysical: true,
      isPreviewOnly: true,
      error: 'old',
      target: '10.0.0.5:9100',
      byteCount: 480,
      timestamp: '2027-01-15T17:05:00',
    },
    ['Receipt 12', '✓ SENT TO PRINTER (01/15/2027', 'Target: 10.0.0.5:9100 • 80mm • 480 bytes'],
    /Reason/,
  ],
  [
    'a preview',
    { isPreviewOnly: true, sentPhysical: false, paperWidth: '58mm', plainTextPreview: 'Cafe' },
    ['80mm Thermal Preview', 'View only • 58mm • Printer not configured', 'Cafe'],
    /PRINTED|bytes/,
  ],
  [
    'a failed job',
    { error: 'Printer off', plainTextPreview: '  \n ' },
    [
      '80mm ESC/POS Print Preview',
      '✕ NOT PRINTED (--)',
      'Target: Not configured • 80mm • 0 bytes',
      'Reason: Printer off',
      'No printable preview content was recorded for this job.',
    ],
    /Hex/,
  ],
])('%s tells what became of it', (_name, job, shown, absent) => {
  show(job);
  for (const text of shown) expect(texts()).toContain(text);
  expect(texts()).not.toMatch(absent);
});

test('the bytes are shown on request', () => {
  show({ hexDump: '1B 40' });
  expect(texts()).not.toContain('1B 40');
  fireEvent.click(screen.getByText('Show Raw ESC/POS Hex Stream (TCP 9100)'));
  expect(texts()).toContain('1B 40');
  fireEvent.click(screen.getByText('Hide Raw ESC/POS Hex Stream'));
  expect(texts()).not.toContain('1B 40');
});

test('both buttons and a tap outside close it, also without a job', () => {
  const onClose = vi.fn();
  show(null, onClose);
  expect(texts()).toBe('80mm ESC/POS Print Preview80mm View-Only Thermal PreviewClose');
  for (const button of screen.getAllByRole('button', { name: 'Close' })) fireEvent.click(button);
  fireEvent.click(screen.getByTestId('outside-dialog'));
  expect(onClose).toHaveBeenCalledTimes(3);
});
