/*
 * Changes settings of a chat on the server, mostly simple on/off switches. Switches that exist for
 * channels only go through `flip`, which builds the request from the class it is given. Requests
 * that take a peer, or more than a boolean, are built in their own functions. The functions keep
 * no state, so each call stands alone.
 */
import type { AppChatReactions } from '../../../../shared/types';
import { Api, type TlRequest } from '../../../kordex';
import { toProtocolReaction } from '../../builders/input/inputObjects';
import { type PeerReference, toInputChannel, toInputPeer } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';

type Switch = { chat: PeerReference; isEnabled: boolean };

/**
 * The channel requests share these two fields, so `flip` can construct whichever class it is
 * handed. A request with other field names, such as `peer` or `disabled`, does not fit this type.
 */
type SwitchRequest = new (fields: { channel: Api.TypeInputChannel; enabled: boolean }) => TlRequest<Api.TypeUpdates>;

function flip(Request: SwitchRequest, { chat, isEnabled }: Switch, options?: { shouldThrow: boolean }) {
  const channel = toInputChannel(chat);
  // `options` may be undefined, which spreads to nothing. `shouldReturnTrue` comes last, so it
  // holds for each switch, whatever the options say.
  return invokeRequest(new Request({ channel, enabled: isEnabled }), { ...options, shouldReturnTrue: true });
}

export async function togglePreHistoryHidden(change: Switch) {
  return flip(Api.channels.TogglePreHistoryHidden, change);
}

export async function toggleSignatures(change: Switch) {
  return flip(Api.channels.ToggleSignatures, change);
}

/**
 * Unlike its neighbours, this takes separate arguments, which have to be packed into a `Switch`.
 */
export async function toggleJoinToSend(chat: PeerReference, isEnabled: boolean) {
  return flip(Api.channels.ToggleJoinToSend, { chat, isEnabled });
}

export async function toggleJoinRequest(chat: PeerReference, isEnabled: boolean) {
  return flip(Api.channels.ToggleJoinRequest, { chat, isEnabled });
}

export async function toggleParticipantsHidden(change: Switch) {
  return flip(Api.channels.ToggleParticipantsHidden, change);
}

export async function setViewForumAsMessages(change: Switch) {
  return flip(Api.channels.ToggleViewForumAsMessages, change);
}

/** Throws the server's errors: groups can't be changed often, and the page tells the user how long to wait. */
export async function toggleForum(change: Switch) {
  return flip(Api.channels.ToggleForum, change, { shouldThrow: true });
}

/** Turns the protection of a chat's messages on or off. Protected messages can't be forwarded or saved. */
export async function toggleIsProtected({ chat, isProtected }: { chat: PeerReference; isProtected: boolean }) {
  const peer = toInputPeer(chat);
  // This request names the chat by `peer` instead of `channel`, so it can't go through `flip`.
  return invokeRequest(new Api.messages.ToggleNoForwards({ peer, enabled: isProtected }), { shouldReturnTrue: true });
}

export async function togglePeerTranslations({ chat, isEnabled }: Switch) {
  const peer = toInputPeer(chat);
  // The protocol stores the opposite of the page's flag: `isEnabled: true` is sent as `disabled:
  // false`.
  return invokeRequest(new Api.messages.TogglePeerTranslations({ peer, disabled: !isEnabled }));
}

export async function setChatEnabledReactions({
  chat,
  enabledReactions,
}: {
  chat: PeerReference;
  enabledReactions?: AppChatReactions;
}) {
  return invokeRequest(
    new Api.messages.SetChatAvailableReactions({
      peer: toInputPeer(chat),
      availableReactions: toProtocolChatReactions(enabledReactions),
    }),
    { shouldReturnTrue: true },
  );
}

function toProtocolChatReactions(reactions: AppChatReactions | undefined): Api.TypeChatReactions {
  // No setting at all means that no reactions are allowed, not that the setting stays as it is.
  if (!reactions) return new Api.ChatReactionsNone();
  return reactions.type === 'all'
    ? new Api.ChatReactionsAll({ allowCustom: reactions.areCustomAllowed })
    : new Api.ChatReactionsSome({ reactions: reactions.allowed.map(toProtocolReaction) });
}

/** Links a group for comments to a channel. Without a group, the channel's posts can't be commented on any more. */
export async function setDiscussionGroup({ channel, chat }: { channel: PeerReference; chat?: PeerReference }) {
  // The group is sent in either case: removing the link takes an explicit `InputChannelEmpty`, not
  // a missing field.
  return invokeRequest(
    new Api.channels.SetDiscussionGroup({
      broadcast: toInputChannel(channel),
      group: chat ? toInputChannel(chat) : new Api.InputChannelEmpty(),
    }),
    { shouldReturnTrue: true },
  );
}
