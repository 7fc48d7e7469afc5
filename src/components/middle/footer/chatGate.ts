import { isChatChannel, isChatSuperGroup, isUserBot } from '../../../global/helpers';
import {
  selectChat,
  selectIsBotChatEmpty,
  selectIsCommentsThread,
  selectIsUserBlocked,
  selectUser,
} from '../../../global/selectors';
import type { GlobalState, MessageListEntry } from '../../../global/types';

/** What the user has to do before they can write in a chat. */
export type ChatGate = 'join' | 'askToJoin' | 'startBot' | 'restartBot' | 'unblock';

export function selectChatGate(
  global: GlobalState,
  { chatId, threadId, type }: MessageListEntry,
): ChatGate | undefined {
  if (type === 'pinned') return undefined;

  const user = selectUser(global, chatId);
  if (user) {
    const isBot = isUserBot(user);
    if (selectIsUserBlocked(global, chatId)) return isBot ? 'restartBot' : 'unblock';
    return isBot && selectIsBotChatEmpty(global, chatId) ? 'startBot' : undefined;
  }

  const chat = selectChat(global, chatId);
  if (!chat?.isNotJoined || chat.isRestricted || !(isChatChannel(chat) || isChatSuperGroup(chat))) return undefined;
  // Everybody can write comments, unless the group only allows them for its members.
  if (selectIsCommentsThread(global, chatId, threadId) && !chat.isForum && !chat.isJoinToSend) return undefined;
  return chat.isJoinRequest ? 'askToJoin' : 'join';
}
