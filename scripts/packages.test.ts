import { chmodSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { findChromium } from './packages.mjs';

const folder = mkdtempSync(join(tmpdir(), 'programs-'));
afterAll(() => {
  vi.unstubAllGlobals();
  rmSync(folder, { recursive: true });
});

test.each([
  ['darwin', 'HOME', 'Applications/Google Chrome.app/Contents/MacOS/Google Chrome'],
  ['win32', 'LOCALAPPDATA', 'Google/Chrome/Application/chrome.exe'],
])("finds Chrome in the usual folder of %s when it isn't in PATH", (platform, variable, program) => {
  const path = join(folder, program);
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, '');
  chmodSync(path, 0o755);
  vi.stubGlobal('process', { ...process, platform, env: { [variable]: folder } });

  expect(findChromium()).toBe(path);
});
