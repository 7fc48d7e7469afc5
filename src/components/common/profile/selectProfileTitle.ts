import { isChatChannel, isUserBot } from '../../../global/helpers';
import { selectChat, selectUser } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';

/** Returns the key of the title for the profile, which depends on the type of the peer. */
export function selectProfileTitle(global: GlobalState, chatId: string, threadId = CHAT_MAIN_THREAD_ID) {
  const user = selectUser(global, chatId);
  if (user) return isUserBot(user) ? 'lng_info_bot_title' : 'lng_info_user_title';

  const chat = selectChat(global, chatId);
  if (chat?.isForum && threadId !== CHAT_MAIN_THREAD_ID) return 'AccDescrTopic';
  return chat && isChatChannel(chat) ? 'Channel.TitleInfo' : 'GroupInfo.Title';
}
