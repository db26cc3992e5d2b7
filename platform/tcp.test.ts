import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { WebSocketServer, type WebSocket as ServerSocket } from 'ws';
import { configureLocalBackend } from './localBackend';
import { findTcp, type TcpService } from './tcp';

// Plays the local backend's end of the socket.
const server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
let accepted: Promise<{ socket: ServerSocket; query: URLSearchParams; received: string[] }>;
let tcp: TcpService | null;

beforeAll(async () => {
  vi.stubGlobal('fetch', async () => new Response('{"local":true}'));
  const { port } = server.address() as AddressInfo;
  configureLocalBackend({ baseUrl: `http://127.0.0.1:${port}`, accessToken: async () => 'a token' });
  tcp = await findTcp();
});

beforeEach(() => {
  accepted = new Promise((resolve) => {
    server.once('connection', (socket, { url }) => {
      const received: string[] = [];
      socket.on('message', (data: Buffer) => received.push(data.toString()));
      resolve({ socket, query: new URL(url ?? '', 'http://host').searchParams, received });
    });
  });
});

afterAll(() => {
  server.close();
  vi.unstubAllGlobals();
});

const target = { host: '192.168.1.50', port: 9100, connectTimeoutMs: 500 };

test('prints: connects, writes, ends', async () => {
  const events = { onConnect: vi.fn(), onError: vi.fn() };
  const connection = tcp!.connect(target, events);
  expect(() => connection.write(new Uint8Array([65]), vi.fn())).toThrow('Socket is closed');

  const { socket, query, received } = await accepted;
  expect(Object.fromEntries(query)).toEqual({
    host: '192.168.1.50',
    port: '9100',
    timeout: '500',
    access_token: 'a token',
  });
  socket.send('{"event":"connect"}');
  await vi.waitFor(() => expect(events.onConnect).toHaveBeenCalled());

  await new Promise<void>((resolve, reject) => {
    connection.write(new TextEncoder().encode('Receipt'), (error) => (error ? reject(error) : resolve()));
  });
  connection.end();
  await vi.waitFor(() => expect(received).toEqual(['Receipt', '{"event":"end"}']));
  socket.close();
  await vi.waitFor(() => expect(socket.readyState).toBe(socket.CLOSED));
  expect(events.onError).not.toHaveBeenCalled();
});

test.each([
  [
    'a printer that refuses',
    (socket: ServerSocket) => socket.send('{"event":"error","message":"refused"}'),
    'refused',
  ],
  [
    'a backend that refuses the user',
    (socket: ServerSocket) => socket.close(),
    'The local backend refused or lost the connection.',
  ],
])('reports %s once', async (_, answer, message) => {
  const onError = vi.fn();
  tcp!.connect(target, { onConnect: vi.fn(), onError });
  const { socket } = await accepted;
  answer(socket);
  await vi.waitFor(() => expect(socket.readyState).toBe(socket.CLOSED));
  expect(onError.mock.calls).toEqual([[new Error(message)]]);
});

test('says nothing more once destroyed', async () => {
  const events = { onConnect: vi.fn(), onError: vi.fn() };
  const connection = tcp!.connect(target, events);
  const { socket } = await accepted;
  connection.destroy();
  socket.send('{"event":"connect"}');
  await vi.waitFor(() => expect(socket.readyState).toBe(socket.CLOSED));
  expect([...events.onConnect.mock.calls, ...events.onError.mock.calls]).toEqual([]);
});

test('is missing on a hosted project', async () => {
  vi.stubGlobal('fetch', async () => new Response('Not found', { status: 404 }));
  configureLocalBackend({ baseUrl: 'https://project.example', accessToken: async () => null });
  expect(await findTcp()).toBeNull();
});
