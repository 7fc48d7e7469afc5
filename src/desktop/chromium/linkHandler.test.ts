/*
 * Registers a link handler with the data folder pointed at a temporary folder, then reads the
 * written desktop entry back.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { registerLinkHandler } from './linkHandler';

test('the command for links is quoted for desktop entries, and plain arguments stay as they are', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'link-handler-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  vi.stubEnv('XDG_DATA_HOME', folder);
  // Without `xdg-mime`, the test doesn't change the real desktop.
  vi.stubEnv('PATH', folder);
  onTestFinished(() => void vi.unstubAllEnvs());

  await registerLinkHandler('vx', ['/usr/bin/node', '/opt/start.mjs', '--client=/opt/my $100% client']);
  const entry = readFileSync(join(folder, 'applications/parlevox.desktop'), 'utf8');
  // The last argument has spaces, `$` and `%`, so it is quoted: `$` becomes `\$`, then that
  // backslash is doubled and `%` becomes `%%`. The literal here doubles each backslash once more.
  expect(entry).toContain('Exec=/usr/bin/node /opt/start.mjs "--client=/opt/my \\\\$100%% client" %u\n');
});
