import { spawnSync } from 'node:child_process';

/** Two devices of one user and a partner live at random: [runs = 100] [first seed = 1]; a failure names its seed. */
export async function run([runs = '100', firstSeed = '1']: string[]) {
  const { NODE_ENV: _, ...env } = process.env;
  const { status } = spawnSync(
    process.execPath,
    ['node_modules/vitest/vitest.mjs', 'run', '--project', 'node', 'test/wholeClients.simulation.test.ts'],
    { stdio: 'inherit', env: { ...env, SIMULATION_RUNS: runs, SIMULATION_SEED: firstSeed } },
  );
  if (status) process.exit(status);
}
