import { runTests } from '../support/runTests';

/** Two devices of a user and a partner act at random over bad connections. Arguments: clients RUNS SEED. */
export async function run([runs = '100', seed = '1']: string[]) {
  runTests('node', 'test/simulation/wholeClients', { SIMULATION_RUNS: runs, SIMULATION_SEED: seed });
}
