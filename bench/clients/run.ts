import { runTests } from '../support/runTests';

/** Two devices of one user and a partner who act at random over bad lines: -- clients RUNS SEED. */
export async function run([runs = '100', seed = '1']: string[]) {
  runTests('node', 'test/wholeClients', { SIMULATION_RUNS: runs, SIMULATION_SEED: seed });
}
