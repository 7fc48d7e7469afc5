import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { isAdmin } from '../../views/rights';
import { idOf, isChannel, isUser, toPeer, userKey } from '../../world/peers';
import type { PeerKey } from '../../world/types';
import { groupOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

/** In whose name somebody speaks, and who is about to. */
export function addSpeakerMethods(on: On): void {
  on(Api.channels.GetSendAs, ({ peer: input }, call) => {
    const { world, userId } = call;
    const group = groupOf(call, input);
    const own = [...world.groups.values()].filter(
      (one) => one.isBroadcast && one.creatorId === userId && one.usernames.length,
    );
    const keys = [userKey(userId), ...(isAdmin(group, userId) ? [group.key] : []), ...own.map(({ key }) => key)];
    const peers = keys.map((key) => new Api.SendAsPeer({ peer: toPeer(key) }));
    return new Api.channels.SendAsPeers({ peers, ...withPeers(world, userId, peers) });
  });

  on(Api.messages.SaveDefaultSendAs, ({ peer, sendAs }, call) => {
    const dialog = call.world.openDialog(call.userId, peerOf(call, peer));
    dialog.sendAs = peerOf(call, sendAs);
    call.world.dialogChanged(dialog);
    return true;
  });

  on(Api.messages.SetTyping, ({ peer: input, topMsgId, action }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    for (const readerId of world.audience(peer, userId)) {
      if (readerId === userId) continue;
      const fromId = toPeer(userKey(userId));
      if (isUser(peer)) news.tell(readerId, new Api.UpdateUserTyping({ userId, action: renumber(call, peer, action) }));
      else if (!isChannel(peer))
        news.tell(readerId, new Api.UpdateChatUserTyping({ chatId: idOf(peer), fromId, action }));
      else news.tell(readerId, new Api.UpdateChannelUserTyping({ channelId: idOf(peer), topMsgId, fromId, action }));
    }
    return true;
  });
}

/** Each side of a private chat has numbers of its own for the messages. */
function renumber({ world, userId }: Call, partner: PeerKey, action: Api.TypeSendMessageAction) {
  if (!(action instanceof Api.SendMessageEmojiInteraction)) return action;
  const message = world.messageAt(world.boxOf(userId, partner), action.msgId);
  const msgId = message?.ids.get(partner) ?? 0;
  return new Api.SendMessageEmojiInteraction({ emoticon: action.emoticon, msgId, interaction: action.interaction });
}
