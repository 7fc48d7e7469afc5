/*
 * Serves stories out of one shared map keyed by peer and story id. Lists are filtered from it on
 * each request, by storiesOf for what is not deleted or by activeStories for what has not expired
 * either, and storyView then shapes a row for one particular viewer. Views and reactions share a
 * map on the story, keyed by viewer, whereas read marks, hidden peers and stealth times sit on the
 * viewer's account. Edits, pinning and deletion go through storyChanged, which tells the owner and
 * those who have the owner as a contact.
 */
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { idOf, toPeer, userKey } from '../../world/peers';
import type { PeerKey, StoryRow } from '../../world/types';
import { badRequest } from '../failure';
import { pageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

const PEERS_A_PAGE = 4;
const STEALTH_SECONDS = 25 * 60;
/**
 * Counted from activation, as the 25 minutes are, so 2 hours and 35 minutes lie between the end of
 * one stealth period and the earliest start of the next.
 */
const STEALTH_PAUSE_SECONDS = 3 * 3600;

/** Pictures and videos that disappear after a day. */
export function addStoryMethods(on: On): void {
  on(Api.stories.GetAllStories, ({ hidden, next, state }, call) => {
    const { world, userId } = call;
    const account = world.account(userId);
    // The set leaves one entry per peer, in the order in which the map first shows a story of
    // theirs. Only contacts and the caller pass, and the hidden flag picks one of two separate
    // lists; leaving it out means the list that is not hidden.
    const peers = [...new Set(activeStories(call).map(({ peer }) => peer))].filter(
      (peer) =>
        (account.contacts.has(idOf(peer)) || idOf(peer) === userId) &&
        account.hiddenStories.has(peer) === Boolean(hidden),
    );
    // The state is simply the number of peers already sent. With 10 peers the pages end at "4",
    // "8" and "10", and hasMore turns false on the third. A request without next starts over.
    const start = next ? Number(state) : 0;
    const page = peers.slice(start, start + PEERS_A_PAGE);
    const peerStories = page.map((peer) => peerStoriesView(call, peer));
    return new Api.stories.AllStories({
      hasMore: start + page.length < peers.length,
      state: String(start + page.length),
      peerStories,
      ...withPeers(world, userId, peerStories),
      stealthMode: stealthView(call),
    });
  });

  on(Api.stories.GetPeerStories, ({ peer: input }, call) => {
    const stories = peerStoriesView(call, peerOf(call, input));
    return new Api.stories.PeerStories({ stories, ...withPeers(call.world, call.userId, stories) });
  });

  on(Api.stories.GetStoriesByID, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    // Unknown ids are dropped, so the answer can be shorter than the request. Deleted rows are
    // still in the map and come back as StoryItemDeleted.
    return answerList(
      call,
      id.flatMap((one) => call.world.stories.get(`${peer}/${one}`) ?? []),
      true,
    );
  });

  on(Api.stories.GetPinnedStories, ({ peer: input, offsetId, limit }, call) => {
    // Built on storiesOf rather than activeStories, so a pinned story stays listed after it
    // expires.
    const pinned = storiesOf(call, peerOf(call, input)).filter((story) => story.isPinned);
    return answerPage(call, pinned, offsetId, limit);
  });

  on(Api.stories.GetStoriesArchive, ({ peer: input, offsetId, limit }, call) =>
    answerPage(call, storiesOf(call, peerOf(call, input)), offsetId, limit),
  );

  on(Api.stories.GetStoryViewsList, ({ peer: input, id, q, justContacts, reactionsFirst, offset, limit }, call) => {
    const { world, userId } = call;
    const { contacts } = world.account(userId);
    // Each row is a pair of viewer id and view. The search looks at the names users gave
    // themselves, not at those saved in the caller's contacts.
    const rows = [...storyOf(call, peerOf(call, input), id).views].filter(([viewerId]) => {
      const user = world.user(viewerId);
      const name = `${user?.firstName} ${user?.lastName}`.toLowerCase();
      return (!justContacts || contacts.has(viewerId)) && (!q || name.includes(q.toLowerCase()));
    });
    // Rows with a reaction count as 1 and move ahead of those with 0. The sort is stable, so
    // within both groups the views stay in the order they were added.
    if (reactionsFirst) rows.sort((a, b) => Number(Boolean(b[1].reaction)) - Number(Boolean(a[1].reaction)));
    const { page, nextOffset } = pageOf(rows, offset, limit);
    const views = page.map(([viewerId, { date, reaction }]) => new Api.StoryView({ userId: viewerId, date, reaction }));
    // Both counts cover the rows left by the filters across all pages, not just the page sent.
    return new Api.stories.StoryViewsList({
      count: rows.length,
      reactionsCount: rows.filter(([, { reaction }]) => reaction).length,
      views,
      ...withPeers(world, userId, views),
      nextOffset,
    });
  });

  on(Api.stories.IncrementStoryViews, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    for (const one of id) noteView(call, storyOf(call, peer, one));
    return true;
  });

  on(Api.stories.ReadStories, ({ peer: input, maxId }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const account = world.account(userId);
    const former = account.readStories.get(peer) ?? 0;
    // Takes ids above the former mark up to and including maxId: from 5 to 8 it finds 6, 7 and 8.
    // The mark never moves back, so a late request with maxId 3 finds nothing and leaves 5 in
    // place. It moves in stealth mode too, although noteView then leaves no trace on the story.
    const read = storiesOf(call, peer).filter(({ id }) => id > former && id <= maxId);
    account.readStories.set(peer, Math.max(former, maxId));
    world.accounts.changed(userId);
    for (const story of read) noteView(call, story);
    news.tell(userId, new Api.UpdateReadStories({ peer: toPeer(peer), maxId }));
    return read.map(({ id }) => id);
  });

  // The row is flagged and kept, because storyChanged needs it to tell readers which id has gone.
  on(Api.stories.DeleteStories, ({ id }, call) => changeOwn(call, id, (story) => ({ ...story, isDeleted: true })));
  on(Api.stories.TogglePinned, ({ id, pinned }, call) =>
    changeOwn(call, id, (story) => ({ ...story, isPinned: pinned })),
  );

  on(Api.stories.GetPeerMaxIDs, ({ id }, call) => {
    const active = activeStories(call);
    return id.map((input) => {
      const peer = peerOf(call, input);
      // The leading 0 is the answer for a peer without active stories; Math.max of nothing would
      // be -Infinity. Answers keep the order of the request, one for each peer asked about.
      return Math.max(0, ...active.filter((story) => story.peer === peer).map((story) => story.id));
    });
  });

  on(Api.stories.ExportStoryLink, ({ peer: input, id }, call) => {
    const user = call.world.user(idOf(peerOf(call, input)));
    // The link is built on a username, so an owner without an active one cannot export it.
    const name = user?.usernames.find(({ isActive }) => isActive)?.name;
    if (!name) throw badRequest('USER_PUBLIC_MISSING');
    return new Api.ExportedStoryLink({ link: `https://vx.example/${name}/s/${id}` });
  });

  on(Api.stories.Report, () => true);

  on(Api.stories.TogglePeerStoriesHidden, ({ peer: input, hidden }, call) => {
    const peer = peerOf(call, input);
    const { hiddenStories } = call.world.account(call.userId);
    if (hidden) hiddenStories.add(peer);
    else hiddenStories.delete(peer);
    call.world.accounts.changed(call.userId);
    return true;
  });

  on(Api.stories.EditStory, ({ id, privacyRules }, call) => {
    const story = storyOf(call, userKey(call.userId), id);
    if (privacyRules) {
      const names = privacyRules.map((rule) => rule.className);
      // The rules shrink to a single one: everyone if that is among them, else contacts, else
      // close friends. Contacts together with everyone therefore ends as everyone. Without any
      // rules in the request the stored privacy stays.
      const isForAll = names.includes('InputPrivacyValueAllowAll');
      const isForContacts = names.includes('InputPrivacyValueAllowContacts');
      const others = isForContacts ? new Api.PrivacyValueAllowContacts() : new Api.PrivacyValueAllowCloseFriends();
      story.privacy = [isForAll ? new Api.PrivacyValueAllowAll() : others];
    }
    storyChanged(call, story);
    return call.news.answer(call.userId);
  });

  on(Api.stories.SendReaction, ({ peer: input, storyId, reaction }, call) => {
    const { world, news, userId } = call;
    const story = storyOf(call, peerOf(call, input), storyId);
    const sent = reaction instanceof Api.ReactionEmpty ? undefined : reaction;
    // An earlier view keeps its date, and reacting without one counts as viewing now. Taking a
    // reaction back clears it but leaves the view.
    story.views.set(userId, { date: story.views.get(userId)?.date ?? world.now(), reaction: sent });
    world.stories.changed(`${story.peer}/${story.id}`);
    news.tell(userId, new Api.UpdateSentStoryReaction({ peer: toPeer(story.peer), storyId, reaction }));
    return news.answer(userId);
  });

  on(Api.stories.ActivateStealthMode, (_request, call) => {
    const { world, news, userId } = call;
    const now = world.now();
    const account = world.account(userId);
    if (!call.user.isPremium) throw badRequest('PREMIUM_ACCOUNT_REQUIRED');
    // An account without a stored cooldown reads as 0 and passes. At time 1000 an activation runs
    // until 2500 and blocks the next until 11800.
    if ((account.stealth.cooldownUntil ?? 0) > now) throw badRequest('STEALTH_MODE_COOLDOWN');
    account.stealth = { activeUntil: now + STEALTH_SECONDS, cooldownUntil: now + STEALTH_PAUSE_SECONDS };
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateStoriesStealthMode({ stealthMode: stealthView(call) }));
    return news.answer(userId);
  });
}

