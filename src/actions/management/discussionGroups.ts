import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addChats, updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat, selectChatFullInfo } from '../../global/selectors';
import { dropFalsy, indexByKey } from '../../shared/collections';
import { ensureSupergroup } from '../chats/ensureSupergroup';
import { loadFullChatInfo } from '../chats/fullChat';
import { showRefusal } from '../chats/showRefusal';
import { saveWithProgress } from './saveWithProgress';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadGroupsForDiscussion: undefined;
    linkDiscussionGroup: { channelId: string; chatId: string; tabId?: number };
    unlinkDiscussionGroup: { channelId: string; tabId?: number };
  }
}

addActionHandler('loadGroupsForDiscussion', async () => {
  const answer = await callApi('fetchGroupsForDiscussion');
  if (!answer) return;

  const groups = answer.filter(({ isForum }) => !isForum);
  const withGroups = addChats(getGlobal(), indexByKey(groups, 'id'));
  const forDiscussionIds = groups.map(({ id }) => id);
  setGlobal({ ...withGroups, chats: { ...withGroups.chats, forDiscussionIds } });
});

addActionHandler('linkDiscussionGroup', (global, _actions, { channelId, chatId, tabId }) => {
  const channel = selectChat(global, channelId);
  if (!channel) return;

  void saveWithProgress(tabId, async () => {
    const group = await ensureSupergroup(chatId, tabId);
    if (!group) return false;

    const fullInfo = selectChatFullInfo(getGlobal(), group.id) ?? (await callApi('fetchFullChat', group))?.fullInfo;
    if (!fullInfo) {
      showRefusal(undefined, tabId);
      return false;
    }
    // Readers of the comments must be able to see the posts, so the earlier messages of the group are made visible.
    if (fullInfo.isPreHistoryHidden) {
      if (!(await callApi('togglePreHistoryHidden', { chat: group, isEnabled: false }))) return false;
      setGlobal(updateChatFullInfoEntry(getGlobal(), group.id, { isPreHistoryHidden: false }));
    }

    const isDone = await callApi('setDiscussionGroup', { channel, chat: group });
    if (isDone) await Promise.all([channel, group].map(loadFullChatInfo));
    return isDone;
  });
});

addActionHandler('unlinkDiscussionGroup', (global, _actions, { channelId, tabId }) => {
  const channel = selectChat(global, channelId);
  if (!channel) return;

  // The user may disconnect them in the settings of the group, without
  // having opened the channel. So the group is searched as well.
  const { fullInfoById } = global.chats;
  const groupId =
    fullInfoById[channelId]?.linkedChatId ??
    Object.keys(fullInfoById).find((id) => fullInfoById[id].linkedChatId === channelId);
  const group = groupId ? selectChat(global, groupId) : undefined;
  void saveWithProgress(tabId, async () => {
    const isDone = await callApi('setDiscussionGroup', { channel });
    // If the user hasn't joined the group, its details can't be loaded after it was disconnected from the channel.
    const changedChats = group?.isNotJoined ? [channel] : dropFalsy([channel, group]);
    if (isDone) await Promise.all(changedChats.map(loadFullChatInfo));
    return isDone;
  });
});
