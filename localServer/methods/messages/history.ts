/*
 * Answers requests for pages of messages, single messages by id, and the state of a discussion
 * thread. Handlers find the box and the ids that matter, and answerPage cuts the requested page
 * out of them; lookups by id go through contentsAt instead. Ids have meaning only within a box, so
 * box and ids must travel together.
 */
import { Api } from '../../schema';
import { unreadMentions, unreadReactions } from '../../views/dialogViews';
import { messageView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { followLivePlaces } from '../../world/livePlaces';
import { userKey } from '../../world/peers';
import type { PeerKey } from '../../world/types';
import { badRequest } from '../failure';
import { channelOf, messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { answerPage, idsIn, idsOf, thread } from './pages';

/** Pages of chats and threads, and messages with unread mentions or reactions. */
export function addHistoryMethods(on: On): void {
  on(Api.messages.GetHistory, (request, call) => {
    const peer = peerOf(call, request.peer);
    followLivePlaces(call.server, peer);
    return answerPage(call, peer, idsIn(call, peer), request);
  });

  on(Api.messages.GetReplies, (request, call) => {
    const peer = peerOf(call, request.peer);
    // The page is read from the box that thread returns, because its ids belong there and not
    // necessarily to the peer in the request.
    const { box, ids } = thread(call, peer, request.msgId);
    return answerPage(call, box, ids, request);
  });

  on(Api.messages.GetMessages, ({ id }, call) => {
    // This request names no chat, so the ids are looked up in the caller's own box; channel
    // messages have a separate method with the channel's key.
    const box = userKey(call.userId);
    return new Api.messages.Messages(contentsAt(call, box, id));
  });

  on(Api.channels.GetMessages, ({ channel, id }, call) => {
    const { key } = channelOf(call, channel);
    return new Api.messages.ChannelMessages({
      pts: call.world.box(key).pts,
      count: id.length,
      ...contentsAt(call, key, id),
    });
  });

  on(Api.messages.GetDiscussionMessage, ({ peer: input, msgId }, call) => {
    const { world, userId } = call;
    const peer = peerOf(call, input);
    const asked = messageOf(call, peer, msgId);
    // A message with a discussionUid is represented by the message it points to, and that one
    // becomes the root of the answer. If it no longer exists, the request fails.
    const root = asked.discussionUid === undefined ? asked : world.messages.get(asked.discussionUid);
    if (!root) throw badRequest('MSG_ID_INVALID');

    const { box, ids } = thread(call, peer, msgId);
    const rootId = root.ids.get(box)!;
    // Read marks of threads are kept under the root's id in the thread's box. Without a dialog or
    // a mark, 0 makes every id unread. With ids 12, 15 and 18 and a mark of 15, one message is
    // unread.
    const readId = world.dialog(userId, box)?.topicReads.get(rootId) ?? 0;
    const messages = [messageView(world, userId, root)];
    return new Api.messages.DiscussionMessage({
      messages,
      maxId: ids.at(-1),
      readInboxMaxId: readId || undefined,
      unreadCount: ids.filter((id) => id > readId).length,
      ...withPeers(world, userId, messages, [box, peer]),
    });
  });

  on(Api.messages.GetUnreadMentions, (request, call) => {
    const peer = peerOf(call, request.peer);
    return answerPage(call, peer, idsOf(call, peer, unreadMentions(call.world, call.userId, peer)), request);
  });

  on(Api.messages.GetUnreadReactions, (request, call) => {
    const peer = peerOf(call, request.peer);
    return answerPage(call, peer, idsOf(call, peer, unreadReactions(call.world, call.userId, peer)), request);
  });
}

/** Returns the messages in the requested order, with an empty one in place of each deleted message. */
function contentsAt({ world, userId }: Call, box: PeerKey, inputs: Api.TypeInputMessage[]) {
  const messages = inputs.map(({ id }) => {
    // An id that is not in this box is answered with a placeholder, so the result has as many
    // entries as the request and positions match.
    const message = world.messageAt(box, id);
    return message ? messageView(world, userId, message) : new Api.MessageEmpty({ id });
  });
  return { messages, ...withPeers(world, userId, messages) };
}
