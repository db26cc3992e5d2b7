import { connect } from 'node:net';
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { signIn, testBackend } from '../testing';
import { addPeople, CASHIER } from '../testPeople';

let url: string;
let token: string;
let printer: { host: string; port: number };

beforeAll(async () => {
  await addPeople();
  ({ url } = await testBackend());
  const client = await signIn(CASHIER);
  token = (await client.auth.getSession()).data.session?.access_token ?? '';
  ({ printer } = (await (await fetch(`${url}/local/info`)).json()) as { printer: typeof printer });
});

const printed = async () =>
  (await (await fetch(`${url}/local/printer.json`)).json()) as {
    text: string;
    byteCount: number;
    lines: unknown[];
  }[];

/** Opens the bridge, sends the bytes once connected, and gives the events until it closes. */
function send(query: Record<string, string>, bytes: number[], headers = {}): Promise<unknown[]> {
  return new Promise((resolve, reject) => {
    const address = `${url.replace('http', 'ws')}/local/tcp?${new URLSearchParams(query)}`;
    const socket = new WebSocket(address, { headers });
    const events: unknown[] = [];
    socket.on('message', (data: Buffer) => {
      const event = JSON.parse(data.toString()) as { event: string; code?: string };
      events.push(event.code ?? event.event);
      if (event.event !== 'connect') return;
      socket.send(new Uint8Array(bytes));
      socket.send(JSON.stringify({ event: 'end' }));
    });
    socket.on('close', () => resolve(events));
    socket.on('error', reject);
  });
}

describe('pages of this computer', () => {
  it.each([
    ['another site', { origin: 'https://example.com' }, 403],
    ['a picture on another site', { 'sec-fetch-site': 'cross-site', 'sec-fetch-mode': 'no-cors' }, 403],
    ['the development server', { origin: 'http://localhost:8081' }, 200],
  ])('answer %s with the right status', async (_name, headers, status) => {
    expect((await fetch(`${url}/local/inbox.json`, { headers })).status).toBe(status);
  });

  it('refuse a name that somebody else pointed at this computer', async () => {
    const { port } = new URL(url);
    const answer = await new Promise<string>((resolve) => {
      const socket = connect(Number(port), '127.0.0.1', () =>
        socket.write(
          'GET /local/inbox.json HTTP/1.1\r\nHost: rebound.example.com\r\nConnection: close\r\n\r\n',
        ),
      );
      socket.on('data', (data) => resolve(data.toString()));
    });
    expect(answer).toMatch(/^HTTP\/1.1 403/);
  });
});

describe('the socket for printers', () => {
  it('prints what a signed-in page sends', async () => {
    const bytes = [
      0x1b, 0x40, 0x1b, 0x61, 0x01, 0x1d, 0x21, 0x11, 0x48, 0x69, 0x1d, 0x21, 0x00, 0x0a, 0x1d, 0x56, 0x42,
      0x00,
    ];
    const target = { host: printer.host, port: String(printer.port), access_token: token };
    expect(await send(target, [0x1b, 0x70, 0x00, 0x19, 0xfa, ...bytes])).toEqual(['connect', 'close']);
    const ticket = {
      text: 'Hi',
      cut: true,
      drawerOpened: true,
      byteCount: bytes.length + 5,
      lines: [{ align: 'center', runs: [{ text: 'Hi', wide: true, tall: true, bold: false }] }],
    };
    await vi.waitFor(async () => expect(await printed()).toContainEqual(expect.objectContaining(ticket)));
    const page = await (await fetch(`${url}/local/printer`)).text();
    expect(page).toContain('Paper cut');
  });

  it.each([
    ['without a session', { host: '127.0.0.1', access_token: 'none' }, 'EACCES'],
    ['to the internet', { host: '93.184.216.34' }, 'EHOSTUNREACH'],
    ['to a name', { host: 'printer.example.com' }, 'EHOSTUNREACH'],
    ['to a closed port', { host: '127.0.0.1', port: '1' }, 'ECONNREFUSED'],
  ])('refuses a connection %s', async (_name, query, code) => {
    expect(await send({ port: '9100', access_token: token, ...query }, [])).toEqual([code, 'close']);
  });

  it('stays closed to pages of other sites', async () => {
    const target = { host: printer.host, port: String(printer.port), access_token: token };
    await expect(send(target, [], { origin: 'https://example.com' })).rejects.toThrow(/hang up/);
  });
});
