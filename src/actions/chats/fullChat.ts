/*
 * Loads the details of a chat that its short record lacks, and stores them together with the
 * users, statuses and voice chat that come in the same answer. Ordinary loads go through one
 * debounced runner that the whole module shares, while forced ones and other modules reach the
 * loader directly. Two smaller handlers fetch the settings and the similar channels of a chat.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getActions, getGlobal, setGlobal } from '../../global';
import {
  addChats,
  addUserStatuses,
  addUsers,
  patchGroupCall,
  reloadChatFullInfo,
  replaceSimilarChannels,
  updateChatEntry,
} from '../../global/reducers';
import { selectChat, selectGroupCall, selectStickerSet } from '../../global/selectors';
import { indexByKey } from '../../shared/collections';
import { debounce } from '../../shared/schedulers';
import type { AppChat } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** If there are several calls in a short time, only the last chat is loaded, unless `force` is set. */
    loadFullChat: { chatId: string; force?: boolean; withPhotos?: boolean; tabId?: number };
    /** Loads the options for the bar above a chat with an unknown person. */
    loadChatSettings: { chatId: string };
    fetchChannelRecommendations: { chatId: string };
  }
}

const FULL_CHAT_DEBOUNCE_MS = 500;

/**
 * One runner serves all chats, so a call for chat B displaces a waiting call for chat A.
 */
let runLater = makeDebouncedRunner();

addActionHandler('reset', () => {
  // Calls made after a reset share no timer with those made before it.
  runLater = makeDebouncedRunner();
});

function makeDebouncedRunner() {
  return debounce((load: () => Promise<void>) => load(), FULL_CHAT_DEBOUNCE_MS, false);
}

addActionHandler('loadFullChat', (global, actions, { chatId, force, withPhotos }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;

  // The photos are requested after the details, even if that load gave no answer.
  const load = async () => {
    await loadFullChatInfo(chat);
    if (withPhotos) actions.loadProfilePhotos({ profileId: chatId });
  };
  // A forced load leaves the runner alone, so a load that is already waiting there still takes
  // place.
  if (force) void load();
  else runLater(load);
});

export async function loadFullChatInfo(chat: AppChat) {
  const answer = await takeAnswer(callApi('fetchFullChat', chat), (global, { fullInfo, groupCall, ...loaded }) => {
    const { users, userStatusesById, membersCount, isForumAsMessages } = loaded;
    const withUsers = addUserStatuses(addUsers(global, indexByKey(users, 'id')), userStatusesById);
    // A missing count leaves the stored one as it is, whereas 0 is written.
    const withChat = updateChatEntry(withUsers, chat.id, {
      ...(membersCount !== undefined && { membersCount }),
      ...(selectChat(global, chat.id)?.isForum && { isForumAsMessages }),
    });
    // If the user has joined the voice chat on another device,
    // its record exists already, but without the id of the chat.
    const isCallKnown = groupCall && selectGroupCall(withChat, groupCall.id);
    const withCall = groupCall
      ? patchGroupCall(withChat, groupCall.id, isCallKnown ? { chatId: chat.id } : groupCall)
      : withChat;
    return reloadChatFullInfo(withCall, chat.id, fullInfo);
  });
  if (!answer) return undefined;

  const { id, accessHash } = answer.fullInfo.stickerSet ?? {};
  // The state is read again here, because the set may have been stored during the request.
  if (id && accessHash && !selectStickerSet(getGlobal(), id)) {
    getActions().loadStickers({ stickerSetInfo: { id, accessHash } });
  }
  return answer;
}

addActionHandler('loadChatSettings', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  if (!chat) return;
  await takeAnswer(callApi('fetchChatSettings', chat), (current, { users, settings }) =>
    updateChatEntry(addUsers(current, indexByKey(users, 'id')), chatId, { settings }),
  );
});

addActionHandler('fetchChannelRecommendations', async (global, _actions, { chatId }) => {
  const chat = selectChat(global, chatId);
  const channels = chat && (await callApi('fetchChannelRecommendations', { chat }));
  if (!channels) return;

  // The `global` of the handler is older than the request, so the result is added to the present
  // state. An empty list is stored too.
  const withChannels = addChats(getGlobal(), indexByKey(channels, 'id'));
  setGlobal(
    replaceSimilarChannels(
      withChannels,
      chatId,
      channels.map(({ id }) => id),
    ),
  );
});