function storiesOf({ world }: Call, peer: PeerKey): StoryRow[] {
  return [...world.stories.values()].filter((story) => story.peer === peer && !story.isDeleted);
}

/**
 * The comparison is strict, so a story whose expiry equals the current time is already out.
 */
function activeStories({ world }: Call): StoryRow[] {
  return [...world.stories.values()].filter((story) => !story.isDeleted && story.expireDate > world.now());
}

/**
 * A deleted story fails just like an unknown one, which keeps the handlers that use this from
 * reacting to or editing it.
 */
function storyOf({ world }: Call, peer: PeerKey, id: number): StoryRow {
  const story = world.stories.get(`${peer}/${id}`);
  if (!story || story.isDeleted) throw badRequest('STORY_ID_INVALID');
  return story;
}

/**
 * Owners do not count as viewers, and a second look must not overwrite the entry, since that would
 * lose the first date and any reaction. During stealth nothing is written at all.
 */
function noteView({ world, userId }: Call, story: StoryRow): void {
  if (story.peer === userKey(userId) || story.views.has(userId)) return;
  if ((world.account(userId).stealth.activeUntil ?? 0) > world.now()) return;
  story.views.set(userId, { date: world.now() });
  world.stories.changed(`${story.peer}/${story.id}`);
}

function storyChanged(call: Call, story: StoryRow): void {
  const { world, news } = call;
  world.stories.changed(`${story.peer}/${story.id}`);
  // Contacts are kept on the side of whoever saved them, so finding those who know the owner means
  // walking through the users. The view is made anew for each reader, because privacy rules, view
  // counts and the sent reaction differ by viewer.
  const readers = [...world.users.values()].filter(({ id }) => world.account(id).contacts.has(idOf(story.peer)));
  for (const id of [idOf(story.peer), ...readers.map((user) => user.id)]) {
    news.tell(id, new Api.UpdateStory({ peer: toPeer(story.peer), story: storyView(id, story, true) }));
  }
}

