import type { AppFormattedText, AppMessage } from '../../../../shared/types';
import { detectLanguage } from '../../../../workers/detectLanguage';

// The entries live as long as the text objects. An edited message has a new one.
const languages = new WeakMap<AppFormattedText, { known?: string; asked: Promise<string | undefined> }>();

/** Detects the language of a message. This happens only once for each text. */
export function learnMessageLanguage({ content: { text } }: AppMessage): Promise<string | undefined> {
  if (!text) return Promise.resolve(undefined);

  const stored = languages.get(text);
  if (stored) return stored.asked;

  const entry = {
    known: undefined as string | undefined,
    // After an error, the language stays unknown.
    asked: detectLanguage(text.text).catch(() => undefined),
  };
  languages.set(text, entry);
  void entry.asked.then((language) => {
    entry.known = language;
  });
  return entry.asked;
}

/** Returns the language of a message if it has been detected already. */
export function getKnownLanguage({ content: { text } }: AppMessage) {
  return text && languages.get(text)?.known;
}
