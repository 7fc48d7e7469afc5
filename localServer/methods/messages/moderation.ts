/*
 * Registers four deletion requests and the routine that carries them out. Each handler finds the
 * messages in the right box, checks rights where they matter, and gives `deleteCopies` a callback
 * naming the boxes each message must leave. That routine removes the copies, gathers their ids by
 * box and sends one sequenced update per box. Handlers that answer with `pts` read it after this,
 * so that it describes the box once the deletion is done.
 */
import { Api } from '../../schema';
import { hasAdminRight } from '../../views/rights';
import { idOf, isChannel, isUser, userKey } from '../../world/peers';
import type { BoxKey, MessageRow, PeerKey } from '../../world/types';
import { tellUnpinned } from '../chats/list';
import { forbidden } from '../failure';
import { channelOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

/** Long histories are deleted in several steps: clients repeat the request until nothing is left. */
const DELETED_AT_ONCE = 100;

/** Deleting messages, one by one or with their whole chat. */
export function addMessageDeletionMethods(on: On): void {
  on(Api.messages.DeleteMessages, ({ id, revoke }, call) => {
    const { world, userId } = call;
    const box = userKey(userId);
    const messages = world.messagesAt(box, id);
    const removed = deleteCopies(call, messages, (message) => {
      // With `revoke`, either side of a private chat may delete for both, whoever wrote the
      // message. Elsewhere the caller must be its sender or an admin with the right to delete.
      // Otherwise only the caller's own copy goes.
      const isForAll = revoke && (isUser(message.to) || message.senderId === userId || isGroupAdmin(call, message.to));
      return isForAll ? [...message.ids.keys()] : [box];
    });
    return new Api.messages.AffectedMessages({ pts: world.box(box).pts, ptsCount: removed });
  });

  on(Api.channels.DeleteMessages, ({ channel, id }, call) => {
    const { world, userId } = call;
    const group = channelOf(call, channel);
    const messages = world.messagesAt(group.key, id);
    const mayDeleteAll = hasAdminRight(group, userId, 'deleteMessages');
    // One message by somebody else refuses the whole request, and this happens before anything is
    // removed.
    if (!mayDeleteAll && messages.some(({ senderId }) => senderId !== userId))
      throw forbidden('MESSAGE_DELETE_FORBIDDEN');
    const ptsCount = deleteCopies(call, messages, () => [group.key]);
    return new Api.messages.AffectedMessages({ pts: world.box(group.key).pts, ptsCount });
  });

  on(Api.messages.DeleteHistory, ({ peer: input, revoke }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const box = userKey(userId);
    const ids = world.histories.idsOf(box, peer);
    // Ids run from oldest to newest, so of 250 messages the oldest 100 go first.
    const messages = world.messagesAt(box, ids.slice(0, DELETED_AT_ONCE));
    const ptsCount = deleteCopies(call, messages, (message) =>
      revoke && isUser(peer) ? [...message.ids.keys()] : [box],
    );
    // While `ids` has entries the dialog stays open, and their number goes back as `offset`, which
    // makes the client ask again.
    if (!ids.length) {
      tellUnpinned(call, world.openDialog(userId, peer));
      world.closeDialog(userId, peer);
    }
    return new Api.messages.AffectedHistory({ pts: world.box(box).pts, ptsCount, offset: ids.length });
  });

  on(Api.channels.DeleteHistory, ({ channel }, call) => {
    const group = channelOf(call, channel);
    if (!hasAdminRight(group, call.userId, 'deleteMessages')) throw forbidden('CHAT_ADMIN_REQUIRED');
    // The channel's key is both box and peer here, because its members share one copy of each
    // message.
    const messages = call.world.messagesAt(group.key, call.world.histories.idsOf(group.key, group.key));
    deleteCopies(call, messages, () => [group.key]);
    return call.news.answer(call.userId);
  });
}

/**
 * Deletes messages from the given boxes and tells the owners. Returns how many were deleted from the caller's own box.
 */
export function deleteCopies(
  { world, news, userId }: Pick<Call, 'world' | 'news' | 'userId'>,
  messages: MessageRow[],
  boxesOf: (message: MessageRow) => BoxKey[],
): number {
  const idsByBox = new Map<BoxKey, number[]>();
  for (const message of messages) {
    for (const box of boxesOf(message)) {
      const id = message.ids.get(box);
      // A message without a copy in this box is skipped, so it adds neither to the update nor to
      // the count.
      if (id === undefined) continue;
      idsByBox.set(box, [...(idsByBox.get(box) ?? []), id]);
      world.removeCopy(message, box);
    }
  }
  for (const [box, ids] of idsByBox) {
    const ptsCount = ids.length;
    news.sequenced(box, ptsCount, (pts) =>
      isChannel(box)
        ? new Api.UpdateDeleteChannelMessages({ channelId: idOf(box), messages: ids, pts, ptsCount })
        : new Api.UpdateDeleteMessages({ messages: ids, pts, ptsCount }),
    );
  }
  // Revoking two messages in a private chat may give the caller's box ids 5 and 6 and the
  // partner's 9 and 10. Only the caller's entry counts, so the result is 2, or 0 if nothing was
  // removed there.
  return [...idsByBox].find(([box]) => isChannel(box) || box === userKey(userId))?.[1].length ?? 0;
}

function isGroupAdmin({ world, userId }: Call, peer: PeerKey): boolean {
  const group = world.group(peer);
  return Boolean(group && hasAdminRight(group, userId, 'deleteMessages'));
}
