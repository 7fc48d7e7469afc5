import { runTests } from '../support/runTests';

/** Damaged data from strangers for all parsers that read such data. Arguments: fuzz SECONDS SEED. */
export async function run([seconds = '30', seed = '1000000']: string[]) {
  runTests('browser', 'test/fuzzing', { VITE_FUZZ_SECONDS: seconds, VITE_FUZZ_SEED: seed });
}
