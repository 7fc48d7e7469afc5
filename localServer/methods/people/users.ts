/*
 * Answers requests about other people: profiles, contacts, blocking, search and frequent chats.
 * Handlers turn the input into a user or peer, read or edit the caller's account, mark it through
 * accounts.changed after an edit, and answer with views made for the caller, since names, pictures
 * and privacy depend on who is looking. The exported functions at the end carry news the other
 * way, from a user's changed record to the people that user has dialogs with; acquaintances
 * decides who those are.
 */
import { Api } from '../../schema';
import { photoView, statusView, usernameViews, userView, withPeers } from '../../views/peerViews';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import { isAllowed } from '../../world/privacy';
import type { News } from '../../world/sequence';
import type { PeerKey, UserRow } from '../../world/types';
import type { World } from '../../world/world';
import { commonGroups } from '../chats/members';
import { badRequest } from '../failure';
import { peerOf, userOf } from '../inputs';
import type { Call, On } from '../registry';

/**
 * Stands in when the request gives no limit or 0.
 */
const TOP_PEERS_LIMIT = 30;

/** Other people: their records, the address book, search and blocking. */
export function addUserMethods(on: On): void {
  on(Api.users.GetUsers, ({ id }, call) => id.map((input) => userView(call.world, call.userId, userOf(call, input))));

  on(Api.users.GetFullUser, ({ id }, call) => {
    const { world, userId } = call;
    const user = userOf(call, id);
    const fullUser = fullUserView(call, user);
    return new Api.users.UserFull({ fullUser, ...withPeers(world, userId, [], [userKey(user.id)]) });
  });

  on(Api.contacts.GetContacts, (_request, call) => {
    const { world, userId } = call;
    // A contact whose user record cannot be found is left out instead of failing the list.
    const users = [...world.account(userId).contacts.keys()].flatMap((id) => world.user(id) ?? []);
    return new Api.contacts.Contacts({ users: users.map((user) => userView(world, userId, user)) });
  });

  on(Api.contacts.ImportContacts, ({ contacts }, call) => {
    const { world, userId } = call;
    // Numbers that belong to nobody are skipped, so the result may be shorter than the request;
    // clientId lets the caller match the entries up.
    const imported = contacts.flatMap(({ clientId, phone, firstName, lastName }) => {
      const user = world.findByPhone(phone);
      if (!user) return [];
      world.account(userId).contacts.set(user.id, { firstName, lastName });
      return new Api.ImportedContact({ userId: user.id, clientId });
    });
    world.accounts.changed(userId);
    return new Api.contacts.ImportedContacts({ imported, users: withPeers(world, userId, imported).users });
  });

  on(Api.contacts.AddContact, ({ id, firstName, lastName }, call) => {
    const { world, news, userId } = call;
    const user = userOf(call, id);
    if (!firstName.trim()) throw badRequest('CONTACT_NAME_EMPTY');
    const known = world.account(userId).contacts.get(user.id);
    // Spreading the known entry first keeps what else it holds, such as a personal photo, while
    // the names are replaced. For a new contact there is nothing to spread.
    world.account(userId).contacts.set(user.id, { ...known, firstName, lastName });
    world.accounts.changed(userId);
    // Empty settings take the bar for strangers down, in line with what peerSettings answers once
    // the user is a contact.
    news.tell(
      userId,
      new Api.UpdatePeerSettings({ peer: toPeer(userKey(user.id)), settings: new Api.PeerSettings() }),
      new Api.UpdateUser({ userId: user.id }),
    );
    return news.answer(userId);
  });

  on(Api.contacts.DeleteContacts, ({ id }, call) => {
    const { world, news, userId } = call;
    for (const input of id) {
      const user = userOf(call, input);
      world.account(userId).contacts.delete(user.id);
      news.tell(userId, new Api.UpdateUser({ userId: user.id }));
    }
    world.accounts.changed(userId);
    return news.answer(userId);
  });

  on(Api.contacts.EditCloseFriends, ({ id }, call) => {
    // The list replaces the former one as a whole, so anybody not named in it is no longer a close
    // friend.
    call.world.account(call.userId).closeFriends = new Set(id);
    call.world.accounts.changed(call.userId);
    return true;
  });

  on(Api.contacts.Block, ({ id, myStoriesFrom }, call) =>
    setBlocked(call, peerOf(call, id), Boolean(myStoriesFrom), true),
  );
  on(Api.contacts.Unblock, ({ id, myStoriesFrom }, call) =>
    setBlocked(call, peerOf(call, id), Boolean(myStoriesFrom), false),
  );

  on(Api.contacts.GetBlocked, ({ myStoriesFrom, offset, limit }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    // Spreading the map gives pairs of peer and blocking date, in the order they were first added.
    const rows = [...(myStoriesFrom ? account.blockedFromStories : account.blocked)];
    const blocked = rows
      .slice(offset, offset + limit)
      .map(([peer, date]) => new Api.PeerBlocked({ peerId: toPeer(peer), date }));
    const contents = { blocked, ...withPeers(world, userId, blocked) };
    // The plain form says that the list is complete. With 3 blocked peers a limit of 10 gives
    // Blocked, while a limit of 2 gives BlockedSlice with a count of 3.
    if (blocked.length === rows.length) return new Api.contacts.Blocked(contents);
    return new Api.contacts.BlockedSlice({ count: rows.length, ...contents });
  });

  on(Api.contacts.Search, ({ q, limit }, call) => {
    const { world, userId } = call;
    const query = q.replace(/^@/, '').toLowerCase();
    // Known means having a dialog with the caller or being a contact; this splits the findings
    // into own results and those from elsewhere.
    const known = new Set<PeerKey>(world.dialogsOf(userId).map(({ peer }) => peer));
    for (const id of world.account(userId).contacts.keys()) known.add(userKey(id));
    const own: PeerKey[] = [];
    const others: PeerKey[] = [];
    for (const { key, name, usernames } of searchable(call)) {
      // The query may start any word or the name as a whole. The second test is needed for queries
      // with a space: "ann le" starts "Ann Lee" but neither of its words.
      const isNamed =
        name
          .toLowerCase()
          .split(/\s+/)
          .some((word) => word.startsWith(query)) || name.toLowerCase().startsWith(query);
      const isPublic = usernames.some((username) => username.name.toLowerCase().startsWith(query));
      // Among known peers a match on name or username is enough. Others need a matching username
      // or, if just the name matches, at least one username, so a stranger without any stays out
      // of the results. The limit applies to each of the two lists separately.
      if (known.has(key) && (isNamed || isPublic)) own.push(key);
      else if (isPublic || (isNamed && usernames.length)) others.push(key);
    }
    const myResults = own.slice(0, limit).map(toPeer);
    const results = others.slice(0, limit).map(toPeer);
    return new Api.contacts.Found({ myResults, results, ...withPeers(world, userId, [myResults, results]) });
  });

  on(Api.contacts.ResolveUsername, ({ username }, call) => {
    const key = call.world.findByUsername(username);
    if (!key) throw badRequest('USERNAME_NOT_OCCUPIED');
    return new Api.contacts.ResolvedPeer({ peer: toPeer(key), ...withPeers(call.world, call.userId, [], [key]) });
  });

  on(Api.contacts.ResolvePhone, ({ phone }, call) => {
    const user = call.world.findByPhone(phone);
    // An unknown number and one whose owner does not allow being found by it give the same error,
    // so the caller cannot tell them apart.
    if (!user || !isAllowed(call.world, user.id, 'AddedByPhone', call.userId)) throw badRequest('PHONE_NOT_OCCUPIED');
    const key = userKey(user.id);
    return new Api.contacts.ResolvedPeer({ peer: toPeer(key), ...withPeers(call.world, call.userId, [], [key]) });
  });

  on(Api.contacts.GetTopPeers, ({ botsInline, offset, limit }, call) => {
    const { world, userId } = call;
    // Ranks private chats by the number of messages in the caller's history, leaving out groups
    // and the chat with oneself. Both sides of the bot comparison are made boolean because either
    // may be undefined, which would not equal false. Sorting comes before slicing, so pages follow
    // the ranking.
    const wanted = world
      .dialogsOf(userId)
      .filter(({ peer }) => isUser(peer) && peer !== userKey(userId))
      .filter(({ peer }) => Boolean(world.user(idOf(peer))?.isBot) === Boolean(botsInline))
      .map(({ peer }) => ({ peer, count: world.histories.idsOf(userKey(userId), peer).length }))
      .sort((a, b) => b.count - a.count)
      .slice(offset, offset + (limit || TOP_PEERS_LIMIT));
    const peers = wanted.map(({ peer, count }) => new Api.TopPeer({ peer: toPeer(peer), rating: count }));
    const categories = [new Api.TopPeerCategoryPeers({ peers })];
    return new Api.contacts.TopPeers({ categories, ...withPeers(world, userId, categories) });
  });

  on(Api.messages.GetPeerSettings, ({ peer: input }, call) => {
    const peer = peerOf(call, input);
    return new Api.messages.PeerSettings({
      settings: peerSettings(call, peer),
      ...withPeers(call.world, call.userId, [], [peer]),
    });
  });

  on(Api.messages.HidePeerSettingsBar, ({ peer: input }, call) => {
    // From then on peerSettings answers with empty settings for this peer, even while the user is
    // still a stranger.
    call.world.account(call.userId).hiddenSettingsBars.add(peerOf(call, input));
    call.world.accounts.changed(call.userId);
    return true;
  });

  on(Api.messages.TogglePeerTranslations, ({ peer: input, disabled }, call) => {
    // Holds the peers with translations turned off; a peer that is absent has them on.
    const { untranslated } = call.world.account(call.userId);
    const peer = peerOf(call, input);
    if (disabled) untranslated.add(peer);
    else untranslated.delete(peer);
    call.world.accounts.changed(call.userId);
    return true;
  });

  // Nobody reads complaints here, but they are heard.
  on(Api.messages.ReportSpam, () => true);
  on(Api.messages.Report, () => true);
  on(Api.account.ReportPeer, () => true);
  on(Api.account.ReportProfilePhoto, () => true);
}

