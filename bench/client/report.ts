/** Measures all subjects in turn, so that other programs on the machine slow them down equally. */
export async function takeTurns<Subject, Result>(
  rounds: number,
  subjects: Subject[],
  measure: (subject: Subject) => Promise<Result>,
) {
  const results: Result[][] = subjects.map(() => []);
  for (let round = 0; round < rounds; round++) {
    for (const [index, subject] of subjects.entries()) results[index].push(await measure(subject));
  }
  return results;
}

/** Prints the median of each subject, and returns these. */
export function print<Result>(name: string, results: Result[][], read: (result: Result) => number, unit = 'ms') {
  const values = results.map((rounds) => median(rounds.map(read)));
  printRow(
    name,
    values.map((value) => `${value.toFixed(1)} ${unit}`),
  );
  return values;
}

export function median(values: number[]) {
  return values.sort((a, b) => a - b)[values.length >> 1];
}

export function printRow(name: string, cells: string[]) {
  console.log(name.padEnd(45) + cells.map((cell) => cell.padStart(15)).join(''));
}
