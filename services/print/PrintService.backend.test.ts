import { expect, test, vi } from 'vitest';
import { setCurrentTenantScope } from '../../app/utils/authStorage';
import { signIn, testBackend } from '../../local-backend/testing';
import { addPeople, CASHIER } from '../../local-backend/testPeople';
import { configureLocalBackend } from '../../platform/localBackend';
import { findTcp } from '../../platform/tcp';
import { centerLine, columnLine, escapeMarkup } from './markup';
import { PrintService } from './PrintService';

const disk = vi.hoisted(() => new Map<string, string>());
vi.mock('../../platform/storage', () => ({
  storage: {
    getItem: async (key: string) => disk.get(key) ?? null,
    setItem: async (key: string, value: string) => void disk.set(key, value),
  },
}));

test('a browser prints on the printer of the local backend', async () => {
  await addPeople();
  const { url } = await testBackend();
  const { data } = await (await signIn(CASHIER)).auth.getSession();
  configureLocalBackend({ baseUrl: url, accessToken: async () => data.session?.access_token ?? null });
  setCurrentTenantScope({ businessId: 7, locationId: 19 });
  const service = new PrintService(findTcp, async () => '');
  await service.saveSettings({ ip: '' });
  const [printer] = await service.discoverPrinters();
  // The same one whatever port was free when the backend started.
  expect(printer).toMatchObject({ ip: '127.0.0.1', port: 9100 });
  await service.saveSettings(printer);
  const lines = Array.from({ length: 300 }, (_, index) => columnLine(`Line ${index}`, '$1.00')).join('');
  const { success, job } = await service.printMarkup(
    centerLine(escapeMarkup('Zoë <Bar>')) + lines,
    'Long receipt',
    true,
  );
  expect(success).toBe(true);
  await vi.waitFor(async () => {
    const [ticket] = (await (await fetch(`${url}/local/printer.json`)).json()) as { text: string }[];
    expect(ticket).toMatchObject({ byteCount: job?.byteCount, cut: true, drawerOpened: true });
    expect(ticket?.text.split('\n').slice(0, 2)).toEqual(['Zoe <Bar>', `Line 0${' '.repeat(31)}$1.00`]);
  });

  await service.saveSettings({ ip: '127.0.0.1', port: 1 });
  expect(await service.printMarkup('Hi')).toMatchObject({ transportMode: 'TCP_ERROR' });
});
