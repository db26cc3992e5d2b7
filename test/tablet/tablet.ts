import { randomUUID } from 'node:crypto';
import { fileURLToPath } from 'node:url';
import vm from 'node:vm';
import { buildSync } from 'esbuild';
import type * as Native from './native/main';
import type { Outside } from './native/outside';

/** The native side as one script, since it has to run inside the engine. */
const nativeSide = () =>
  buildSync({
    entryPoints: [fileURLToPath(new URL('native/main.ts', import.meta.url))],
    bundle: true,
    write: false,
    globalName: 'native',
  }).outputFiles[0].text;

export type Tablet = ReturnType<typeof startTablet>;

/** Runs the app's script as a tablet does, with everything around it played and this backend within reach. */
export function startTablet(script: string, backendUrl: string) {
  const printed: number[] = [];
  const failures: string[] = [];
  const outside: Outside = {
    setTimeout: (job, ms) => Number(setTimeout(job, ms)),
    clearTimeout: (id) => clearTimeout(id),
    setInterval: (job, ms) => Number(setInterval(job, ms)),
    queueMicrotask,
    now: () => performance.now(),
    randomUUID,
    encode: (text) => new TextEncoder().encode(text),
    async ask(request) {
      const { url, method, headers, body } = JSON.parse(request);
      const { pathname, search } = new URL(url);
      const answer = await fetch(backendUrl + pathname + search, {
        method,
        headers,
        body: body && new Uint8Array(body),
      });
      return JSON.stringify({
        headers: [...answer.headers],
        status: answer.status,
        text: await answer.text(),
      });
    },
    print: (bytes) => printed.push(...Buffer.from(bytes, 'base64')),
    fail: (message) => failures.push(message),
  };
  const context = vm.createContext({ atob, btoa, outside });
  vm.runInContext(nativeSide(), context);
  vm.runInContext(script, context, { filename: 'index.android.bundle' });
  if (failures.length > 0) throw new Error(failures[0]);
  vm.runInContext("RN$AppRegistry.runApplication('main', { rootTag: 1, fabric: true })", context);
  const { shown, fire } = context.native as typeof Native;
  return { shown, fire, failures, printed: () => new Uint8Array(printed) };
}
