import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { registerLinkHandler } from './linkHandler';

test('the command for links survives what desktops take out of it, and stays plain for those that take out nothing', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'link-handler-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  vi.stubEnv('XDG_DATA_HOME', folder);
  // Nothing that would tell the real desktop.
  vi.stubEnv('PATH', folder);
  onTestFinished(() => void vi.unstubAllEnvs());

  await registerLinkHandler('vx', ['/usr/bin/node', '/opt/start.mjs', '--client=/opt/my $100% client']);
  const entry = readFileSync(join(folder, 'applications/parlevox.desktop'), 'utf8');
  expect(entry).toContain('Exec=/usr/bin/node /opt/start.mjs "--client=/opt/my \\\\$100%% client" %u\n');
});
