import { runTests } from '../support/runTests';

/** Random steps in the message input, which must all be undone and redone. Arguments: writing STEPS SEED. */
export async function run([steps = '1000', seed = '1']: string[]) {
  const settings = { WRITING_STEPS: steps, WRITING_SEED: seed };
  runTests('e2e', 'test/e2e/writing', settings);
  runTests('firefox', 'test/e2e/writing', settings);
}
