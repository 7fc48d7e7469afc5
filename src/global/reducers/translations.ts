/*
 * Stores message translations and the requests for them by returning changed copies of the global
 * state. Results lie in `global.translations` by chat, language and message and are independent of
 * tabs, while a request belongs to the state of one tab. The writers of results end in
 * `patchChatTranslations`, those of requests in `writeRequest`. A request starts no translation
 * here; it just records which languages are wanted.
 */
import { dropKeys } from '../../shared/collections';
import type { AppFormattedText } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import { selectTabRecord } from '../selectors/tabs';
import { selectChatTranslations, selectTranslationRequest } from '../selectors/translations';
import type { ChatTranslationRequest, ChatTranslations, GlobalState, MessageTranslation } from '../types';
import { omitEntry, patch, patchEntries } from './patch';
import { writeTabState } from './tabs';

export function updateMessageTranslation(
  global: GlobalState,
  chatId: string,
  messageId: number,
  langCode: string,
  changes: Partial<MessageTranslation>,
): GlobalState {
  return updateMessageTranslations(global, chatId, [messageId], langCode, changes);
}

/**
 * Merges the same changes into the stored record of each message. With `{ isPending: true }`, a
 * message that already has a text keeps it, and one without a record gets a record with just that
 * field.
 */
export function updateMessageTranslations(
  global: GlobalState,
  chatId: string,
  messageIds: readonly number[],
  langCode: string,
  changes: Partial<MessageTranslation>,
): GlobalState {
  const stored = selectChatTranslations(global, chatId)?.byLangCode[langCode];
  const byId = new Map(messageIds.map((id) => [id, patch(stored?.[id], changes)]));
  return writeTranslations(global, chatId, langCode, byId);
}

/**
 * Pairs messages and texts by position, so both lists need the same order and length.
 */
export function addMessageTranslations(
  global: GlobalState,
  chatId: string,
  messageIds: readonly number[],
  langCode: string,
  texts: readonly AppFormattedText[],
): GlobalState {
  const byId = new Map(messageIds.map((id, index) => [id, { text: texts[index], isPending: false }]));
  return writeTranslations(global, chatId, langCode, byId);
}

/**
 * Removes the messages from every stored language. Removing message 7 from `{ en: {7, 8}, fr: {7}
 * }` leaves `{ en: {8} }`, because a language without messages is dropped.
 */
export function removeMessageTranslations(
  global: GlobalState,
  chatId: string,
  messageIds: readonly number[],
): GlobalState {
  const stored = selectChatTranslations(global, chatId);
  if (!stored) return global;

  const byLangCode: ChatTranslations['byLangCode'] = {};
  for (const [langCode, byId] of Object.entries(stored.byLangCode)) {
    // A language that has none of these messages keeps its object, so its reference doesn't
    // change.
    const remaining = messageIds.some((id) => id in byId) ? dropKeys(byId, messageIds) : byId;
    if (Object.keys(remaining).length) byLangCode[langCode] = remaining;
  }
  // The rebuilt map is stored as a whole. Merging it by language would bring the dropped languages
  // back.
  return patchChatTranslations(global, chatId, byLangCode);
}

/** Translating the whole chat replaces the languages that were chosen for single messages. */
export function updateRequestedChatTranslation(
  global: GlobalState,
  chatId: string,
  toLanguage: string | undefined,
  tabId = readCurrentTabId(),
): GlobalState {
  return writeRequest(global, chatId, { toLanguage }, tabId);
}

/**
 * Keeps the chat's `toLanguage` and the choices for other messages. A second choice for the same
 * message replaces the first.
 */
export function updateRequestedMessageTranslation(
  global: GlobalState,
  chatId: string,
  messageId: number,
  language: string,
  tabId = readCurrentTabId(),
): GlobalState {
  const request = selectTranslationRequest(global, chatId, tabId);
  const manualMessages = patch(request?.manualMessages, { [messageId]: language });
  return writeRequest(global, chatId, patch(request, { manualMessages }), tabId);
}

export function removeRequestedMessageTranslation(
  global: GlobalState,
  chatId: string,
  messageId: number,
  tabId = readCurrentTabId(),
): GlobalState {
  const request = selectTranslationRequest(global, chatId, tabId);
  if (!request?.manualMessages) return global;
  const manualMessages = omitEntry(request.manualMessages, messageId);
  return writeRequest(global, chatId, patch(request, { manualMessages }), tabId);
}

function writeTranslations(
  global: GlobalState,
  chatId: string,
  langCode: string,
  translations: ReadonlyMap<number, MessageTranslation>,
): GlobalState {
  const byLangCode = selectChatTranslations(global, chatId)?.byLangCode;
  const byId = patchEntries(byLangCode?.[langCode] ?? {}, translations);
  return patchChatTranslations(global, chatId, patch(byLangCode, { [langCode]: byId }));
}

function patchChatTranslations(
  global: GlobalState,
  chatId: string,
  byLangCode: ChatTranslations['byLangCode'],
): GlobalState {
  const { byChatId } = global.translations;
  return patch(global, {
    translations: patch(global.translations, {
      byChatId: patch(byChatId, { [chatId]: patch(byChatId[chatId], { byLangCode }) }),
    }),
  });
}

/**
 * Replaces the whole request of the chat, so a caller that wants to keep its other fields has to
 * patch the stored request first.
 */
function writeRequest(global: GlobalState, chatId: string, request: ChatTranslationRequest, tabId: number) {
  const requested = selectTabRecord(global, tabId)?.requestedTranslations;
  const byChatId = patch(requested?.byChatId, { [chatId]: request });
  return writeTabState(global, { requestedTranslations: patch(requested, { byChatId }) }, tabId);
}
