/*
 * Updates group calls in the global state without changing the given objects. Changes to a
 * participant or to the active call all pass through `patchGroupCall`, which merges them and keeps
 * the count. Removing a call also clears the reference to it in the chat's full info, provided
 * that it still points to this call.
 */
import type { AppGroupCall, AppGroupCallParticipant } from '../../shared/types';
import { selectChatFullInfo } from '../selectors/chats';
import type { GlobalState } from '../types';
import { updateChatFullInfoEntry } from './chats';
import { omitEntry, patch } from './patch';

/**
 * Since not all participants are loaded, `participantsCount` is not the length
 * of their list. It changes by `countDelta`, or to the server's `newCount`.
 */
export function patchGroupCall(
  global: GlobalState,
  callId: string,
  partial: Partial<AppGroupCall>,
  countDelta = 0,
  newCount?: number,
): GlobalState {
  const stored = global.groupCalls.byId[callId] as AppGroupCall | undefined;
  // Copied, because the loop below adds and deletes entries.
  const participants: AppGroupCall['participants'] = { ...stored?.participants };
  for (const [id, changes] of Object.entries(partial.participants ?? {})) {
    const participant = { ...participants[id], ...changes };
    if (participant.isLeft) delete participants[id];
    else participants[id] = participant;
  }
  // A `newCount` wins over the delta, even if it is 0. With 5 stored and a delta of -1 the result
  // is 4, and it never drops below 0.
  const participantsCount = Math.max(0, newCount ?? (stored?.participantsCount ?? 0) + countDelta);
  // The merged list and the count come last, so that those in `partial` can't overwrite them.
  const call = { ...stored, ...partial, participants, participantsCount } as AppGroupCall;
  const { groupCalls } = global;
  return patch(global, { groupCalls: { ...groupCalls, byId: { ...groupCalls.byId, [callId]: call } } });
}

export function patchGroupCallParticipant(
  global: GlobalState,
  callId: string,
  participantId: string,
  partial: Partial<AppGroupCallParticipant>,
  noCount = false,
): GlobalState {
  const call = global.groupCalls.byId[callId] as AppGroupCall | undefined;
  // Unlike `patchGroupCall`, this doesn't create an unknown call.
  if (!call) return global;

  const stored = call.participants[participantId] as AppGroupCallParticipant | undefined;
  const participants = { [participantId]: { ...stored, ...partial } as AppGroupCallParticipant };
  // Leaving counts -1, even for a participant who wasn't loaded. A new one counts 1, and a change
  // to a known one 0.
  const step = partial.isLeft ? -1 : Number(!stored);
  return patchGroupCall(global, callId, { participants }, noCount ? 0 : step);
}

export function patchActiveGroupCall(
  global: GlobalState,
  partial: Partial<AppGroupCall>,
  newCount?: number,
): GlobalState {
  const { activeGroupCallId } = global.groupCalls;
  return activeGroupCallId ? patchGroupCall(global, activeGroupCallId, partial, 0, newCount) : global;
}

export function removeGroupCall(global: GlobalState, callId: string): GlobalState {
  const { groupCalls } = global;
  // Read before the call is removed, as the chat id is stored in it.
  const chatId = (groupCalls.byId[callId] as AppGroupCall | undefined)?.chatId;
  const withoutCall = patch(global, { groupCalls: { ...groupCalls, byId: omitEntry(groupCalls.byId, callId) } });
  // The chat may already have a new call.
  if (!chatId || selectChatFullInfo(global, chatId)?.groupCallId !== callId) return withoutCall;
  return updateChatFullInfoEntry(withoutCall, chatId, { groupCallId: undefined });
}
