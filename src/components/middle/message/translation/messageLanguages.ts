import type { AppFormattedText, AppMessage } from '../../../../shared/types';
import { detectLanguage } from '../../../../workers/detectLanguage';

// Kept as long as the text itself. An edited message has another one.
const languages = new WeakMap<AppFormattedText, { known?: string; asked: Promise<string | undefined> }>();

/** Asks for the language of each text only once. */
export function learnMessageLanguage({ content: { text } }: AppMessage): Promise<string | undefined> {
  if (!text) return Promise.resolve(undefined);

  const stored = languages.get(text);
  if (stored) return stored.asked;

  const entry = {
    known: undefined as string | undefined,
    // Whatever went wrong, the message can be read as it is.
    asked: detectLanguage(text.text).catch(() => undefined),
  };
  languages.set(text, entry);
  void entry.asked.then((language) => {
    entry.known = language;
  });
  return entry.asked;
}

/** Nothing while it has not been found out. */
export function getKnownLanguage({ content: { text } }: AppMessage) {
  return text && languages.get(text)?.known;
}
