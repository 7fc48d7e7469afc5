import { runTests } from '../support/runTests';

/** Damaged data of strangers for every parser that takes some in: -- fuzz SECONDS SEED. */
export async function run([seconds = '30', seed = '1000000']: string[]) {
  runTests('browser', 'test/fuzzing', { VITE_FUZZ_SECONDS: seconds, VITE_FUZZ_SEED: seed });
}
