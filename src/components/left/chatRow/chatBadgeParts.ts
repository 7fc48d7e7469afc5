import { listUnreadTopics } from '../../../global/reducers';
import type { AppChat, AppTopic } from '../../../shared/types';

export type BadgePart = 'unopened' | 'reaction' | 'mention' | 'unread' | 'pinned';
type BadgeState = { isPinned?: boolean; isMuted?: boolean };

/** The content of a badge. The parts are in the order in which they are shown. */
export type Badge = { parts: BadgePart[]; unreadCount: number; isMuted: boolean };

const BY_IMPORTANCE: BadgePart[] = ['mention', 'unread', 'reaction', 'pinned'];

export function getChatBadge(chat: AppChat, { isPinned = false, isMuted = false }: BadgeState): Badge {
  // A forum counts its unread topics, not the messages in them.
  // Before the topics are listed, only a few of them may be known.
  const topics = chat.isForum && chat.listedTopicIds ? (chat.unreadCount ? listUnreadTopics(chat) : []) : undefined;
  const unreadCount = topics ? countTopics(topics, isMuted) : (chat.unreadCount ?? 0);

  const parts: BadgePart[] = [];
  if (!topics && chat.unreadReactionsCount) parts.push('reaction');
  if (!topics && chat.unreadMentionsCount) parts.push('mention');
  if (chat.hasUnreadMark || unreadCount) parts.push('unread');
  if (isPinned && !parts.length) parts.push('pinned');

  return {
    parts,
    // If the user has marked the chat as unread, there is no number.
    unreadCount: chat.hasUnreadMark ? 0 : unreadCount,
    isMuted: isMuted || Boolean(topics?.every((topic) => topic.isMuted)),
  };
}

/** In a muted forum, only unread topics that are not muted themselves are counted, if there are any. */
function countTopics(topics: readonly AppTopic[], isForumMuted: boolean) {
  const wantedCount = isForumMuted ? topics.filter(({ isMuted }) => isMuted === false).length : 0;
  return wantedCount || topics.length;
}

/** A topic that the user has never opened has a special badge. */
export function getTopicBadge(
  { unreadCount, isPinned }: AppTopic,
  { isMuted, wasOpened }: { isMuted: boolean; wasOpened: boolean },
): Badge {
  const parts: BadgePart[] = [];
  if (!isPinned && !wasOpened) parts.push('unopened');
  if (unreadCount) parts.push('unread');
  else if (isPinned) parts.push('pinned');
  return { parts, unreadCount, isMuted };
}

export function getMostImportantPart(parts: readonly BadgePart[]) {
  return BY_IMPORTANCE.find((part) => parts.includes(part));
}
