/*
 * Records what the caller does with stories: viewing, reading up to an id, reacting, hiding a peer
 * and turning on stealth mode. Views live on the story row, in a map from user id to date and
 * reaction, while read marks, hidden peers and stealth times live on the caller's account.
 * Handlers change this state first, then report it as changed and tell the caller's clients. Plain
 * views go through noteView, which decides whether one is recorded.
 */
import { Api } from '../../schema';
import { storyView } from '../../views/storyViews';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import { currentStories } from '../../world/stories';
import type { StoryRow } from '../../world/types';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import type { Call, On } from '../registry';
import { stealthView, storyOf } from './lists';

const STEALTH_PAST_SECONDS = 5 * 60;
const STEALTH_SECONDS = 25 * 60;
/**
 * The pause counts from activation, not from the end of stealth mode. Turned on at second 10000,
 * the mode lasts until 11500 and can be turned on again at 20800.
 */
const STEALTH_PAUSE_SECONDS = 3 * 3600;

/** Watching stories of others, and reacting to them. */
export function addStoryViewingMethods(on: On): void {
  on(Api.stories.IncrementStoryViews, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    // Each id must be a story that the caller may watch. The first that is not ends the request
    // with an error.
    for (const one of id) noteView(call, storyOf(call, peer, one));
    return true;
  });

  on(Api.stories.ReadStories, ({ peer: input, maxId }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const account = world.account(userId);
    // The former mark has to be read before it is overwritten, as it decides which stories are
    // newly read. With a mark of 5, a maxId of 8 returns the current stories 6 to 8.
    const former = account.readStories.get(peer) ?? 0;
    const read = currentStories(world, userId, peer).filter(({ id }) => id > former && id <= maxId);
    // The mark never goes back: a late request with maxId 3 after 8 returns no ids and leaves 8 in
    // place.
    account.readStories.set(peer, Math.max(former, maxId));
    world.accounts.changed(userId);
    for (const story of read) noteView(call, story);
    news.tell(userId, new Api.UpdateReadStories({ peer: toPeer(peer), maxId }));
    return read.map(({ id }) => id);
  });

  on(Api.stories.ExportStoryLink, ({ peer: input, id }, call) => {
    const peer = peerOf(call, input);
    const { usernames } = call.world.group(peer) ?? call.world.user(idOf(peer))!;
    // A link needs a public name, so a peer without an active username is refused. With several,
    // the first active one is used.
    const name = usernames.find(({ isActive }) => isActive)?.name;
    if (!name) throw badRequest('USER_PUBLIC_MISSING');
    return new Api.ExportedStoryLink({ link: `https://vx.example/${name}/s/${id}` });
  });

  on(Api.stories.Report, () => true);

  on(Api.stories.TogglePeerStoriesHidden, ({ peer: input, hidden }, call) => {
    const { world, news, userId } = call;
    const peer = peerOf(call, input);
    const { hiddenStories } = world.account(userId);
    if (hidden) hiddenStories.add(peer);
    else hiddenStories.delete(peer);
    world.accounts.changed(userId);
    const id = idOf(peer);
    // The update names just the peer and not the new hidden state. Its kind depends on whether the
    // peer is a user.
    news.tell(userId, isUser(peer) ? new Api.UpdateUser({ userId: id }) : new Api.UpdateChannel({ channelId: id }));
    return true;
  });

  on(Api.stories.SendReaction, ({ peer: input, storyId, reaction }, call) => {
    const { world, news, userId } = call;
    const story = storyOf(call, peerOf(call, input), storyId);
    // An empty reaction takes back the former one, but the view itself stays.
    const sent = reaction instanceof Api.ReactionEmpty ? undefined : reaction;
    // The date of the first view is kept, so reacting later does not move the viewer in a list
    // sorted by date. The entry is written directly and not through noteView, so a reaction is
    // recorded even in stealth mode.
    story.views.set(userId, { date: story.views.get(userId)?.date ?? world.now(), reaction: sent });
    world.stories.changed(`${story.peer}/${story.id}`);
    news.tell(userId, new Api.UpdateSentStoryReaction({ peer: toPeer(story.peer), storyId, reaction }));
    // Stories of a group or channel have no single author to tell.
    if (isUser(story.peer)) tellAuthor(call, story);
    return news.answer(userId);
  });

  on(Api.stories.ActivateStealthMode, ({ past }, call) => {
    const { world, news, userId } = call;
    const now = world.now();
    const account = world.account(userId);
    if (!call.user.isPremium) throw badRequest('PREMIUM_ACCOUNT_REQUIRED');
    // Both checks come before the first change, so a refused request leaves views and times alone.
    // An account that never used stealth mode has no pause and counts as 0.
    if ((account.stealth.cooldownUntil ?? 0) > now) throw badRequest('STEALTH_MODE_COOLDOWN');
    if (past) forgetRecentViews(call);
    account.stealth = { activeUntil: now + STEALTH_SECONDS, cooldownUntil: now + STEALTH_PAUSE_SECONDS };
    world.accounts.changed(userId);
    // This must follow the assignment to the account, because stealthView reads the times from
    // there.
    news.tell(userId, new Api.UpdateStoriesStealthMode({ stealthMode: stealthView(call) }));
    return news.answer(userId);
  });
}

/**
 * The story is rendered for the author and not for the caller, since a view depends on who looks
 * at it.
 */
function tellAuthor({ world, news }: Call, story: StoryRow): void {
  const authorId = idOf(story.peer);
  news.tell(
    authorId,
    new Api.UpdateStory({ peer: toPeer(story.peer), story: storyView(world, authorId, story, true) }),
  );
}

/** Stealth mode also hides the views of the last minutes before it was turned on. */
function forgetRecentViews({ world, userId }: Call): void {
  for (const story of world.stories.values()) {
    const view = story.views.get(userId);
    // Views older than five minutes stay. At second 10000, one from 9700 is removed and one from
    // 9699 is kept. Removing an entry also removes the reaction stored in it.
    if (!view || view.date < world.now() - STEALTH_PAST_SECONDS) continue;
    story.views.delete(userId);
    world.stories.changed(`${story.peer}/${story.id}`);
  }
}

function noteView({ world, userId }: Call, story: StoryRow): void {
  // Authors do not count as viewers of their own stories. An existing entry is left alone, as a
  // new one would reset its date and lose its reaction.
  if (story.peer === userKey(userId) || story.views.has(userId)) return;
  // While stealth mode is active nothing is stored, and the view is not made up for later. The
  // read mark set by ReadStories still moves.
  if ((world.account(userId).stealth.activeUntil ?? 0) > world.now()) return;
  story.views.set(userId, { date: world.now() });
  world.stories.changed(`${story.peer}/${story.id}`);
}
