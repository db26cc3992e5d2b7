// npm run dev: as npm start, but the app is rebuilt and reloaded with every change, and the backend starts anew.
import { spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { ensurePackages, root } from './setup.mjs';

ensurePackages();

/** Several copies of the project may be worked on at once. */
const findFreePort = () =>
  new Promise((resolve) => {
    const server = createServer().listen(0, () => {
      const { port } = server.address();
      server.close(() => resolve(String(port)));
    });
  });
const bundlerPort = await findFreePort();

// The project's own settings and versions are right as they are.
const env = {
  ...process.env,
  EXPO_NO_TYPESCRIPT_SETUP: '1',
  EXPO_NO_DEPENDENCY_VALIDATION: '1',
  // Nobody outside learns of the work here: no reports, no look-ups of versions, no download of a debugger.
  EXPO_NO_TELEMETRY: '1',
  EXPO_OFFLINE: '1',
  EXPO_UNSTABLE_HEADLESS: '1',
};
const start = (args) => spawn(process.execPath, args, { cwd: root, stdio: 'inherit', env });

const running = [
  start(['node_modules/expo/bin/cli', 'start', '--port', bundlerPort]),
  start([
    ...['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', '--include', 'supabase/**/*'],
    ...['local-backend/main.ts', '--dev-server', bundlerPort, ...process.argv.slice(2)],
  ]),
];
for (const child of running) {
  child.on('exit', (code) => {
    for (const other of running) other.kill();
    process.exitCode = code ?? 0;
  });
}
for (const signal of ['SIGINT', 'SIGTERM']) {
  process.on(signal, () => {
    for (const child of running) child.kill();
  });
}
