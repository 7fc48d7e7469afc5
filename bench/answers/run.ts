import { runTests } from '../support/runTests';

/** Answers come late while the same is changed here and elsewhere. Arguments: answers PART_OF_A_NAME. */
export async function run([wanted = 'all']: string[]) {
  runTests('node', 'test/simulation/lateAnswers', { LATE_ANSWERS: wanted });
}
