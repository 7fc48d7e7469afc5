import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { isAdmin } from '../../views/rights';
import { idOf, isChannel, isUser, toPeer, userKey } from '../../world/peers';
import type { GroupRow, PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { groupOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

/** Choosing the name in which the user writes, and telling others that somebody is typing. */
export function addSpeakerMethods(on: On): void {
  on(Api.channels.GetSendAs, ({ peer: input }, call) => {
    const peers = speakersIn(call, groupOf(call, input)).map(
      ({ key, premiumRequired }) => new Api.SendAsPeer({ premiumRequired, peer: toPeer(key) }),
    );
    return new Api.channels.SendAsPeers({ peers, ...withPeers(call.world, call.userId, peers) });
  });

  on(Api.messages.SaveDefaultSendAs, ({ peer, sendAs }, call) => {
    const group = groupOf(call, peer);
    const dialog = call.world.openDialog(call.userId, group.key);
    dialog.sendAs = speakerOf(call, group, sendAs);
    call.world.dialogChanged(dialog);
    return true;
  });

  on(Api.messages.SetTyping, ({ peer: input, topMsgId, action }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const group = world.group(peer);
    if (group?.isBroadcast || (group && speakerOf(call, group) !== userKey(userId))) return true;
    for (const readerId of world.audience(peer, userId)) {
      if (readerId === userId || world.account(readerId).blocked.has(userKey(userId))) continue;
      const fromId = toPeer(userKey(userId));
      if (isUser(peer)) news.tell(readerId, new Api.UpdateUserTyping({ userId, action: renumber(call, peer, action) }));
      else if (!isChannel(peer))
        news.tell(readerId, new Api.UpdateChatUserTyping({ chatId: idOf(peer), fromId, action }));
      else news.tell(readerId, new Api.UpdateChannelUserTyping({ channelId: idOf(peer), topMsgId, fromId, action }));
    }
    return true;
  });
}

/**
 * The peers in whose name the user can write: themselves, the group if they are its admin, and their own public
 * channels, which needs premium.
 */
function speakersIn({ world, user }: Call, group: GroupRow): { key: PeerKey; premiumRequired?: boolean }[] {
  const channels = [...world.groups.values()].filter(
    (one) => one.isBroadcast && one.creatorId === user.id && one.usernames.length,
  );
  return [
    { key: userKey(user.id) },
    ...(isAdmin(group, user.id) ? [group] : []),
    ...channels.map(({ key }) => ({ key, premiumRequired: !user.isPremium })),
  ];
}

/** Returns the peer that the request names, or the one that the user chose last. */
export function speakerOf(call: Call, group: GroupRow, input?: Api.TypeInputPeer): PeerKey {
  const wanted = input ? peerOf(call, input) : call.world.dialog(call.userId, group.key)?.sendAs;
  if (speakersIn(call, group).some(({ key, premiumRequired }) => key === wanted && !premiumRequired)) return wanted!;
  if (input) throw badRequest('SEND_AS_PEER_INVALID');
  return userKey(call.userId);
}

/**
 * Both sides of a private chat have different ids for the same message. The action gets the id that its receiver knows.
 */
function renumber({ world, userId }: Call, partner: PeerKey, action: Api.TypeSendMessageAction) {
  if (!(action instanceof Api.SendMessageEmojiInteraction)) return action;
  const message = world.messageAt(world.boxOf(userId, partner), action.msgId);
  const msgId = message?.ids.get(partner) ?? 0;
  return new Api.SendMessageEmojiInteraction({ emoticon: action.emoticon, msgId, interaction: action.interaction });
}
