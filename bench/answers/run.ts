import { runTests } from '../support/runTests';

/** Answers come late while the same is changed here and elsewhere. Arguments: answers PART_OF_A_NAME. */
export async function run([wanted = 'all']: string[]) {
  // Each new start of a simulated page stays in memory until the end.
  const settings = { LATE_ANSWERS: wanted, NODE_OPTIONS: '--max-old-space-size=12000' };
  runTests('node', 'test/simulation/lateAnswers', settings);
}
