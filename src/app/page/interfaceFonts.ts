const WEIGHTS = [400, 500];

/** Fetches the fonts before the first text that needs them is there. */
export async function loadInterfaceFonts() {
  await Promise.all(WEIGHTS.map((weight) => document.fonts?.load(`${weight} 1em Roboto`)));
}
