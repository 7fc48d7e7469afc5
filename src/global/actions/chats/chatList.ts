import { callApi } from '../../../app/callApi';
import { IS_DEBUG, SERVICE_NOTIFICATIONS_USER_ID } from '../../../shared/constants';
import { throttle } from '../../../shared/schedulers';
import { addActionHandler, getGlobal } from '../..';
import { selectChat, selectLastServiceNotification, selectUser } from '../../selectors';
import type { ChatListType } from '../../types';
import { findLastLoadedChat, loadChatListSlice } from './chatListSlice';

export interface ChatListActions {
  /** Loads a list to its end. */
  loadAllChats: {
    listType: ChatListType;
    /** The list starts anew: what the server does not show any more goes. */
    shouldReplace?: boolean;
    /** Called as soon as the newest chats are there. */
    onReplace?: () => void;
  };
  /** For a chat that has come up but is in no list yet. */
  loadTopChats: undefined;
  requestChatUpdate: { chatId: string };
  /** Makes a private chat known in which nothing was written yet. */
  fetchChat: { chatId: string };
}

const MAX_SLICES = 100;
const TOP_CHATS_THROTTLE_MS = 3000;

let loadTopSlices = makeTopSlicesLoader();

addActionHandler('reset', () => {
  loadTopSlices = makeTopSlicesLoader();
});

addActionHandler('loadAllChats', async (_global, actions, { listType, shouldReplace, onReplace }) => {
  let isReplacing = shouldReplace;
  for (let count = 0; count < MAX_SLICES; count++) {
    const global = getGlobal();
    const isReady = global.connectionState === 'connectionStateReady' && global.authState === 'authorizationStateReady';
    if (!isReady || (!isReplacing && global.chats.isFullyLoaded[listType])) return;

    const offset = isReplacing ? undefined : findLastLoadedChat(global, listType);
    const hasArrived = await loadChatListSlice({
      listType,
      offset,
      shouldReplace: isReplacing,
      isPartOfWholeList: true,
    });
    if (!hasArrived || !isReplacing) continue;
    isReplacing = false;
    onReplace?.();
    // Contacts without a chat went with the old list.
    if (listType === 'active' && getGlobal().contactList) actions.loadContactList();
  }
  if (IS_DEBUG) console.error('`actions/loadAllChats`: Infinite loop detected');
});

addActionHandler('loadTopChats', () => loadTopSlices());

function makeTopSlicesLoader() {
  return throttle(() => {
    void loadChatListSlice({ listType: 'active' });
    void loadChatListSlice({ listType: 'archived' });
  }, TOP_CHATS_THROTTLE_MS);
}

addActionHandler('requestChatUpdate', (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  const isServiceChat = chatId === SERVICE_NOTIFICATIONS_USER_ID;
  const lastLocalMessage = isServiceChat ? selectLastServiceNotification(global)?.message : undefined;
  void callApi('requestChatUpdate', { chat, lastLocalMessage });
});

addActionHandler('fetchChat', (global, _actions, { chatId }) => {
  if (selectChat(global, chatId)) return;
  const user = selectUser(global, chatId);
  if (chatId === global.currentUserId) void callApi('fetchChat', { type: 'self' });
  else if (user) void callApi('fetchChat', { type: 'user', user });
});
