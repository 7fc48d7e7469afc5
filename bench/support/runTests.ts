import { spawnSync } from 'node:child_process';

/** For what the tests do in passing and a benchmark at length: `settings` tell them how much. */
export function runTests(project: 'node' | 'browser', path: string, settings: Record<string, string>) {
  const { status } = spawnSync(
    'npx',
    ['--no-install', 'vitest', 'run', '--project', project, '--testTimeout=0', path],
    {
      stdio: 'inherit',
      shell: process.platform === 'win32',
      env: { ...process.env, NODE_ENV: 'test', ...settings },
    },
  );
  if (status !== 0) process.exit(1);
}
