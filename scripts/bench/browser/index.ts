/*
 * Runs the browser benchmarks one after another and joins their measurements into one list. They
 * share a single register, so what one writes to the backend's database is there for the next.
 */
import { ensureWebApp } from '../../web.mjs';
import type { Measurement } from '../measurement';
import { benchCounter } from './counter';
import { benchDispatch } from './dispatch';
import { benchOrders } from './orders';
import { openRegister } from './register';
import { benchReports } from './reports';
import { benchSales } from './sales';
import { benchSettings } from './settings';
import { benchStart } from './start';

/** What staff feel, with 500 dishes on the menu and 1,000 open orders. */
export async function benchBrowser(): Promise<Measurement[]> {
  const register = await openRegister(ensureWebApp());
  try {
    // Each spread awaits its benchmark before the next begins, so no two compete for the
    // processor.
    return [
      ...(await benchStart(register)),
      ...(await benchCounter(register)),
      ...(await benchOrders(register)),
      ...(await benchReports(register)),
      ...(await benchSettings(register)),
      ...(await benchSales(register)),
      ...(await benchDispatch(register)),
    ];
  } finally {
    await register.close();
  }
}
