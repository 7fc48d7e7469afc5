/*
 * Finds out the languages of the shown messages, either one by one or to name a single language
 * for a whole chat. The selector decides which of the two is needed, and the hook then asks for
 * the language of the loaded messages in an effect. For a whole chat, the answers are also stored
 * as samples. Once all are in, a throttled vote writes the chat's language to the global state if
 * it has changed.
 */
import { HAS_DISPLAY_NAMES, useDeferredEffect, useThrottledFunction } from '../../../../framework';
import { getActions, getGlobal } from '../../../../global';
import {
  selectCanTranslateChat,
  selectChat,
  selectChatMessage,
  selectPeerFullInfo,
  selectRequestedChatTranslationLanguage,
  selectSettings,
} from '../../../../global/selectors';
import type { GlobalState } from '../../../../global/types';
import { dropFalsy } from '../../../../shared/collections';
import { addLanguageSample, findChatLanguage } from './chatLanguage';
import { learnMessageLanguage } from './messageLanguages';

const VOTE_INTERVAL_MS = 1000;

/** Which languages are needed: those of single messages, to offer their translation, or the one of the whole chat. */
export type WantedLanguages = 'messages' | 'chat' | undefined;

export function selectWantedLanguages(global: GlobalState, chatId: string): WantedLanguages {
  // The whole chat takes precedence, so single messages are only considered if it can't be
  // translated or the peer has translation disabled.
  if (selectCanTranslateChat(global, chatId) && !selectPeerFullInfo(global, chatId)?.isTranslationDisabled) {
    return 'chat';
  }
  const canTranslate = HAS_DISPLAY_NAMES && selectSettings(global).canTranslate;
  return canTranslate && !selectRequestedChatTranslationLanguage(global, chatId) ? 'messages' : undefined;
}

/** Detects the languages of the shown messages. `wanted` is undefined until the list has finished its animation. */
export function useMessageLanguages(
  chatId: string,
  messageIds: readonly number[] | undefined,
  wanted: WantedLanguages,
) {
  const vote = useThrottledFunction(
    () => {
      const detectedLanguage = findChatLanguage(chatId);
      // Without this comparison, each vote would dispatch the action again, even with an unchanged
      // result.
      if (!detectedLanguage || selectChat(getGlobal(), chatId)?.detectedLanguage === detectedLanguage) return;
      getActions().updateChatDetectedLanguage({ chatId, detectedLanguage });
    },
    [chatId],
    VOTE_INTERVAL_MS,
  );

  useDeferredEffect(() => {
    if (!wanted || !messageIds) return;

    // Ids whose message isn't loaded are dropped here, so they neither delay the vote nor count in
    // it.
    const messages = dropFalsy(messageIds.map((id) => selectChatMessage(getGlobal(), chatId, id)));
    const asked = messages.map(async (message) => {
      const detectedLanguage = await learnMessageLanguage(message);
      if (wanted !== 'chat') return;
      const isTranslatable = Boolean(message.content.text);
      addLanguageSample(chatId, { id: message.id, isTranslatable, detectedLanguage });
    });
    void Promise.all(asked).then(() => wanted === 'chat' && vote());
  }, [chatId, messageIds, wanted]);
}
