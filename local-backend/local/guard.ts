import { BlockList } from 'node:net';
import { networkInterfaces } from 'node:os';
import type { MiddlewareHandler } from 'hono';

const HERE = new Set(['localhost', '127.0.0.1', '[::1]']);

const isHere = (url: string) => URL.canParse(url) && HERE.has(new URL(url).hostname);

/**
 * Codes, tickets and sockets are for pages of this computer. A foreign page gives itself away by its origin, or by the
 * name under which it reached us.
 */
export function isFromHere(header: (name: string) => string | null | undefined): boolean {
  const origin = header('origin');
  if (!isHere(`http://${header('host')}`)) return false;
  if (origin) return isHere(origin);
  // Pictures and scripts are fetched without naming an origin.
  return header('sec-fetch-site') !== 'cross-site' || header('sec-fetch-mode') === 'navigate';
}

export const onlyFromHere: MiddlewareHandler = async (c, next) => {
  if (!isFromHere((name) => c.req.header(name))) return c.text('Only for pages of this computer.', 403);
  await next();
  c.header('x-frame-options', 'DENY');
  return undefined;
};

const nearby = new BlockList();
nearby.addSubnet('127.0.0.0', 8);
nearby.addSubnet('10.0.0.0', 8);
nearby.addSubnet('172.16.0.0', 12);
nearby.addSubnet('192.168.0.0', 16);
nearby.addSubnet('169.254.0.0', 16);

/** Loopback and private addresses. Names are refused: what they lead to can change after the check. */
export const isNearby = (address: string) => nearby.check(address);

/** Where other devices of the restaurant find this computer. */
export function privateAddress(): string {
  const addresses = Object.values(networkInterfaces()).flatMap((entries) => entries ?? []);
  const found = addresses.find(
    ({ family, internal, address }) => family === 'IPv4' && !internal && isNearby(address),
  );
  return found?.address ?? '127.0.0.1';
}
