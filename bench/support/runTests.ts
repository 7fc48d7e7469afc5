import { spawnSync } from 'node:child_process';

/** Runs tests that also serve as a benchmark. `settings` are environment variables that make them run longer. */
export function runTests(
  project: 'node' | 'browser' | 'e2e' | 'firefox',
  path: string,
  settings: Record<string, string>,
) {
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
