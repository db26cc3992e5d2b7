import type { HttpBindings } from '@hono/node-server';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { MiddlewareHandler } from 'hono';

/** Lost before the work, lost after it, broken off halfway, answered late, or refused. */
export const FAULT_KINDS = ['lose-request', 'lose-answer', 'halve-answer', 'slow', 'refuse'] as const;

export interface Fault {
  kind: (typeof FAULT_KINDS)[number];
  /** Such as "rpc/create_pos_order_idempotent", "functions/checkout", "rest/orders"; any call without it. */
  target?: string;
  times?: number;
  /** How long a slow answer takes. */
  ms?: number;
  /** The status of a refusal. */
  status?: number;
}

const REFUSALS: Record<number, object> = {
  // Its bill is unpaid.
  402: {
    message: 'Service for this project is restricted due to the following violations: exceed_egress_quota',
  },
  429: {
    code: 'over_email_send_rate_limit',
    message: 'For security purposes, you can only request this after 42 seconds.',
  },
};

/** In the words of a hosted project. For one that is down, paused or worn out its gateway speaks, which knows no JSON. */
function refusal(status: number): Response {
  if (status >= 502) return new Response(`error code: ${status}`, { status });
  return Response.json(REFUSALS[status] ?? { code: 'refused', message: 'Refused for a test' }, {
    status,
    headers: { 'x-supabase-api-version': '2024-01-01' },
  });
}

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
    if (fault?.kind === 'refuse') return refusal(fault.status ?? 503);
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
