/*
 * Keeps the emoji keywords per language and updates them from the stored version on; a language
 * that is already loading isn't requested twice.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import type { EmojiKeywords } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the words by which emoji are found in a language. */
    loadEmojiKeywords: { language: string };
  }
}

addActionHandler('loadEmojiKeywords', async (global, _actions, { language }) => {
  const known = global.emojiKeywords[language];
  if (known?.isLoading) return;

  storeKeywords(language, { isLoading: true });
  const answer = await callApi('fetchEmojiKeywords', { language, fromVersion: known?.version ?? 0 });
  // Without an answer only the flag is reset, so the old version and words stay for the next call.
  // New keywords are laid over the old ones.
  storeKeywords(language, {
    isLoading: false,
    ...(answer && { version: answer.version, keywords: { ...known?.keywords, ...answer.keywords } }),
  });
});

function storeKeywords(language: string, changes: EmojiKeywords) {
  const global = getGlobal();
  const { emojiKeywords } = global;
  setGlobal({ ...global, emojiKeywords: { ...emojiKeywords, [language]: { ...emojiKeywords[language], ...changes } } });
}
