import { spawnSync } from 'node:child_process';

/** Damaged data of strangers for every parser that takes some in: -- fuzz SECONDS SEED. */
export async function run([seconds = '30', seed = '1000000']: string[]) {
  const { status } = spawnSync(
    'npx',
    ['--no-install', 'vitest', 'run', '--project', 'browser', '--testTimeout=0', 'test/fuzzing'],
    {
      stdio: 'inherit',
      shell: process.platform === 'win32',
      env: { ...process.env, NODE_ENV: 'test', VITE_FUZZ_SECONDS: seconds, VITE_FUZZ_SEED: seed },
    },
  );
  if (status !== 0) process.exit(1);
}
