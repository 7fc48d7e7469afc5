/*
 * Ranks the caller's chats with other users by the number of messages in each history and returns
 * them as a single category.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import type { On } from '../registry';

/**
 * Applies when the request gives no limit or 0.
 */
const TOP_PEERS_LIMIT = 30;

/** The people and bots that the user writes to most. */
export function addTopPeerMethods(on: On): void {
  on(Api.contacts.GetTopPeers, ({ botsInline, offset, limit }, call) => {
    const { world, userId } = call;
    const wanted = world
      .dialogsOf(userId)
      .filter(({ peer }) => isUser(peer) && peer !== userKey(userId))
      .filter(({ peer }) => {
        // Inline bots are recognised by their placeholder. A peer without a user row yields an
        // empty object, so it passes as a person and never as an inline bot.
        const { isBot, inlinePlaceholder } = world.user(idOf(peer)) ?? {};
        return botsInline ? inlinePlaceholder : !isBot;
      })
      .map(({ peer }) => ({ peer, count: world.histories.idsOf(userKey(userId), peer).length }))
      .sort((a, b) => b.count - a.count)
      .slice(offset, offset + (limit || TOP_PEERS_LIMIT));
    const peers = wanted.map(({ peer, count }) => new Api.TopPeer({ peer: toPeer(peer), rating: count }));
    const categories = [new Api.TopPeerCategoryPeers({ peers })];
    return new Api.contacts.TopPeers({ categories, ...withPeers(world, userId, categories) });
  });
}
