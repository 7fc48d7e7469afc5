/*
 * Loads details of a chat from the API and merges them into the global state. Each handler looks
 * the chat up first and gives up if it is unknown. After the wait the loaders start from
 * `getGlobal()` again, since writing back the state from before the call would undo what changed
 * meanwhile.
 */
import { callApi } from '../../../app/callApi';
import { indexByKey } from '../../../shared/collections';
import { debounce } from '../../../shared/schedulers';
import type { AppChat } from '../../../shared/types';
import { addActionHandler, getGlobal, setGlobal } from '../..';
import {
  addChats,
  addUserStatuses,
  addUsers,
  replaceChatFullInfo,
  replaceSimilarChannels,
  updateChatEntry,
} from '../../reducers';
import { selectChat } from '../../selectors';

export interface FullChatActions {
  /** Calls that follow each other quickly load the last chat only, unless they force it. */
  loadFullChat: { chatId: string; force?: boolean; tabId?: number };
  /** What the bar above a stranger's messages offers. */
  loadChatSettings: { chatId: string };
  fetchChannelRecommendations: { chatId: string };
}

const FULL_CHAT_DEBOUNCE_MS = 500;

/**
 * Replaced on reset, so that calls after it start with a debounce of their own.
 */
let loadFullChatLater = makeFullChatLoader();

addActionHandler('reset', () => {
  loadFullChatLater = makeFullChatLoader();
});

addActionHandler('loadFullChat', (global, _actions, { chatId, force }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  if (force) void loadFullChatInfo(chat);
  else loadFullChatLater(chat);
});

function makeFullChatLoader() {
  return debounce(loadFullChatInfo, FULL_CHAT_DEBOUNCE_MS, false);
}

/**
 * Loads at once, without the debounce. Resolves to the answer, or to `undefined` when there is
 * none, in which case the state stays as it was.
 */
export async function loadFullChatInfo(chat: AppChat) {
  const answer = await callApi('fetchFullChat', chat);
  if (!answer) return undefined;

  const { users, userStatusesById, membersCount, isForumAsMessages, fullInfo } = answer;
  const global = addUserStatuses(addUsers(getGlobal(), indexByKey(users, 'id')), userStatusesById);
  // Spreading `false` adds nothing, so a missing `membersCount` does not overwrite the known one,
  // while a count of 0 is still written. `isForumAsMessages` is taken over for forums alone.
  const withChat = updateChatEntry(global, chat.id, {
    ...(membersCount !== undefined && { membersCount }),
    ...(selectChat(global, chat.id)?.isForum && { isForumAsMessages }),
  });
  setGlobal(replaceChatFullInfo(withChat, chat.id, fullInfo));
  return answer;
}

addActionHandler('loadChatSettings', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  // An unknown chat and a missing answer both end in the return below.
  const answer = chat && (await callApi('fetchChatSettings', chat));
  if (!answer) return;

  const withUsers = addUsers(getGlobal(), indexByKey(answer.users, 'id'));
  setGlobal(updateChatEntry(withUsers, chatId, { settings: answer.settings }));
});

addActionHandler('fetchChannelRecommendations', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  const channels = chat && (await callApi('fetchChannelRecommendations', { chat }));
  if (!channels) return;

  // The channels themselves go to the other chats, and the list of similar ones refers to them by
  // id. An empty answer is stored too.
  const withChannels = addChats(getGlobal(), indexByKey(channels, 'id'));
  setGlobal(
    replaceSimilarChannels(
      withChannels,
      chatId,
      channels.map(({ id }) => id),
    ),
  );
});