function fullUserView(call: Call, user: UserRow): Api.UserFull {
  const { world, userId } = call;
  const account = world.account(userId);
  const key = userKey(user.id);
  const contact = account.contacts.get(user.id);
  // Of the pinned messages in this chat, the last one in the order of idsOf is reported, or
  // undefined if there is none.
  const pinned = world.histories
    .idsOf(userKey(userId), key)
    .filter((id) => world.messageAt(userKey(userId), id)?.isPinned)
    .at(-1);
  // Privacy is asked from the side of the viewed user, with the caller as the one looking. A
  // refused about text gives false and an unset one may be empty; the trailing || turns both into
  // undefined. The personal photo comes from the caller's own contact entry, so it is not bound to
  // the user's privacy.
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
    pinnedMsgId: pinned,
    commonChatsCount: commonGroups(call, user.id).length,
    premiumGifts: user.isBot
      ? undefined
      : [
          new Api.PremiumGiftOption({
            months: 12,
            currency: 'USD',
            amount: 2999n,
            botUrl: 'https://vx.example/premiumbot',
          }),
        ],
  });
}

/** A user whom others hear of learns that the own record changed, and so do they. */
export function userChanged({ world, news }: Pick<Call, 'world' | 'news'>, user: UserRow): void {
  world.users.changed(user.id);
  const { id: userId, firstName, lastName, usernames } = user;
  // Takes names from the row at this moment, so callers have to finish their edits first. The
  // fallback turns missing username views into an empty list.
  const update = new Api.UpdateUserName({ userId, firstName, lastName, usernames: usernameViews(usernames) ?? [] });
  news.tellAll(acquaintances(world, userId), update);
}

