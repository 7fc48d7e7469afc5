/** Changes the number of values in a waveform. Each new value is the mean of an old one and its neighbours. */
export function resampleWaveform(values: readonly number[], count: number) {
  const first = values[0] ?? 0;
  const last = values.at(-1) ?? 0;

  const data = Array.from({ length: count }, (_, index) => {
    // Multiplies before dividing: a fraction as step size would be rounded down to the previous index in some places.
    const place = Math.floor((index * values.length) / count);
    return ((values[place - 1] ?? first) + (values[place] ?? first) + (values[place + 1] ?? last)) / 3;
  });
  return { data, peak: Math.max(...data) };
}
