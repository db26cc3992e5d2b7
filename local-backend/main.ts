import { parseArgs } from 'node:util';
import { repositoryRoot } from './database/sqlFiles';
import { messageOf } from './log';
import { startBackend } from './server';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '4400' },
    data: { type: 'string', default: `${repositoryRoot}/.data` },
    fresh: { type: 'boolean', default: false },
    'dev-server': { type: 'string' },
  },
});

// One bad request must not end the day of everybody else.
// Its stack only: the error itself may hold what was asked of the database.
const report = (error: unknown) => console.error(error instanceof Error ? error.stack : error);
process.on('uncaughtException', report);
process.on('unhandledRejection', report);

try {
  const backend = await startBackend({
    port: Number(values.port),
    dataDir: values.data,
    fresh: values.fresh,
    seed: true,
    ...(values['dev-server']
      ? { devServerPort: Number(values['dev-server']) }
      : { webRoot: `${repositoryRoot}/dist` }),
  });
  console.log(`
The register is open:     ${backend.url}
Sign in with:             manager@demo.test
The sign-in code appears  here and at ${backend.url}/local/inbox
Receipts are shown at     ${backend.url}/local/printer
`);
  const stop = () => void backend.close().finally(() => process.exit(0));
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, stop);
  // npm ends without a word to what it has started, which would keep the port.
  const parent = process.ppid;
  if (process.env['npm_lifecycle_event']) {
    const watch = setInterval(() => {
      if (process.ppid === parent) return;
      clearInterval(watch);
      stop();
    }, 500);
  }
} catch (error) {
  const taken = error instanceof Error && 'code' in error && error.code === 'EADDRINUSE';
  console.error(
    taken
      ? `Port ${values.port} is in use. If the register is not already running there, choose another one: npm start -- --port 4500`
      : messageOf(error),
  );
  process.exit(1);
}
