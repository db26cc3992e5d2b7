import { ORDER_FULL_SELECT } from '../../app/data/orders/selects';
import { netFetch } from '../../app/services/supabase/netFetch';
import { aggregateSalesReport } from '../../app/shared/salesReport/aggregate';
import { startBackend } from '../../local-backend/server';
import type { Measurement } from './measurement';

const median = (times: number[]) => times.toSorted((a, b) => a - b)[Math.floor(times.length / 2)];

async function timed(rounds: number, work: () => Promise<unknown>): Promise<number> {
  const times: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const start = performance.now();
    await work();
    times.push(performance.now() - start);
  }
  return median(times);
}

/** What the register waits for most: its orders over HTTP, and the report of a busy period. */
export async function benchBackend(): Promise<Measurement[]> {
  const backend = await startBackend({ port: 0, seed: true, log: () => {} });
  try {
    const headers = { apikey: backend.anonKey, authorization: `Bearer ${backend.serviceKey}` };
    const read = async (path: string) => {
      const answer = await netFetch(`${backend.url}/rest/v1/${path}`, { headers });
      if (!answer.ok) throw new Error(await answer.text());
      const rows: Record<string, unknown>[] = await answer.json();
      return rows;
    };
    const select = encodeURIComponent(ORDER_FULL_SELECT.replaceAll(/\s/g, ''));
    const orders = `orders?select=${select}&order=created_at.desc&limit=800`;
    await read(orders);
    const reading = await timed(9, () => read(orders));

    const [reportOrders, charges] = await Promise.all([
      read('orders?select=*,orderFulfillment(*),orderItems(*,item:items(id,name,price))&limit=1000'),
      read('charges?select=*&limit=1000'),
    ]);
    // The demonstration has somewhat fewer orders than the largest report.
    const thousand = Array.from({ length: 1000 }, (_, i) => reportOrders[i % reportOrders.length]);
    const report = await timed(9, async () => aggregateSalesReport(thousand, charges));
    return [
      { name: '800 orders with everything in them, over HTTP', value: reading, unit: 'ms', target: 100 },
      { name: 'Sales report over 1,000 orders', value: report, unit: 'ms' },
    ];
  } finally {
    await backend.close();
  }
}
