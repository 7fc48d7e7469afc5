/*
 * Collects from the global what a worker is given at its start, such as access hashes by chat or
 * user id and the mutes that have an end time.
 */
import type { ApiInitialArgs, TimedMute } from '../../api/worker/pageCalls';
import type { GlobalState } from '../../global/types';
import { MAX_INT_32 } from '../../shared/constants';
import { readServerTimeOffset } from '../../shared/serverTime';

type MuteFields = { isMuted?: boolean; muteUntil?: number };

/** Returns data about the account that a new worker needs and can't load by itself. */
export function describeAccount({ currentUserId, chats, users }: GlobalState) {
  const accessHashes: Record<string, string> = {};
  const timedMutes: TimedMute[] = [];
  const addMute = ({ isMuted, muteUntil }: MuteFields, chatId: string, topicId?: number) => {
    // A mute without muteUntil, or with MAX_INT_32 or more, is left out. One whose end has already
    // passed is still listed.
    if (isMuted && muteUntil && muteUntil < MAX_INT_32) timedMutes.push({ chatId, topicId, muteUntil });
  };

  for (const { id, accessHash, isMin } of [...Object.values(chats.byId), ...Object.values(users.byId)]) {
    // The hash of an isMin entry is skipped even if there is one.
    if (accessHash && !isMin) accessHashes[id] = accessHash;
  }
  for (const chat of Object.values(chats.byId)) {
    addMute(chat, chat.id);
    for (const topic of Object.values(chat.topics ?? {})) addMute(topic, chat.id, topic.id);
  }
  return { currentUserId, accessHashes, timedMutes, serverTimeOffset: readServerTimeOffset() } satisfies ApiInitialArgs;
}