/**
 * The filter does the work as it goes: it stores and announces each story found and returns the
 * ids that were. Keys are built from the caller's own id, so an id that exists only for another
 * peer is skipped. The change yields a new row, which must be set back into the map.
 */
function changeOwn(call: Call, ids: number[], change: (story: StoryRow) => StoryRow): number[] {
  const own = userKey(call.userId);
  return ids.filter((id) => {
    const story = call.world.stories.get(`${own}/${id}`);
    if (!story) return false;
    storyChanged(call, call.world.stories.set(`${own}/${id}`, change(story)));
    return true;
  });
}

/**
 * Asks for the brief form, so skipped stories come with dates only. The read mark is undefined for
 * a peer never read.
 */
function peerStoriesView(call: Call, peer: PeerKey): Api.PeerStories {
  return new Api.PeerStories({
    peer: toPeer(peer),
    maxReadId: call.world.account(call.userId).readStories.get(peer),
    stories: activeStories(call)
      .filter((story) => story.peer === peer)
      .map((story) => storyView(call.userId, story, false)),
  });
}

function answerPage(call: Call, stories: StoryRow[], offsetId: number, limit: number): Api.stories.Stories {
  // Newest first, going down from the offset: of ids 1 to 5 with limit 2, offset 0 gives 5 and 4,
  // and offset 4 gives 3 and 2. The filter makes a copy, so sorting leaves the given array alone.
  const page = stories.filter(({ id }) => !offsetId || id < offsetId).sort((a, b) => b.id - a.id);
  return answerList(call, page.slice(0, limit), true);
}

