import { runTests } from '../support/runTests';

/** People call each other at random while lines break and pages close. Arguments: calls RUNS SEED. */
export async function run([runs = '20', seed = '1']: string[]) {
  runTests('e2e', 'test/e2e/brokenCalls', { CALLS_RUNS: runs, CALLS_SEED: seed });
}
