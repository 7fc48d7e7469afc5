/** Stretches or condenses a waveform; each new value is the mean of a value and its neighbours. */
export function resampleWaveform(values: readonly number[], count: number) {
  const first = values[0] ?? 0;
  const last = values.at(-1) ?? 0;

  const data = Array.from({ length: count }, (_, index) => {
    // Multiplied first: a step of its own would round some places down to the one before.
    const place = Math.floor((index * values.length) / count);
    return ((values[place - 1] ?? first) + (values[place] ?? first) + (values[place + 1] ?? last)) / 3;
  });
  return { data, peak: Math.max(...data) };
}
