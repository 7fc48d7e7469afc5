/** What a message tells about the language of its chat. */
type LanguageSample = { id: number; isTranslatable: boolean; detectedLanguage?: string };

const MAX_SAMPLES = 150;
const MIN_SAMPLES = 8;
const MIN_TRANSLATABLE_SHARE = 0.3;
const MIN_DETECTED_SHARE = 0.6;

const samplesByChatId = new Map<string, Map<number, LanguageSample>>();

export function addLanguageSample(chatId: string, sample: LanguageSample) {
  const samples = samplesByChatId.get(chatId) ?? new Map<number, LanguageSample>();
  samplesByChatId.set(chatId, samples);

  if (samples.size === MAX_SAMPLES && !samples.has(sample.id)) {
    const [oldestId] = samples.keys();
    samples.delete(oldestId);
  }
  samples.set(sample.id, sample);
}

/** Returns the language of most messages. Undefined if too few languages are known. */
export function findChatLanguage(chatId: string) {
  const samples = [...(samplesByChatId.get(chatId)?.values() ?? [])];
  const languages = samples.flatMap(({ detectedLanguage }) => detectedLanguage ?? []);
  const translatableCount = samples.filter(({ isTranslatable }) => isTranslatable).length;
  if (samples.length < MIN_SAMPLES) return undefined;
  if (translatableCount / samples.length < MIN_TRANSLATABLE_SHARE) return undefined;
  if (languages.length / samples.length < MIN_DETECTED_SHARE) return undefined;

  const counts = new Map<string, number>();
  for (const language of languages) counts.set(language, (counts.get(language) ?? 0) + 1);
  // For equal counts, the language that was found first wins.
  return [...counts].sort(([, a], [, b]) => b - a)[0][0];
}