function answerList(call: Call, rows: StoryRow[], isFull: boolean): Api.stories.Stories {
  // The items built here do not say whose they are, hence the owners are passed to withPeers
  // separately.
  const stories = rows.map((story) => storyView(call.userId, story, isFull));
  return new Api.stories.Stories({
    count: stories.length,
    stories,
    ...withPeers(
      call.world,
      call.userId,
      stories,
      rows.map(({ peer }) => peer),
    ),
  });
}

/** Some stories travel in outline first; whoever opens one asks for it by id. */
function storyView(viewerId: bigint, story: StoryRow, isFull: boolean): Api.TypeStoryItem {
  const { id, date, expireDate, privacy, views } = story;
  // Must come before the other forms, or an update about a deletion would carry the full story.
  if (story.isDeleted) return new Api.StoryItemDeleted({ id });
  if (story.isSkipped && !isFull) return new Api.StoryItemSkipped({ id, date, expireDate });
  // Decides what the viewer may learn: the owner gets the privacy rules and view counts, others
  // get undefined there. The flags for everyone, contacts and close friends come from the first
  // rule alone.
  const isOwn = story.peer === userKey(viewerId);
  const [rule] = privacy;
  const reactions = [...views.values()].filter(({ reaction }) => reaction);
  return new Api.StoryItem({
    pinned: story.isPinned,
    public: rule instanceof Api.PrivacyValueAllowAll,
    closeFriends: rule instanceof Api.PrivacyValueAllowCloseFriends,
    contacts: rule instanceof Api.PrivacyValueAllowContacts,
    out: isOwn,
    id,
    date,
    fwdFrom: story.forward,
    expireDate,
    caption: story.caption,
    media: story.media,
    mediaAreas: story.areas,
    privacy: isOwn ? privacy : undefined,
    views: isOwn
      ? new Api.StoryViews({
          viewsCount: views.size,
          reactionsCount: reactions.length || undefined,
          recentViewers: views.size ? [...views.keys()].slice(0, 3) : undefined,
        })
      : undefined,
    sentReaction: views.get(viewerId)?.reaction,
  });
}

function stealthView({ world, userId }: Call): Api.StoriesStealthMode {
  const { activeUntil, cooldownUntil } = world.account(userId).stealth;
  return new Api.StoriesStealthMode({ activeUntilDate: activeUntil, cooldownUntilDate: cooldownUntil });
}
