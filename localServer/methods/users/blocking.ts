/*
 * Keeps two separate lists for each account, one for people who are blocked entirely and one for
 * those who are kept from stories. `Block` and `Unblock` both go through `setBlocked`, which
 * updates a list first and then tells everyone affected. The bar for strangers is hidden per chat
 * in the same account.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, isUser, toPeer } from '../../world/peers';
import { audienceChanged } from '../../world/storyNews';
import type { PeerKey } from '../../world/types';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { sightChanged } from './people';

/** Blocking people, and closing the bar that offers it in chats with strangers. */
export function addBlockingMethods(on: On): void {
  on(Api.contacts.Block, ({ id, myStoriesFrom }, call) =>
    setBlocked(call, peerOf(call, id), Boolean(myStoriesFrom), true),
  );

  on(Api.contacts.Unblock, ({ id, myStoriesFrom }, call) =>
    setBlocked(call, peerOf(call, id), Boolean(myStoriesFrom), false),
  );

  on(Api.contacts.GetBlocked, ({ myStoriesFrom, offset, limit }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    const rows = [...(myStoriesFrom ? account.blockedFromStories : account.blocked)];
    const blocked = rows
      .slice(offset, offset + limit)
      .map(([peer, date]) => new Api.PeerBlocked({ peerId: toPeer(peer), date }));
    const contents = { blocked, ...withPeers(world, userId, blocked) };
    // The plain answer is for a page that holds the whole list. With 3 rows, offset 0 and limit 10
    // give it, while offset 2 gives a slice with a count of 3.
    if (blocked.length === rows.length) return new Api.contacts.Blocked(contents);
    return new Api.contacts.BlockedSlice({ count: rows.length, ...contents });
  });

  on(Api.messages.HidePeerSettingsBar, ({ peer: input }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    // `peerSettings` looks at this set, so the bar stays hidden when the settings are built again.
    world.account(userId).hiddenSettingsBars.add(peer);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdatePeerSettings({ peer: toPeer(peer), settings: new Api.PeerSettings() }));
    return true;
  });
}

function setBlocked(call: Call, peer: PeerKey, isForStories: boolean, isBlocked: boolean): true {
  const { world, news, userId } = call;
  const account = world.account(userId);
  const list = isForStories ? account.blockedFromStories : account.blocked;
  // Blocking someone again renews the date but keeps their place, since a map doesn't move an
  // existing key.
  if (isBlocked) list.set(peer, world.now());
  else list.delete(peer);
  world.accounts.changed(userId);
  audienceChanged(world, news, userId);
  // Done after the list has changed, so that the new status is worked out from it. Blocking for
  // stories alone doesn't affect the status.
  if (!isForStories && isUser(peer)) sightChanged(call, [idOf(peer)]);
  news.tell(
    userId,
    new Api.UpdatePeerBlocked({
      blocked: account.blocked.has(peer),
      blockedMyStoriesFrom: account.blockedFromStories.has(peer),
      peerId: toPeer(peer),
    }),
  );
  return true;
}
