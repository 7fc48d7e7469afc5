import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import {
  removeMessageTranslations,
  removeRequestedMessageTranslation,
  replaceSettings,
  updateChatEntry,
  updateChatFullInfoEntry,
  updateMessageTranslations,
  updateRequestedChatTranslation,
  updateRequestedMessageTranslation,
  updateUserFullInfoEntry,
  writeTabState,
} from '../../../global/reducers';
import {
  selectChat,
  selectLanguageCode,
  selectMessageTranslations,
  selectRequestedChatTranslationLanguage,
  selectRequestedMessageTranslationLanguage,
  selectTranslationLanguage,
} from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';

type Translation = { chatId: string; messageIds: number[]; toLanguageCode?: string };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the message in the language from now on, which becomes the one for the next messages too. */
    requestMessageTranslation: { chatId: string; id: number; toLanguageCode?: string; tabId?: number };
    /** Shows the whole chat in the language, or as it was written. */
    requestChatTranslation: { chatId: string; toLanguageCode?: string; tabId?: number };
    /** Offers or hides translations of the chat, for this user only. */
    togglePeerTranslations: { chatId: string; isEnabled: boolean };
    /** Asks for a language for the message, or else for the whole chat. */
    openChatLanguageModal: { chatId: string; messageId?: number; tabId?: number };
    closeChatLanguageModal: { tabId?: number } | undefined;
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

addActionHandler('requestChatTranslation', (global, _actions, { chatId, toLanguageCode, tabId }) =>
  updateRequestedChatTranslation(global, chatId, toLanguageCode, tabId),
);

addActionHandler('togglePeerTranslations', async (global, _actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (!chat || !(await callApi('togglePeerTranslations', { chat, isEnabled }))) return;

  const isTranslationDisabled = isEnabled ? undefined : true;
  const updateFullInfo = isUserId(chatId) ? updateUserFullInfoEntry : updateChatFullInfoEntry;
  setGlobal(updateFullInfo(getGlobal(), chatId, { isTranslationDisabled }));
});

addActionHandler('openChatLanguageModal', (global, _actions, { chatId, messageId, tabId }) => {
  const activeLanguage = messageId
    ? selectRequestedMessageTranslationLanguage(global, chatId, messageId, tabId)
    : selectRequestedChatTranslationLanguage(global, chatId, tabId);
  return writeTabState(global, { chatLanguageModal: { chatId, messageId, activeLanguage } }, tabId);
});

addActionHandler('closeChatLanguageModal', (global, _actions, payload) =>
  writeTabState(global, { chatLanguageModal: undefined }, payload?.tabId),
);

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
