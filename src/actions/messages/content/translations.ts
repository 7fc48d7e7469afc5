/*
 * Keeps track of which messages and chats are to be shown in another language, and requests the
 * translated texts. Asking for a translation only records the language; the texts are requested
 * separately by `translateMessages`. That action first marks the messages as pending and takes the
 * mark away if the call brings nothing. After a successful call it changes nothing more, so the
 * texts are not stored from its answer here.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import {
  removeMessageTranslations,
  removeRequestedMessageTranslation,
  replaceSettings,
  updateChatEntry,
  updateMessageTranslations,
  updatePeerFullInfo,
  updateRequestedChatTranslation,
  updateRequestedMessageTranslation,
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
import { changeAtOnce } from '../../takeAnswer';

type Translation = { chatId: string; messageIds: number[]; toLanguageCode?: string };

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Translates the message. The language is also the default for further translations. */
    requestMessageTranslation: { chatId: string; id: number; toLanguageCode?: string; tabId?: number };
    /** Translates the whole chat. Without a language, shows the original texts again. */
    requestChatTranslation: { chatId: string; toLanguageCode?: string; tabId?: number };
    /** Sets whether translations are offered in this chat, for this user only. */
    togglePeerTranslations: { chatId: string; isEnabled: boolean };
    /** Lets the user choose the language for a message, or for the whole chat if there is no `messageId`. */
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
  // A translation has failed if there is an entry with neither a text nor the pending mark, which
  // is what `translateMessages` leaves behind after a failed call. So `{ isPending: false }` is
  // removed, while `{ isPending: true }` stays and isn't disturbed.
  const known = selectMessageTranslations(global, chatId, toLanguageCode)[id];
  // Removes a failed translation, so that it is requested again.
  const newGlobal = known && !known.text && !known.isPending ? removeMessageTranslations(global, chatId, [id]) : global;
  // Both changes are returned as one state: the language for this message, and the language as the
  // new default in the settings.
  return replaceSettings(updateRequestedMessageTranslation(newGlobal, chatId, id, toLanguageCode, tabId), {
    translationLanguage: toLanguageCode,
  });
});

addActionHandler('requestChatTranslation', (global, _actions, { chatId, toLanguageCode, tabId }) =>
  updateRequestedChatTranslation(global, chatId, toLanguageCode, tabId),
);

addActionHandler('togglePeerTranslations', async (global, _actions, { chatId, isEnabled }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  // The flag is stored the other way round, and is undefined instead of false while translations
  // are enabled.
  const isTranslationDisabled = isEnabled ? undefined : true;
  // The change is a function of the state it is given, not of `global` from above, so it stays
  // correct if the state has moved on by the time it runs.
  await changeAtOnce(
    (current) => updatePeerFullInfo(current, chatId, { isTranslationDisabled }),
    () => callApi('togglePeerTranslations', { chat, isEnabled }),
  );
});

addActionHandler('openChatLanguageModal', (global, _actions, { chatId, messageId, tabId }) => {
  // The language that is already in use is stored with the dialog. It belongs to the message if
  // there is an id, and otherwise to the whole chat; an id of 0 would count as none.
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
  // The default comes from `selectLanguageCode`, whereas `requestMessageTranslation` uses
  // `selectTranslationLanguage`. The two can differ, so pass the language whenever a particular
  // one is meant.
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

  // The language is passed on explicitly, so that the pending mark and its removal below concern
  // the same entry even if the user's language changes during the call.
  actions.markMessagesTranslationPending({ chatId, messageIds, toLanguageCode });
  // While a whole chat is translated, each scroll would bring another dialog.
  const isAskedFor = !selectRequestedChatTranslationLanguage(global, chatId);
  const translations = await callApi('translateText', { chat, messageIds, toLanguageCode, isAskedFor });
  if (translations) return;
  // Without a text and without the mark, the entry counts as failed, and the next
  // `requestMessageTranslation` can start afresh. The state must be read again here, since
  // `global` dates from before the mark was set.
  setGlobal(updateMessageTranslations(getGlobal(), chatId, messageIds, toLanguageCode, { isPending: false }));
});
