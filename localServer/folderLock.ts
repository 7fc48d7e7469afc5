import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** Two servers writing into one folder would mix up its history. Gives the release of the lock. */
export function lockFolder(folder: string): () => void {
  const path = join(folder, 'server.pid');
  mkdirSync(folder, { recursive: true });
  const owner = readOwner(path);
  if (owner !== undefined && isRunning(owner)) {
    throw new Error(`The local server already runs with ${folder} (process ${owner}). End that one first.`);
  }
  writeFileSync(path, String(process.pid));
  return () => rmSync(path, { force: true });
}

function readOwner(path: string): number | undefined {
  try {
    return Number(readFileSync(path, 'utf8')) || undefined;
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