export function statusChanged(world: World, news: News, user: UserRow): void {
  for (const readerId of acquaintances(world, user.id)) {
    // The set from acquaintances includes the user, who needs no news of the own status. The rest
    // get separate updates, because statusView depends on the reader.
    if (readerId === user.id) continue;
    news.tell(readerId, new Api.UpdateUserStatus({ userId: user.id, status: statusView(world, readerId, user) }));
  }
}

/**
 * Starts with the user, then adds the other side of each private dialog in that user's own list.
 * Sharing a group is not enough to be told of changes.
 */
export function acquaintances(world: World, userId: bigint): Set<bigint> {
  const found = new Set([userId]);
  for (const { peer } of world.dialogsOf(userId)) if (isUser(peer)) found.add(idOf(peer));
  return found;
}

/** Strangers come with a bar that offers to add or block them. */
function peerSettings({ world, userId }: Call, peer: PeerKey): Api.PeerSettings {
  const account = world.account(userId);
  // Groups, the caller and contacts count as known and get no bar. Bots, support accounts and
  // peers whose bar was hidden are exempt on the next lines.
  const isKnown = !isUser(peer) || peer === userKey(userId) || account.contacts.has(idOf(peer));
  const user = isUser(peer) ? world.user(idOf(peer)) : undefined;
  if (isKnown || user?.isBot || user?.isSupport || account.hiddenSettingsBars.has(peer)) return new Api.PeerSettings();
  return new Api.PeerSettings({ addContact: true, blockContact: true, reportSpam: true });
}

/**
 * Two independent lists share this code. Blocking a peer again renews the date. The update reports
 * both flags as read from the lists, so it has to be built after the change; blocking from stories
 * alone sends blocked as it was.
 */
function setBlocked(call: Call, peer: PeerKey, isForStories: boolean, isBlocked: boolean): true {
  const { world, news, userId } = call;
  const account = world.account(userId);
  const list = isForStories ? account.blockedFromStories : account.blocked;
  if (isBlocked) list.set(peer, world.now());
  else list.delete(peer);
  world.accounts.changed(userId);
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

function* searchable({ world, userId }: Call) {
  for (const { id, firstName, lastName, usernames } of world.users.values()) {
    // A contact is searched under the name the caller saved, which takes the place of the user's
    // own name.
    const contact = world.account(userId).contacts.get(id);
    const name = contact ? `${contact.firstName} ${contact.lastName}` : `${firstName} ${lastName}`;
    yield { key: userKey(id), name, usernames };
  }
  for (const { key, title, usernames, members } of world.groups.values()) {
    // Groups turn up for their members; for anyone else they need a username.
    if (members.has(userId) || usernames.length) yield { key, name: title, usernames };
  }
}
