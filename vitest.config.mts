import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import { PATIENCE_MS } from './test/patience.mts';

const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.jsx', '.js', '.mjs', '.json'];
const stub = here('./test/stub.tsx');

const SERVER_SIDE = /^(@electric-sql\/|@hono\/|hono$|ws$|jose$|tsx$|stripe$|patch-package$)/;
const NATIVE_ONLY =
  /^(react-native|@expo\/vector-icons|@expo\/metro-runtime|react-native-tcp-socket|expo-build-properties|@stripe\/.*)$/;
const packages: { dependencies: Record<string, string> } = JSON.parse(
  readFileSync(here('./package.json'), 'utf8'),
);
const bundled = Object.keys(packages.dependencies).filter(
  (n) => !SERVER_SIDE.test(n) && !NATIVE_ONLY.test(n),
);

// No animation ever ends in a test, so a dialog with one would never leave the page.
const noModalAnimation = {
  name: 'no-modal-animation',
  transform: {
    filter: { id: /ModalAnimation/ },
    handler: (code: string) => code.replace("animationType !== 'none'", 'false'),
  },
};

const exclude = ['**/node_modules/**', 'dist/**', 'android/**', 'e2e/**', '.cache/**', '.data/**'];
// Its Postgres ends by means of a Unix shell.
if (process.platform === 'win32') exclude.push('supabase/tests/races.test.ts');

// From here on Node.js has a storage of its own, which would hide that of the played browser.
const hasWebStorage = Number(process.versions.node.split('.')[0]) >= 25;

export default defineConfig({
  define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
  resolve: {
    extensions,
    alias: [
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^react-native\/.*|^.*\.png$|^@expo\/vector-icons.*/, replacement: stub },
    ],
  },
  test: {
    expect: { poll: { timeout: PATIENCE_MS } },
    execArgv: hasWebStorage ? ['--no-experimental-webstorage'] : [],
    projects: [
      {
        extends: true,
        test: {
          name: 'app',
          environment: 'happy-dom',
          isolate: false,
          setupFiles: ['test/freshModules.ts', 'test/patientWaiting.ts', 'test/setup.ts'],
          sequence: { setupFiles: 'list' },
          include: ['**/*.test.{ts,tsx}'],
          exclude: [...exclude, 'local-backend/**', 'supabase/**', 'test/tablet/**', '**/*.backend.test.ts'],
          // The first test that opens a dialog also waits for its code, on a busy machine for seconds.
          testTimeout: 20_000,
          hookTimeout: 60_000,
          deps: {
            optimizer: {
              client: {
                enabled: true,
                include: [...bundled, 'react/jsx-runtime', 'react/jsx-dev-runtime', 'zustand/middleware'],
                rolldownOptions: {
                  shimMissingExports: true,
                  moduleTypes: { '.js': 'jsx' },
                  resolve: { extensions },
                  plugins: [noModalAnimation],
                },
              },
            },
          },
        },
      },
      {
        extends: true,
        test: {
          name: 'backend',
          environment: 'node',
          // The files of a worker share its running server.
          isolate: false,
          globalSetup: 'local-backend/testingSetup.ts',
          setupFiles: ['test/freshModules.ts', 'test/patientWaiting.ts', 'test/freshBackend.ts'],
          sequence: { setupFiles: 'list' },
          include: ['local-backend/**/*.test.ts', 'supabase/**/*.test.ts', '**/*.backend.test.ts'],
          exclude,
          testTimeout: 30_000,
          hookTimeout: 60_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'tablet',
          environment: 'node',
          setupFiles: ['test/patientWaiting.ts'],
          include: ['test/tablet/*.test.ts'],
          // The bundler takes the whole computer, so the others are done by then.
          sequence: { groupOrder: 1 },
          testTimeout: 300_000,
        },
      },
    ],
  },
});
