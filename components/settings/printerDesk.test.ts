import { expect, it, vi } from 'vitest';
import { useToastStore } from '../../app/store/toasts';
import { printService } from '../../services/print/PrintService';
import type { DiscoveredPrinter } from '../../services/print/scan';
import { PrinterDesk } from './printerDesk';

it('shows a scan that began at once after another was stopped', async () => {
  const ends: ((found: DiscoveredPrinter[]) => void)[] = [];
  const progress: ((done: number, total: number) => void)[] = [];
  vi.spyOn(printService, 'discoverPrinters').mockImplementation((_port, onProgress) => {
    progress.push(onProgress ?? (() => {}));
    return new Promise((resolve) => ends.push(resolve));
  });
  const desk = new PrinterDesk();
  const first = desk.scan();
  desk.stopScan();
  const second = desk.scan();

  progress[0](50, 100);
  ends[0]([]);
  await first;
  expect(desk.store.getState().scanProgress).toBe(0);

  const printer = { ip: '127.0.0.1', port: 9100, model: 'Printer' };
  ends[1]([printer]);
  expect(await second).toBe(true);
  expect(desk.store.getState()).toMatchObject({ scanProgress: null, found: [printer] });
});

it('neither keeps nor tries a port that no printer can have', async () => {
  const desk = new PrinterDesk();
  const before = await desk.load();
  desk.change({ port: '70000' });
  await desk.save();
  await desk.testReceipt(null);
  expect(useToastStore.getState().toast?.text).toBe('The port must be a number from 1 to 65535.');
  expect(await printService.getRecentPrintJobs()).toEqual([]);
  expect(await desk.load()).toEqual(before);
});

it('gives a store without a printer none, whatever is saved or tried', async () => {
  const desk = new PrinterDesk();
  expect(await desk.load()).toMatchObject({ ip: '' });
  await desk.save();
  expect(useToastStore.getState().toast).toMatchObject({ kind: 'success', text: 'Printer not configured' });
  await desk.testReceipt(null);
  expect(useToastStore.getState().toast?.text).toBe('Printer IP is not configured in Settings.');
  expect(await desk.load()).toMatchObject({ ip: '' });
});
