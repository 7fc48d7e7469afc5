import { compareNumbersDescending } from '../../shared/collections';
import { serverNowSeconds } from '../../shared/serverTime';
import type { TranslateFunction } from '../../shared/translateFunction';
import type { AppChat, AppTopic, AppUser, AppUserStatus } from '../../shared/types';
import { makeWordPrefixMatcher } from '../../shared/wordPrefixes';
import { getChatTitle } from './chats';
import { getUserFullName } from './users';

const DAY = 86400;

// Larger than the date of any message in seconds, so that verified chats come first.
const VERIFIED_BONUS = 3_000_000_000;
const PRIORITY_CHAT_BONUS = 300_000_000;

// The server only sends approximate times for some users. They are sorted as if they had been online this long ago.
const SECONDS_AGO_BY_STATUS = {
  userStatusRecently: DAY,
  userStatusLastWeek: 7 * DAY,
  userStatusLastMonth: 7 * 30 * DAY,
} as const;

/** Sorts by the latest activity. The priority ids come first, in their own order. */
export function sortChatIds(
  chatIds: readonly string[],
  chatsById: Record<string, AppChat>,
  shouldPrioritizeVerified = false,
  priorityIds: readonly string[] = [],
) {
  const priorityBase = Date.now() + PRIORITY_CHAT_BONUS + priorityIds.length;
  const scores = new Map(priorityIds.map((id, index) => [id, priorityBase - index]));

  return sortByScore(chatIds, (id) => {
    const priority = scores.get(id);
    if (priority) return priority;

    const chat = chatsById[id] as AppChat | undefined;
    return (chat?.lastMessage?.date ?? 0) + (shouldPrioritizeVerified && chat?.isVerified ? VERIFIED_BONUS : 0);
  });
}

/** Sorts by the time when the users were last online. The priority ids come first, in reverse order. */
export function sortUserIds(
  userIds: readonly string[],
  usersById: Record<string, AppUser>,
  statusesById: Record<string, AppUserStatus>,
  priorityIds: readonly string[] = [],
) {
  const now = serverNowSeconds();
  const priorityBase = now + 2 * DAY - priorityIds.length;
  const scores = new Map(priorityIds.map((id, index) => [id, priorityBase + index]));

  return sortByScore(userIds, (id) => {
    const priority = scores.get(id);
    if (priority) return priority;

    const status = statusesById[id] as AppUserStatus | undefined;
    if (!usersById[id] || !status) return 0;

    switch (status.type) {
      case 'userStatusOnline':
        return status.expires;
      case 'userStatusOffline':
        return status.wasOnline || 0;
      case 'userStatusEmpty':
        return 0;
      default:
        return now - SECONDS_AGO_BY_STATUS[status.type];
    }
  });
}

export function filterChatsByName(
  translate: TranslateFunction,
  chatIds: string[],
  chatsById: Record<string, AppChat>,
  query?: string,
  currentUserId?: string,
) {
  if (!query) return chatIds;

  const matches = makeWordPrefixMatcher(query);
  return chatIds.filter((id) => {
    const chat = chatsById[id] as AppChat | undefined;
    if (!chat) return false;
    const isSelf = id === currentUserId;
    return matches(getChatTitle(translate, chat, isSelf)) || (isSelf && matches(chat.title));
  });
}

export function filterUsersByName(
  userIds: string[],
  usersById: Record<string, AppUser>,
  query?: string,
  currentUserId?: string,
  savedMessagesTitle?: string,
) {
  if (!query) return userIds;

  const matches = makeWordPrefixMatcher(query);
  return userIds.filter((id) => {
    const user = usersById[id] as AppUser | undefined;
    if (!user) return false;
    const name = (id === currentUserId && savedMessagesTitle) || getUserFullName(user);
    return Boolean((name && matches(name)) || user.usernames?.some(({ username }) => matches(username)));
  });
}

/** Sorts pinned topics first and hidden ones last. With `byLastMessage`, only the last message counts. */
export function sortTopics(topics: readonly AppTopic[], pinnedTopicIds?: readonly number[], byLastMessage = false) {
  const sorted = [...topics].sort((a, b) => b.lastMessageId - a.lastMessageId);
  if (byLastMessage) return sorted;

  const pinned = topics.filter(({ isPinned }) => isPinned);
  if (pinnedTopicIds) pinned.sort((a, b) => pinnedTopicIds.indexOf(a.id) - pinnedTopicIds.indexOf(b.id));

  const others = sorted.filter(({ isPinned }) => !isPinned);
  return [...pinned, ...others.filter(({ isHidden }) => !isHidden), ...others.filter(({ isHidden }) => isHidden)];
}

function sortByScore(ids: readonly string[], getScore: (id: string) => number) {
  const scores = new Map(ids.map((id) => [id, getScore(id)]));
  return [...ids].sort((a, b) => compareNumbersDescending(scores.get(a)!, scores.get(b)!));
}
