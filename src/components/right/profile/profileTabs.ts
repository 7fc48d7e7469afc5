/*
 * Works out which tabs a profile offers, in two steps. selectProfileKind reads the global state
 * and reduces it to a few flags, and getProfileTabs turns those flags into an ordered list without
 * touching the state. Media, documents, links and audio depend on no flag, so the list is never
 * empty.
 */
import { isChatAdmin, isChatChannel, isUserBot } from '../../../global/helpers';
import {
  selectChat,
  selectIsCurrentUser,
  selectPeer,
  selectPeerFullInfo,
  selectSimilarChannels,
  selectUser,
} from '../../../global/selectors';
import type { GlobalState, ProfileTabType } from '../../../global/types';
import { dropFalsy } from '../../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';

type ProfileTab = {
  type: ProfileTabType;
  /** The language key of the title. */
  title: string;
};

/** The facts that determine which tabs a profile has. */
export type ProfileKind = {
  isChannel?: boolean;
  isTopic?: boolean;
  hasStories?: boolean;
  hasStoryArchive?: boolean;
  hasMembers?: boolean;
  hasCommonChats?: boolean;
  hasSimilarChannels?: boolean;
};

export function selectProfileKind(global: GlobalState, chatId: string, threadId: number): ProfileKind {
  const peer = selectPeer(global, chatId);
  const isSelf = selectIsCurrentUser(global, chatId);
  // One's own profile has the stories tab even with nothing pinned. For other peers, full info
  // that isn't in the state counts as no pinned stories.
  const hasStories =
    isSelf || Boolean(peer && !peer.areStoriesHidden && selectPeerFullInfo(global, chatId)?.hasPinnedStories);

  if (isUserId(chatId)) {
    const user = selectUser(global, chatId);
    return { hasStories, hasStoryArchive: isSelf, hasCommonChats: Boolean(user && !isSelf && !isUserBot(user)) };
  }

  const chat = selectChat(global, chatId);
  // An unknown chat sets no flags, which leaves the four fixed tabs and voice, because isTopic is
  // undefined.
  if (!chat) return {};
  const isChannel = isChatChannel(chat);
  // The main thread of a forum stands for the whole chat, so it isn't a topic and keeps its
  // members and voice tabs.
  const isTopic = Boolean(chat.isForum) && threadId !== CHAT_MAIN_THREAD_ID;
  return {
    isChannel,
    isTopic,
    hasStories,
    hasMembers: !isTopic && (!isChannel || isChatAdmin(chat) || Boolean(chat.isCreator)),
    hasSimilarChannels: isChannel && Boolean(selectSimilarChannels(global, chatId)?.length),
  };
}

/** Returns the tabs in the order in which they are shown. */
export function getProfileTabs(kind: ProfileKind): ProfileTab[] {
  // A condition that fails leaves a falsy entry for dropFalsy to remove. For example, { isChannel:
  // true, hasMembers: true } gives members (titled ChannelSubscribers), media, documents, links,
  // audio and voice.
  return dropFalsy<ProfileTab>([
    kind.hasStories && { type: 'stories', title: 'ProfileStories' },
    kind.hasStoryArchive && { type: 'storiesArchive', title: 'ProfileStoriesArchive' },
    kind.hasMembers && { type: 'members', title: kind.isChannel ? 'ChannelSubscribers' : 'GroupMembers' },
    { type: 'media', title: 'SharedMediaTab2' },
    { type: 'documents', title: 'SharedFilesTab2' },
    { type: 'links', title: 'SharedLinksTab2' },
    { type: 'audio', title: 'SharedMusicTab2' },
    !kind.isTopic && { type: 'voice', title: 'SharedVoiceTab2' },
    kind.hasCommonChats && { type: 'commonChats', title: 'SharedGroupsTab2' },
    kind.hasSimilarChannels && { type: 'similarChannels', title: 'SimilarChannelsTab' },
  ]);
}
