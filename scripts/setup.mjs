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

/** Installs the exact packages of the lock file with the project's patches, unless they are there already. */
export function ensurePackages() {
  const wanted = wantedPackages();
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;
  console.log('Installing packages (first start on this computer, or they have changed) ...');
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { shell: process.platform === 'win32' });
  writeFileSync(stamp, wanted);
}

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const onPath = (name) => {
  const found = spawnSync('sh', ['-c', `command -v ${name}`], { encoding: 'utf8' });
  return found.status === 0 ? found.stdout.trim() : null;
};

/** The path of a Chromium for the browser tests; installed from the system's packages where this user may. */
export function findChromium() {
  const known = () => process.env.CHROMIUM_PATH || BROWSERS.map(onPath).find(Boolean);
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
