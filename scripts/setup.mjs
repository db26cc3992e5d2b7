// What the project needs on a machine before anything else runs: its packages and, for browser tests, Chromium.
// Plain Node.js only, since nothing is installed yet.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));
const stamp = join(root, 'node_modules', '.installed-from');

export function run(command, args, options = {}) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (status !== 0) process.exit(status ?? 1);
}

/** A changed patch only reaches packages that are installed anew. */
function wantedPackages() {
  const hash = createHash('sha256').update(readFileSync(join(root, 'package-lock.json')));
  const patches = join(root, 'patches');
  for (const name of readdirSync(patches).sort()) hash.update(name).update(readFileSync(join(patches, name)));
  return hash.digest('hex');
}

/** For older ones npm leaves out programs that the tests need, without a word. */
function requireNode() {
  const { node } = process.versions;
  const [major, minor] = node.split('.').map(Number);
  if (major > 22 || (major === 22 && minor >= 13) || (major === 20 && minor >= 19)) return;
  console.error(`This needs Node.js 22.13 or later, from https://nodejs.org. Here is ${node}.`);
  process.exit(1);
}

// Windows starts npm through a shell only, and a shell takes its command in one piece.
const npm = (command) => run(`npm ${command}`, [], { shell: true });

/** Installs the exact packages of the lock file with the project's patches, unless they are there already. */
export function ensurePackages() {
  requireNode();
  const wanted = wantedPackages();
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  console.log('Installing packages (first start on this computer, or they have changed) ...');
  npm('ci --no-audit --no-fund --loglevel=error');
  npm('run patch');
  writeFileSync(stamp, wanted);
}

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
// Windows and macOS have no command for it.
const BROWSER_FILES = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:/Program Files/Google/Chrome/Application/chrome.exe',
  'C:/Program Files (x86)/Microsoft/Edge/Application/msedge.exe',
];
const onPath = (name) => {
  const found = spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' });
  return found.status === 0 ? found.stdout.trim() : null;
};

/** The path of a Chromium for the browser tests; installed from the system's packages where this user may. */
export function findChromium() {
  const known = () =>
    process.env.CHROMIUM_PATH || BROWSERS.map(onPath).find(Boolean) || BROWSER_FILES.find(existsSync);
  const found = known();
  if (found) return found;
  if (process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('Installing Chromium for the browser tests ...');
    run('sh', [
      '-c',
      'apt-get update -qq && apt-get install -y -qq --no-install-recommends chromium >/dev/null',
    ]);
    return known();
  }
  return null;
}
