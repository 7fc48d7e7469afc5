/*
 * Builds what one user sees of another and tells others when that changes. `fullUserView` joins
 * the caller's own account, such as contacts and blocks, with what the other user's privacy rules
 * allow. `acquaintances` decides who hears of a change, and `userChanged` uses it for changes to
 * the record itself. `sightChanged` is for changes of visibility, so it gets its readers from the
 * caller. `peerSettings` decides about the bar for strangers.
 */
import { giftNameOf, giftOptions, PREMIUM_BOT } from '../../payments/premium';
import { Api } from '../../schema';
import { isPinnedFor } from '../../views/messageViews';
import { photoView, statusView, usernameViews, userView, withPeers } from '../../views/peerViews';
import { idOf, isUser, userKey } from '../../world/peers';
import { isAllowed } from '../../world/privacy';
import type { GroupRow, PeerKey, UserRow } from '../../world/types';
import type { World } from '../../world/world';
import { listGroups } from '../chats/groupViews';
import { userOf } from '../inputs';
import type { Call, On } from '../registry';

/** Records of other people, and the chats shared with them. */
export function addPeopleMethods(on: On): void {
  on(Api.messages.GetCommonChats, ({ userId, maxId, limit }, call) => {
    const groups = commonGroups(call, userOf(call, userId).id)
      .sort((a, b) => Number(b.id - a.id))
      .filter(({ id }) => !maxId || id < maxId);
    // A limit of 0 becomes undefined, which makes `slice` return all groups instead of none.
    return listGroups(call, groups.slice(0, limit || undefined));
  });

  on(Api.users.GetUsers, ({ id }, call) => id.map((input) => userView(call.world, call.userId, userOf(call, input))));

  on(Api.users.GetFullUser, ({ id }, call) => {
    const { world, userId } = call;
    const user = userOf(call, id);
    const fullUser = fullUserView(call, user);
    return new Api.users.UserFull({ fullUser, ...withPeers(world, userId, [], [userKey(user.id)]) });
  });
}

function commonGroups({ world, userId }: Call, otherId: bigint): GroupRow[] {
  // Without this, asking about oneself would list all of one's own groups.
  if (otherId === userId) return [];
  return [...world.groups.values()].filter(
    ({ members, isBroadcast }) => !isBroadcast && members.has(userId) && members.has(otherId),
  );
}

function fullUserView(call: Call, user: UserRow): Api.UserFull {
  const { world, userId } = call;
  const account = world.account(userId);
  const key = userKey(user.id);
  const contact = account.contacts.get(user.id);
  const box = userKey(userId);
  // The caller's own copies of the chat are searched from the end, so the last pinned one is
  // taken. Its id below comes from the same box.
  const pinned = world.messagesAt(box, world.histories.idsOf(box, key)).findLast((one) => isPinnedFor(userId, one));
  return new Api.UserFull({
    blocked: account.blocked.has(key),
    blockedMyStoriesFrom: account.blockedFromStories.has(key),
    voiceMessagesForbidden: !isAllowed(world, user.id, 'VoiceMessages', userId),
    translationsDisabled: account.untranslated.has(key),
    storiesPinnedAvailable: [...world.stories.values()].some((story) => story.peer === key && story.isPinned),
    id: user.id,
    about: (isAllowed(world, user.id, 'About', userId) && user.about) || undefined,
    settings: peerSettings(call, key),
    personalPhoto: photoView(world, contact?.photoId),
    profilePhoto: isAllowed(world, user.id, 'ProfilePhoto', userId) ? photoView(world, user.photoIds[0]) : undefined,
    fallbackPhoto: photoView(world, user.fallbackPhotoId),
    botInfo: user.botInfo,
    pinnedMsgId: pinned?.ids.get(box),
    commonChatsCount: commonGroups(call, user.id).length,
    premiumGifts: user.isBot
      ? undefined
      : giftOptions().map(
          ({ months, amount }) =>
            new Api.PremiumGiftOption({
              months,
              currency: 'USD',
              amount: BigInt(amount),
              botUrl: `https://vx.example/${PREMIUM_BOT}?start=${giftNameOf(months, user.id)}`,
            }),
        ),
  });
}

/** Tells the user's own devices and everybody who knows the user that their record has changed. */
export function userChanged({ world, news }: Pick<Call, 'world' | 'news'>, user: UserRow): void {
  world.users.changed(user.id);
  const { id: userId, firstName, lastName, usernames } = user;
  const names = new Api.UpdateUserName({ userId, firstName, lastName, usernames: usernameViews(usernames) ?? [] });
  // Lets clients load what no update contains, such as photos and the bio.
  news.tellAll(acquaintances(world, userId), names, new Api.UpdateUser({ userId }));
}

/** People who have a chat with the user, or who have the user among their contacts. */
export function acquaintances(world: World, userId: bigint): Set<bigint> {
  // The user is included from the start, so their other devices are told as well. The set keeps
  // someone who is both a contact and a chat partner from being told twice.
  const found = new Set([userId]);
  for (const account of world.accounts.values()) if (account.contacts.has(userId)) found.add(account.userId);
  // Dialogs with groups are passed over, so sharing a group doesn't make people acquaintances.
  for (const { peer } of world.dialogsOf(userId)) if (isUser(peer)) found.add(idOf(peer));
  return found;
}

/** Sends new records to people who may now see more or less of the user. */
export function sightChanged({ world, news, user }: Call, readerIds: Iterable<bigint>): void {
  for (const readerId of readerIds) {
    if (readerId === user.id) continue;
    // The status is worked out for each reader, because the answer can differ from one to the
    // next.
    const status = statusView(world, readerId, user);
    news.tell(readerId, new Api.UpdateUser({ userId: user.id }), new Api.UpdateUserStatus({ userId: user.id, status }));
  }
}

/** Whether the client shows the bar that offers to add or block a stranger. */
export function peerSettings({ world, userId }: Call, peer: PeerKey): Api.PeerSettings {
  const account = world.account(userId);
  // Groups, the user themselves and contacts count as known.
  const isKnown = !isUser(peer) || peer === userKey(userId) || account.contacts.has(idOf(peer));
  const user = isUser(peer) ? world.user(idOf(peer)) : undefined;
  // Empty settings hide the bar. Bots, support accounts and chats where the user closed it get
  // them too.
  if (isKnown || user?.isBot || user?.isSupport || account.hiddenSettingsBars.has(peer)) return new Api.PeerSettings();
  return new Api.PeerSettings({ addContact: true, blockContact: true, reportSpam: true });
}
