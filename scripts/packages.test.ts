import { execFile } from 'node:child_process';
import { chmodSync, copyFileSync, existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { afterAll, afterEach, expect, test, vi } from 'vitest';
import { findChromium } from './packages.mjs';

const folder = mkdtempSync(join(tmpdir(), 'programs-'));
afterEach(() => void vi.unstubAllGlobals());
afterAll(() => rmSync(folder, { recursive: true }));

test.each([
  ['darwin', 'HOME', 'Applications/Google Chrome.app/Contents/MacOS/Google Chrome'],
  ['win32', 'LOCALAPPDATA', 'Google/Chrome/Application/chrome.exe'],
])("finds Chrome in the usual folder of %s when it isn't in PATH", (platform, variable, program) => {
  const path = join(folder, program);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, '');
  chmodSync(path, 0o755);
  // The environment holds a single variable, so a CHROMIUM setting of the machine can't answer
  // before the search does.
  vi.stubGlobal('process', { ...process, platform, env: { [variable]: folder } });

  expect(findChromium()).toBe(path);
});

test('installs the packages once for commands that begin together, and again if some of them are gone', async () => {
  const checkout = join(folder, 'checkout');
  const installed = join(checkout, 'node_modules/some-package/package.json');
  mkdirSync(join(checkout, 'scripts'), { recursive: true });
  // The script derives its root from its own location, so the copy works on the checkout.
  copyFileSync(join(import.meta.dirname, 'packages.mjs'), join(checkout, 'scripts/packages.mjs'));
  writeFileSync(join(checkout, 'package.json'), '{}');
  // The optional package is never created: the installation has to count as complete without it.
  writeFileSync(
    join(checkout, 'package-lock.json'),
    JSON.stringify({
      packages: { '': {}, 'node_modules/some-package': {}, 'node_modules/other-system': { optional: true } },
    }),
  );
  // Like npm, it empties the folder at its beginning.
  const npm = `#!/bin/sh
    [ "$1" = ci ] || exit 0
    rm -rf node_modules/some-package
    sleep 0.2
    mkdir -p ${dirname(installed)} && echo '{}' > ${installed}`;
  // This folder comes first in PATH, so the script starts this npm. It answers `ping` with
  // success, which counts as being online.
  writeFileSync(join(folder, 'npm'), npm, { mode: 0o755 });
  const prepare = async () => {
    const script = `import('${join(checkout, 'scripts/packages.mjs')}').then((packages) => packages.ensurePackages())`;
    const env = { ...process.env, PATH: `${folder}:${process.env.PATH}` };
    const { stdout } = await promisify(execFile)(process.execPath, ['-e', script], { env });
    return stdout.includes('Installing');
  };

  // Whichever process gets the turn prints "Installing"; the others wait, look again and find the
  // package.
  expect((await Promise.all([prepare(), prepare(), prepare()])).filter(Boolean)).toHaveLength(1);
  expect(await prepare()).toBe(false);
  // The stored copy of the lock file still matches, so only the missing `package.json` can reveal
  // the loss.
  rmSync(dirname(installed), { recursive: true });
  expect(await prepare()).toBe(true);
  expect(existsSync(installed)).toBe(true);
});
