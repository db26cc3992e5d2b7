import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { MiddlewareHandler } from 'hono';
import { signInRefusal } from './auth/refusal';

/** Lost before the work, lost after it, broken off halfway, answered late, refused, or answered by the gateway alone. */
export const FAULT_KINDS = [
  'lose-request',
  'lose-answer',
  'halve-answer',
  'slow',
  'refuse',
  'outage',
] as const;

export interface Fault {
  kind: (typeof FAULT_KINDS)[number];
  /** Such as "rpc/create_pos_order_idempotent", "functions/checkout", "rest/orders"; any call without it. */
  target?: string;
  times?: number;
  /** How long a slow answer takes. */
  ms?: number;
  /** Of a refusal or an outage. */
  status?: number;
}

const REFUSED = { code: 'refused', message: 'Refused for a test' };
const NO_CODES_LEFT = { code: 'over_email_send_rate_limit', message: 'email rate limit exceeded' };

/** In the words of whoever was asked. Where that is down, paused or worn out, the gateway speaks. */
function refusal(path: string, status: number): Response {
  if (status >= 502) return new Response(`error code: ${status}`, { status });
  if (path.startsWith('/functions/')) return Response.json({ error: REFUSED.message }, { status });
  if (path.startsWith('/auth/')) return signInRefusal(status === 429 ? NO_CODES_LEFT : REFUSED, status);
  return Response.json(REFUSED, { status });
}

/** The gateway speaks JSON, too, and with any status. */
const outage = (status: number) => Response.json({ message: 'Project not specified' }, { status });

/** Makes the way to the backend as bad as a restaurant's network, for the next calls. */
export class Faults {
  private readonly waiting: (Fault & { times: number })[] = [];

  constructor(private readonly serviceKey: string) {}

  add(fault: Fault): void {
    this.waiting.push({ ...fault, times: fault.times ?? 1 });
  }

  clear(): void {
    this.waiting.length = 0;
  }

  private take(path: string): Fault | null {
    const call = path.slice(1).replace('/v1/', '/');
    const fault = this.waiting.find(
      ({ target, times }) => times > 0 && (!target || call === target || call === `rest/${target}`),
    );
    if (fault) fault.times -= 1;
    return fault ?? null;
  }

  readonly middleware: MiddlewareHandler<{ Bindings: HttpBindings }> = async (c, next) => {
    const apiKey = c.req.header('apikey');
    // Edge functions reach the database over a cable that never fails.
    const fault =
      apiKey && apiKey !== this.serviceKey && c.req.method !== 'OPTIONS' ? this.take(c.req.path) : null;
    // Browsers silently repeat a call whose connection was closed without a word, but not one with a garbled answer.
    const lose = () => {
      c.env.incoming.socket.end('lost');
      return new Response(null, RESPONSE_ALREADY_SENT);
    };
    if (fault?.kind === 'lose-request') return lose();
    if (fault?.kind === 'refuse') return refusal(c.req.path, fault.status ?? 503);
    if (fault?.kind === 'outage') return outage(fault.status ?? 400);
    await next();
    if (fault?.kind === 'lose-answer') {
      c.res = undefined;
      c.res = lose();
    }
    // Android tells nobody that the connection broke, and hands on what had come.
    if (fault?.kind === 'halve-answer') {
      const text = await c.res.text();
      c.res = new Response(text.slice(0, text.length / 2), c.res);
    }
    if (fault?.kind === 'slow') await new Promise((resolve) => setTimeout(resolve, fault.ms ?? 1000));
    return undefined;
  };
}
