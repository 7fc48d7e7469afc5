/*
 * Checks that a failed start is rejected with its cause. A shell script plays the browser: it
 * complains on stderr and exits with 1.
 */
import { chmodSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import type { WindowRules } from '../platform';
import { ChromiumPlatform } from './ChromiumPlatform';

const folder = mkdtempSync(join(tmpdir(), 'chromium-'));
afterAll(() => rmSync(folder, { recursive: true }));

const executable = join(folder, 'chromium');
writeFileSync(executable, '#!/bin/sh\necho "Missing X server" >&2\nexit 1\n');
chmodSync(executable, 0o755);

const startIn = async (dataFolder: string) => {
  const platform = new ChromiumPlatform({ executable, dataFolder, command: [] });
  await platform.takeLock([]);
  // The rules stay empty, since the start fails before a window could use them. `exit` releases
  // the lock.
  await platform.openWindow({} as WindowRules).finally(() => platform.exit());
};

test('says why the application cannot start: a folder that cannot be written, or what Chromium says', async () => {
  // The script is a file, so no folder can be made at its path.
  await expect(startIn(executable)).rejects.toThrow(`can't write to its folder ${executable}`);
  await expect(startIn(join(folder, 'data'))).rejects.toThrow(/^Parlevox can't start, .+:\nMissing X server$/);
});
