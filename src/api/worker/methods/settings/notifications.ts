/*
 * Reads and changes notification settings: the defaults for three kinds of chats, the exceptions
 * of single chats, and the notice that a contact has joined. The server stores what is silent,
 * while the app's defaults tell what is switched on, so the values are turned around when they are
 * read. The functions that change something take `isSilent` and pass it on without turning it.
 */
import { MAX_INT_32 } from '../../../../shared/constants';
import type { AppDefaultNotifySettings, AppNotifyPeerType } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { isMutedNow } from '../../builders/chats';
import { toAppNotifySettings } from '../../builders/settings';
import { invokeRequest } from '../../client';
import { addEntitiesToLocalDb } from '../../localDb';

/**
 * Both reading and writing the defaults pick their class here, so they address the same settings.
 * `satisfies` makes the compiler demand an entry for every peer type.
 */
const PEER_CLASSES = {
  contact: Api.InputNotifyUsers,
  group: Api.InputNotifyChats,
  broadcast: Api.InputNotifyBroadcasts,
} as const satisfies Record<AppNotifyPeerType, unknown>;

/** Loads the settings for chats that have none of their own. */
export async function fetchNotificationSettings(): Promise<AppDefaultNotifySettings | false> {
  const [isSilentOnSignUp, contacts, groups, broadcasts] = await Promise.all([
    invokeRequest(new Api.account.GetContactSignUpNotification()),
    requestSettings('contact'),
    requestSettings('group'),
    requestSettings('broadcast'),
  ]);
  // The defaults are only useful as a whole, so one missing part gives `false`. The sign-up value
  // isn't checked here, because `false` is a regular answer to that request.
  if (!contacts || !groups || !broadcasts) return false;

  return {
    hasContactJoinedNotifications: !isSilentOnSignUp,
    hasPrivateChatsNotifications: !isMutedNow(contacts),
    hasPrivateChatsMessagePreview: Boolean(contacts.showPreviews),
    hasGroupNotifications: !isMutedNow(groups),
    hasGroupMessagePreview: Boolean(groups.showPreviews),
    hasBroadcastNotifications: !isMutedNow(broadcasts),
    hasBroadcastMessagePreview: Boolean(broadcasts.showPreviews),
  };
}

function requestSettings(peerType: AppNotifyPeerType) {
  return invokeRequest(new Api.account.GetNotifySettings({ peer: new PEER_CLASSES[peerType]() }));
}

export function updateNotificationSettings(
  peerType: AppNotifyPeerType,
  { isSilent, shouldShowPreviews }: { isSilent: boolean; shouldShowPreviews: boolean },
) {
  // Silence is written in two fields. `muteUntil` is a point in time, so the largest 32-bit value
  // mutes for good and 0 ends the muting.
  const settings = new Api.InputPeerNotifySettings({
    showPreviews: shouldShowPreviews,
    silent: isSilent,
    muteUntil: isSilent ? MAX_INT_32 : 0,
  });
  return invokeRequest(new Api.account.UpdateNotifySettings({ peer: new PEER_CLASSES[peerType](), settings }));
}

/** Loads the settings of chats that have their own. */
export async function fetchNotificationExceptions() {
  // The answer consists of updates. They aren't processed as such, because they don't tell of changes.
  const request = new Api.account.GetNotifyExceptions({ compareSound: true });
  const answer = await invokeRequest(request, { shouldIgnoreUpdates: true });
  // Some kinds of update answers have no list, so this is checked before the list is read.
  if (!answer || !('updates' in answer)) return undefined;

  // The users and chats are stored before the settings that refer to them are converted.
  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  // An empty array adds nothing to the result of `flatMap`, so this filters and converts in one
  // step. Settings for a whole kind of chats are skipped, as they belong to no single peer.
  return answer.updates.flatMap((update) =>
    update instanceof Api.UpdateNotifySettings && update.peer instanceof Api.NotifyPeer
      ? toAppNotifySettings(update.notifySettings, update.peer.peer)
      : [],
  );
}

export function updateContactSignUpNotification(isSilent: boolean) {
  return invokeRequest(new Api.account.SetContactSignUpNotification({ silent: isSilent }));
}
