/*
 * Converts changed notification settings and tells the page when a timed mute ends. The server's
 * update only carries the end time, so a timer per chat or topic queues the unmuting later. All
 * timers go through `scheduleUnmute`, which keeps their cancel functions in `pendingUnmutes`.
 * After a restart of the worker, `replaceUnmutes` sets them again from the page's list.
 */
import { MAX_INT_32 } from '../../../../shared/constants';
import { serverNowSeconds } from '../../../../shared/serverTime';
import type { AppNotifyPeerType, AppUpdate } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { isMutedNow } from '../../builders/chats';
import { toAppNotifySettings } from '../../builders/settings';
import type { TimedMute } from '../../pageCalls';
import { setTimer } from '../../surroundings';
import { queueUpdate } from '../queue';
import type { Converters } from './types';

/**
 * A mute with this end gets no timer.
 */
const MUTED_FOR_EVER = MAX_INT_32;
/** About 25 days. Browsers run timers with a longer delay at once. */
const LONGEST_TIMER_MS = 2_147_483_000;

/** For each muted chat and topic, the function that cancels its timer. */
const pendingUnmutes = new Map<string, () => void>();

export const notificationConverters: Converters = {
  UpdateNotifySettings({ peer, notifySettings }) {
    if (peer instanceof Api.NotifyPeer) {
      const settings = toAppNotifySettings(notifySettings, peer.peer);
      // Also needed when the chat was unmuted: a missing `muteUntil` counts as 0, which cancels
      // the old timer and starts none.
      scheduleChatUnmute(settings.chatId, settings.muteUntil);
      return { '@type': 'updateNotifyExceptions', ...settings };
    }
    if (peer instanceof Api.NotifyForumTopic) {
      const settings = toAppNotifySettings(notifySettings, peer.peer);
      scheduleTopicUnmute(settings.chatId, peer.topMsgId, settings.muteUntil);
      return { '@type': 'updateTopicNotifyExceptions', ...settings, topicId: peer.topMsgId };
    }
    // The rest are defaults for a whole kind of chats. They get no timer.
    return {
      '@type': 'updateNotifySettings',
      peerType: peerTypeOf(peer),
      isSilent: isMutedNow(notifySettings),
      shouldShowPreviews: Boolean(notifySettings.showPreviews),
    };
  },
};

function peerTypeOf(peer: Api.NotifyUsers | Api.NotifyChats | Api.NotifyBroadcasts): AppNotifyPeerType {
  if (peer instanceof Api.NotifyUsers) return 'contact';
  return peer instanceof Api.NotifyChats ? 'group' : 'broadcast';
}

/** Tells the page when the mute of a chat ends. Replaces the chat's last timer. */
export function scheduleChatUnmute(chatId: string, muteUntil = 0) {
  scheduleUnmute(chatId, muteUntil, { '@type': 'updateNotifyExceptions', chatId, isMuted: false });
}

export function scheduleTopicUnmute(chatId: string, topicId: number, muteUntil = 0) {
  const update: AppUpdate = { '@type': 'updateTopicNotifyExceptions', chatId, topicId, isMuted: false };
  // The topic id in the key keeps this timer apart from that of the chat.
  scheduleUnmute(`${chatId}-${topicId}`, muteUntil, update);
}

/**
 * Cancels the old timer first, so a key has at most one. An end that has passed starts nothing and
 * queues nothing.
 */
function scheduleUnmute(key: string, muteUntil: number, update: AppUpdate) {
  pendingUnmutes.get(key)?.();
  pendingUnmutes.delete(key);
  const restMs = (muteUntil - serverNowSeconds()) * 1000;
  if (muteUntil === MUTED_FOR_EVER || restMs <= 0) return;

  // A mute of 40 days is 3,456,000,000 ms, above the limit. The first timer fires after about 25
  // days, finds the end still ahead and schedules the remaining 15. The clock is checked again for
  // this reason.
  const look = () => {
    if (muteUntil <= serverNowSeconds()) queueUpdate(update);
    else scheduleUnmute(key, muteUntil, update);
  };
  pendingUnmutes.set(key, setTimer(look, Math.min(restMs, LONGEST_TIMER_MS)));
}

/** Starts the timers for mutes that the page knows from an earlier worker. Some may have ended since. */
export function replaceUnmutes(mutes: readonly TimedMute[] = []) {
  cancelUnmutes();
  for (const { chatId, topicId, muteUntil } of mutes) {
    // An end in the past would be ignored by `scheduleUnmute`, and the page would keep the chat
    // muted. Moving it one second ahead makes the update arrive.
    const end = Math.max(muteUntil, serverNowSeconds() + 1);
    if (topicId) scheduleTopicUnmute(chatId, topicId, end);
    else scheduleChatUnmute(chatId, end);
  }
}

export function cancelUnmutes() {
  for (const cancel of pendingUnmutes.values()) cancel();
  pendingUnmutes.clear();
}
