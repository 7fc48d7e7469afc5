/*
 * Checks that lockFolder refuses a folder in use and takes over one whose lock file is old.
 */
import { mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { lockFolder } from './folderLock';

test('a data folder is locked for other servers, but not forever after a crash', () => {
  const folder = mkdtempSync(join(tmpdir(), 'lock-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const release = lockFolder(folder);
  expect(() => lockFolder(folder)).toThrow('already runs');
  release();

  const path = join(folder, 'server.pid');
  // The parent process is still running, so only the age of the file can let the next lock
  // succeed.
  writeFileSync(path, String(process.ppid));
  utimesSync(path, new Date(0), new Date(0));
  lockFolder(folder)();
});
