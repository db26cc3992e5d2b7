import { execFile } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { promisify } from 'node:util';

const OUT = '.cache/android';

/** The app's script as a tablet gets it, before it is turned into bytecode. */
export async function exportScript(): Promise<string> {
  const options = ['--platform', 'android', '--no-bytecode', '--no-minify', '--output-dir', OUT];
  await promisify(execFile)(process.execPath, ['node_modules/expo/bin/cli', 'export', ...options], {
    env: {
      ...process.env,
      // Otherwise the bundler makes what it keeps for tests, and a later release finds that.
      NODE_ENV: 'production',
      CI: '1',
      EXPO_NO_TELEMETRY: '1',
      EXPO_OFFLINE: '1',
      EXPO_NO_TYPESCRIPT_SETUP: '1',
      // Always the same, so that the bundler finds its work of last time. The played tablet knows the way.
      EXPO_PUBLIC_SUPABASE_URL: 'http://127.0.0.1',
      EXPO_PUBLIC_SUPABASE_ANON_KEY: 'local-anonymous-key',
    },
  });
  const folder = `${OUT}/_expo/static/js/android`;
  return readFileSync(`${folder}/${readdirSync(folder)[0]}`, 'utf8');
}
