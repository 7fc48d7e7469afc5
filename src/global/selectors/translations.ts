/*
 * Decides whether chats and messages can be translated, into which language, and finds the
 * translated text. What the user has asked for is kept per tab, while the translations are shared
 * by all tabs, stored by chat, language and message id. Reading a translation therefore takes two
 * steps: the tab's request gives the language, and the language leads to the text.
 */
import { HAS_DISPLAY_NAMES } from '../../framework';
import type { AppMessage } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { isMessageTranslatable } from '../helpers/messageText';
import type { ChatTranslationRequest, ChatTranslations, GlobalState, MessageTranslation } from '../types';
import { selectChat, selectIsCurrentUser } from './chats';
import { selectIsCurrentUserPremium } from './currentUser';
import { selectSettings } from './settings';
import { selectTabRecord } from './tabs';

/**
 * One shared object, so that repeated calls return the same reference while a chat has no
 * translations, and a comparison by reference sees no change. It must never be written to.
 */
const NO_TRANSLATIONS: Record<number, MessageTranslation> = {};

export function selectCanTranslateChat(global: GlobalState, chatId: string) {
  return Boolean(
    selectChat(global, chatId) &&
      selectSettings(global).canTranslateChats &&
      selectIsCurrentUserPremium(global) &&
      !selectIsCurrentUser(global, chatId) &&
      HAS_DISPLAY_NAMES,
  );
}

export function selectRequestedChatTranslationLanguage(
  global: GlobalState,
  chatId: string,
  tabId = readCurrentTabId(),
) {
  return selectTranslationRequest(global, chatId, tabId)?.toLanguage;
}

export function selectRequestedMessageTranslationLanguage(
  global: GlobalState,
  chatId: string,
  messageId: number,
  tabId = readCurrentTabId(),
): string | undefined {
  const request = selectTranslationRequest(global, chatId, tabId);
  // A language for the whole chat wins over one chosen for a single message. With `toLanguage`
  // 'de' and 'fr' set for message 5, message 5 is read in 'de'.
  return request?.toLanguage || request?.manualMessages?.[messageId];
}

/** Tells whether the bar for translating the whole chat is shown. */
export function selectShouldTranslateChat(global: GlobalState, chatId: string, tabId = readCurrentTabId()) {
  const chat = selectChat(global, chatId);
  if (!chat) return false;
  // Checked before the language and the settings, so the bar stays while the chat is being
  // translated, even if the conditions for offering it no longer hold.
  if (selectRequestedChatTranslationLanguage(global, chatId, tabId)) return true;

  const { detectedLanguage } = chat;
  if (!detectedLanguage || !selectCanTranslateChat(global, chatId)) return false;
  return !selectIsReadAsWritten(global, detectedLanguage);
}

/**
 * Tells whether messages in this language need no translation:
 * the user knows the language, or it is the target language.
 */
function selectIsReadAsWritten(global: GlobalState, language: string) {
  return selectSettings(global).doNotTranslate.includes(language) || selectTranslationLanguage(global) === language;
}

export function selectCanTranslateMessage(
  global: GlobalState,
  message: AppMessage,
  detectedLanguage?: string,
  tabId = readCurrentTabId(),
) {
  // An unknown language doesn't prevent the translation; only a detected one that the user reads
  // as written does. Single messages are not offered while the whole chat is being translated,
  // since that request would override their own language.
  return Boolean(
    HAS_DISPLAY_NAMES &&
      selectSettings(global).canTranslate &&
      !(detectedLanguage && selectIsReadAsWritten(global, detectedLanguage)) &&
      isMessageTranslatable(message) &&
      !selectRequestedChatTranslationLanguage(global, message.chatId, tabId),
  );
}

export function selectChatTranslations(global: GlobalState, chatId: string): ChatTranslations | undefined {
  return global.translations.byChatId[chatId];
}

export function selectMessageTranslations(
  global: GlobalState,
  chatId: string,
  langCode: string,
): Record<number, MessageTranslation> {
  return selectChatTranslations(global, chatId)?.byLangCode[langCode] ?? NO_TRANSLATIONS;
}

/** Returns the translation if the user has chosen to read the message in another language. */
export function selectTranslatedText(global: GlobalState, { chatId, id }: AppMessage) {
  // Takes no tab id, so the request always comes from the current tab. The text may still be
  // undefined after a language was chosen, for example while the translation is pending.
  const language = selectRequestedMessageTranslationLanguage(global, chatId, id);
  return language ? selectMessageTranslations(global, chatId, language)[id]?.text : undefined;
}

export function selectLanguageCode(global: GlobalState) {
  // Removes the suffix only at the end, so 'de-raw' becomes 'de' and can match a detected
  // language.
  return selectSettings(global).language.replace(/-raw$/, '');
}

export function selectTranslationLanguage(global: GlobalState) {
  return selectSettings(global).translationLanguage || selectLanguageCode(global);
}

export function selectTranslationRequest(
  global: GlobalState,
  chatId: string,
  tabId: number,
): ChatTranslationRequest | undefined {
  return selectTabRecord(global, tabId)?.requestedTranslations.byChatId[chatId];
}
