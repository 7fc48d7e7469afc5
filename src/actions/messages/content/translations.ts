import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import {
  removeMessageTranslations,
  removeRequestedMessageTranslation,
  replaceSettings,
  updateChatEntry,
  updateMessageTranslations,
  updateRequestedMessageTranslation,
} from '../../../global/reducers';
import {
  selectChat,
  selectLanguageCode,
  selectMessageTranslations,
  selectTranslationLanguage,
} from '../../../global/selectors';

type Translation = { chatId: string; messageIds: number[]; toLanguageCode?: string };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the message in the language from now on, which becomes the one for the next messages too. */
    requestMessageTranslation: { chatId: string; id: number; toLanguageCode?: string; tabId?: number };
    showOriginalMessage: { chatId: string; id: number; tabId?: number };
    markMessagesTranslationPending: Translation;
    translateMessages: Translation;
    updateChatDetectedLanguage: { chatId: string; detectedLanguage?: string };
  }
}

addActionHandler('requestMessageTranslation', (global, _actions, payload) => {
  const { chatId, id, toLanguageCode = selectTranslationLanguage(global), tabId } = payload;
  const known = selectMessageTranslations(global, chatId, toLanguageCode)[id];
  // A translation that failed is tried again.
  const newGlobal = known && !known.text && !known.isPending ? removeMessageTranslations(global, chatId, [id]) : global;
  return replaceSettings(updateRequestedMessageTranslation(newGlobal, chatId, id, toLanguageCode, tabId), {
    translationLanguage: toLanguageCode,
  });
});

addActionHandler('showOriginalMessage', (global, _actions, { chatId, id, tabId }) =>
  removeRequestedMessageTranslation(global, chatId, id, tabId),
);

addActionHandler('markMessagesTranslationPending', (global, _actions, payload) => {
  const { chatId, messageIds, toLanguageCode = selectLanguageCode(global) } = payload;
  return updateMessageTranslations(global, chatId, messageIds, toLanguageCode, { isPending: true });
});

addActionHandler('updateChatDetectedLanguage', (global, _actions, { chatId, detectedLanguage }) =>
  updateChatEntry(global, chatId, { detectedLanguage }),
);

addActionHandler('translateMessages', async (global, actions, payload) => {
  const { chatId, messageIds, toLanguageCode = selectLanguageCode(global) } = payload;
  const chat = selectChat(global, chatId);
  if (!chat) return;

  actions.markMessagesTranslationPending({ chatId, messageIds, toLanguageCode });
  const translations = await callApi('translateText', { chat, messageIds, toLanguageCode });
  if (translations) return;
  setGlobal(updateMessageTranslations(getGlobal(), chatId, messageIds, toLanguageCode, { isPending: false }));
});
