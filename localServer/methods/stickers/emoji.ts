/*
 * Serves custom emoji documents by id through the shared lookup, and builds the emoji keyword list
 * from a fixed table whose rows start with the keyword and continue with its emoji.
 */
import { Api } from '../../schema';
import type { On } from '../registry';
import { documents } from './sets';

const KEYWORDS = [
  ['happy', '😀', '😃', '😄'],
  ['love', '❤', '😍'],
  ['sad', '😢', '😞'],
  ['party', '🎉', '🥳'],
  ['sun', '☀', '🌞'],
  ['tree', '🌳', '🌲'],
  ['yes', '👍', '✅'],
  ['no', '👎', '❌'],
  ['hello', '👋', '🤗'],
  ['fire', '🔥', '🧯'],
  ['rain', '🌧', '☔'],
  ['boat', '⛵', '🚤'],
  ['food', '🍕', '🍞', '🥗'],
  ['music', '🎵', '🎸'],
  ['laugh', '😂', '😁'],
  ['cat', '🐈', '😺'],
];

/** Custom emoji, and the words by which people find emoji. */
export function addCustomEmojiMethods(on: On): void {
  on(Api.messages.GetCustomEmojiDocuments, ({ documentId }, call) => documents(call, documentId));

  on(Api.messages.GetEmojiKeywordsDifference, ({ langCode, fromVersion }) => {
    // The table has a single version, 1. A fromVersion of 0 gets the whole table, while a client
    // that already has a version gets an empty difference.
    const keywords = fromVersion
      ? []
      : KEYWORDS.map(([keyword, ...emoticons]) => new Api.EmojiKeyword({ keyword, emoticons }));
    return new Api.EmojiKeywordsDifference({ langCode, fromVersion, version: 1, keywords });
  });
}
