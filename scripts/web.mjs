// Exports the web app into dist/, unless that was done already from the same sources.
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import { brotliCompressSync, constants, gzipSync } from 'node:zlib';
import { root, run } from './setup.mjs';

const dist = join(root, 'dist');
const SOURCES = ['app', 'assets', 'components', 'data', 'locales', 'platform', 'services', 'patches'];
const isTest = /\.test\.tsx?$/;

function* filesIn(folder) {
  for (const entry of readdirSync(folder, { withFileTypes: true })) {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) yield* filesIn(path);
    else yield path;
  }
}

/** Changes with every file that can end up in the bundle, and with the settings that it is built with. */
function sourceHash() {
  const folders = SOURCES.map((name) => join(root, name)).filter(existsSync);
  const here = readdirSync(root).filter((name) => /\.(tsx?|js|json)$/.test(name));
  const files = [
    ...here.map((name) => join(root, name)),
    ...folders.flatMap((folder) => [...filesIn(folder)]),
  ];
  const hash = createHash('sha256');
  for (const file of files.filter((name) => !isTest.test(name)).toSorted((a, b) => (a < b ? -1 : 1))) {
    hash.update(file.slice(root.length)).update(readFileSync(file));
  }
  const settings = Object.keys(process.env).filter((name) => name.startsWith('EXPO_PUBLIC_'));
  hash.update(JSON.stringify(process.env, settings.toSorted()));
  return hash.digest('hex');
}

/** The server hands these out as they are, so no visitor waits for the packing. */
function compress(folder) {
  for (const file of [...filesIn(folder)]) {
    if (!['.js', '.css', '.html', '.json', '.svg', '.ttf'].includes(extname(file))) continue;
    if (statSync(file).size < 1024) continue;
    const content = readFileSync(file);
    writeFileSync(
      `${file}.br`,
      brotliCompressSync(content, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
    );
    writeFileSync(`${file}.gz`, gzipSync(content));
  }
}

export function ensureWebApp() {
  const stamp = join(dist, '.exported-from');
  const wanted = sourceHash();
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return dist;
  console.log('Building the web app ...');
  const draft = join(root, '.cache', 'web');
  rmSync(draft, { recursive: true, force: true });
  run(process.execPath, ['node_modules/expo/bin/cli', 'export', '--platform', 'web', '--output-dir', draft], {
    // Its long list of files is of no use here; errors are.
    stdio: ['ignore', 'ignore', 'inherit'],
    env: {
      ...process.env,
      CI: '1',
      EXPO_NO_TELEMETRY: '1',
      EXPO_OFFLINE: '1',
      EXPO_NO_TYPESCRIPT_SETUP: '1',
    },
  });
  compress(draft);
  writeFileSync(join(draft, '.exported-from'), wanted);
  rmSync(dist, { recursive: true, force: true });
  renameSync(draft, dist);
  return dist;
}
