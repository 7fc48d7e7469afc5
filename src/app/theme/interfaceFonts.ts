const WEIGHTS = [400, 500];

/** Loads the fonts before the first texts appear. */
export async function loadInterfaceFonts() {
  await Promise.all(WEIGHTS.map((weight) => document.fonts?.load(`${weight} 1em Roboto`)));
}
