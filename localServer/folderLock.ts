import { mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const SIGN_OF_LIFE_MS = 10_000;
const LONGEST_SILENCE_MS = 60_000;

/**
 * Locks a data folder, since two servers that write into the same one would damage it. Returns the function that
 * unlocks it.
 */
export function lockFolder(folder: string): () => void {
  const path = join(folder, 'server.pid');
  mkdirSync(folder, { recursive: true });
  const owner = readOwner(path);
  if (owner !== undefined && isRunning(owner)) {
    throw new Error(`The local server already runs with ${folder} (process ${owner}). End that one first.`);
  }
  const sign = () => writeFileSync(path, String(process.pid));
  sign();
  const timer = setInterval(sign, SIGN_OF_LIFE_MS).unref();
  return () => {
    clearInterval(timer);
    rmSync(path, { force: true });
  };
}

function readOwner(path: string): number | undefined {
  try {
    // After a crash the file stays, and another program may get the same process id. So only a recent file counts.
    const isSilent = Date.now() - statSync(path).mtimeMs > LONGEST_SILENCE_MS;
    return isSilent ? undefined : Number(readFileSync(path, 'utf8')) || undefined;
  } catch {
    return undefined;
  }
}

function isRunning(pid: number): boolean {
  try {
    process.kill(pid, 0);
    return true;
  } catch {
    return false;
  }
}
