/*
 * Converts the server's typing updates into app updates for the page. Those of users and chats
 * share a helper that picks out emoji interactions, while those of channels skip it and carry a
 * thread instead.
 */
import type { AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toAppTypingStatus } from '../../builders/chats';
import { peerIdOf } from '../../peerIds';
import type { Converters } from './types';

export const typingConverters: Converters = {
  UpdateUserTyping: (update) => toTypingUpdate(peerIdOf(update.userId, 'user'), update),
  UpdateChatUserTyping: (update) => toTypingUpdate(peerIdOf(update.chatId, 'chat'), update),

  UpdateChannelUserTyping: (update) => ({
    '@type': 'updateChatTypingStatus',
    id: peerIdOf(update.channelId, 'channel'),
    threadId: update.topMsgId,
    typingStatus: toAppTypingStatus(update),
  }),
};

function toTypingUpdate(id: string, update: Api.UpdateUserTyping | Api.UpdateChatUserTyping): AppUpdate | undefined {
  const { action } = update;
  if (!(action instanceof Api.SendMessageEmojiInteraction)) {
    return { '@type': 'updateChatTypingStatus', id, typingStatus: toAppTypingStatus(update) };
  }
  const timestamps = readInteractionTimes(action.interaction.data);
  // Unreadable times make the whole result undefined, so the page is told nothing.
  return (
    timestamps && {
      '@type': 'updateStartEmojiInteraction',
      id,
      emoji: action.emoticon,
      messageId: action.msgId,
      interaction: { timestamps },
    }
  );
}

/** The text comes from another user's client, so it may contain anything. */
function readInteractionTimes(text: string): number[] | undefined {
  try {
    // `{"a":[{"t":0.5},{"t":1}]}` gives [0.5, 1]. Invalid JSON, a missing `a` or a null entry
    // throws and ends in the catch.
    const times: unknown[] = JSON.parse(text).a.map(({ t }: { t: unknown }) => t);
    // One entry without a number rejects the whole list.
    return times.every((time) => typeof time === 'number') ? times : undefined;
  } catch {
    return undefined;
  }
}
