// npm run dev: as npm start, but the app is rebuilt and reloaded with every change, and the backend starts anew.
import { spawn } from 'node:child_process';
import { ensurePackages, root } from './setup.mjs';

ensurePackages();
const METRO_PORT = '8081';
const start = (args) => spawn(process.execPath, args, { cwd: root, stdio: 'inherit' });

const running = [
  start(['node_modules/expo/bin/cli', 'start', '--port', METRO_PORT]),
  start([
    ...['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', '--include', 'supabase/**/*'],
    ...['local-backend/main.ts', '--dev-server', METRO_PORT, ...process.argv.slice(2)],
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
