import { Api } from '../../kordex';
import type { AnsweredChange, ServerUpdate } from './types';

/** Each of these updates tells the whole state of a thing, and has no place in a sequence. */
const STATES: ReadonlySet<ServerUpdate['className']> = new Set([
  'UpdateChannel',
  'UpdateMessageReactions',
  'UpdateMessagePoll',
  'UpdateChannelViewForumAsMessages',
  'UpdateChannelPinnedTopic',
  'UpdateChatDefaultBannedRights',
  'UpdateNotifySettings',
  'UpdatePeerSettings',
  'UpdatePeerBlocked',
  'UpdateUserName',
  'UpdateDialogFilter',
  'UpdateStory',
  'UpdateSentStoryReaction',
  'UpdateNewScheduledMessage',
] as const);
/** These fields say what an update is about. The others say how that is now. */
const SUBJECT_FIELDS = ['peer', 'peerId', 'channelId', 'userId', 'msgId', 'topicId', 'pollId', 'storyId', 'id'];
const MAX_REMEMBERED = 1000;

/** When the page was last told of each subject, with the latest at the end. */
const tellTimes = new Map<string, number>();

/** The times at which the requests left that were answered with these updates. */
const requestTimes = new WeakMap<ServerUpdate, number>();

export function noteAnswered(answer: AnsweredChange, requestedAt: number) {
  const updates = 'updates' in answer ? answer.updates : 'update' in answer ? [answer.update] : [];
  for (const update of updates) requestTimes.set(update, requestedAt);
}

/** Whatever the page was told after a request left is newer than the updates in its answer. */
export function isOvertaken(update: ServerUpdate) {
  if (!STATES.has(update.className)) return false;

  const subject = describeSubject(update);
  const isOld = (tellTimes.get(subject) ?? 0) > (requestTimes.get(update) ?? Infinity);
  // Votes of others come without the user's own choice, which may be on its way.
  const isPartial = update instanceof Api.UpdateMessagePoll && update.results.min;
  // What others change in a channel may be older than what the user does there.
  const isOfOthers = update instanceof Api.UpdateChannel && !requestTimes.has(update);
  if (isOld || isPartial || isOfOthers) return isOld;

  tellTimes.delete(subject);
  tellTimes.set(subject, Date.now());
  if (tellTimes.size > MAX_REMEMBERED) tellTimes.delete(tellTimes.keys().next().value!);
  return false;
}

function describeSubject(update: ServerUpdate) {
  const { story, message, ...fields } = update as unknown as Record<string, unknown>;
  const about: Record<string, unknown> = { ...((story ?? message) as object), ...fields };
  const subject = SUBJECT_FIELDS.map((name) => about[name]);
  return update.className + JSON.stringify(subject, (_name, value) => (typeof value === 'bigint' ? `${value}` : value));
}
