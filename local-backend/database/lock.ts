import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';

const isAnswering = (port: number) =>
  new Promise<boolean>((resolve) => {
    const socket = connect({ host: '127.0.0.1', port }, () => {
      socket.destroy();
      resolve(true);
    });
    socket.on('error', () => resolve(false));
  });

/**
 * Two servers on one data folder would destroy it. The lock names the port of its owner: after a crash nobody answers
 * there, while the number of a dead process may long belong to another one.
 */
export async function lockFolder(dataDir: string, port: number): Promise<() => void> {
  const path = `${dataDir}/lock`;
  mkdirSync(dataDir, { recursive: true });
  if (existsSync(path)) {
    const owner = Number(readFileSync(path, 'utf8'));
    if (owner !== port && (await isAnswering(owner))) {
      throw new Error(`The data in ${dataDir} are in use by the register at http://127.0.0.1:${owner}`);
    }
    rmSync(path, { force: true });
  }
  // Fails for the slower one when two start at the same moment.
  writeFileSync(path, String(port), { flag: 'wx' });
  return () => rmSync(path, { force: true });
}
