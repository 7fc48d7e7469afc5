/*
 * Lets those who may edit a peer's stories change them and see who has watched them. Each handler
 * first goes through ownPeerOf, which fails for peers that the caller does not manage. The viewer
 * list merges views, forwards and reposts into one shape, Viewing, so that filtering, sorting and
 * paging treat them alike. Changes are written to the story row and then announced through
 * storyChanged.
 */
import { Api } from '../../schema';
import { messageView } from '../../views/messageViews';
import { withPeers } from '../../views/peerViews';
import { storyView } from '../../views/storyViews';
import { idOf, isUser, toPeer, userKey } from '../../world/peers';
import { reachOf } from '../../world/reach';
import { storyChanged } from '../../world/storyNews';
import type { PeerKey, StoryRow } from '../../world/types';
import { pageOf } from '../inputs';
import type { Call, On } from '../registry';
import { storedRule } from '../settings/privacy';
import { ownPeerOf, storyOf } from './lists';

const VIEWERS_A_PAGE = 10;

/** Somebody who has seen the story, or who has forwarded or reposted it. */
type Viewing = { peer: PeerKey; date: number; hasReacted: boolean; view: Api.TypeStoryView };

/** Managing one's own stories, and the lists of people who have seen them. */
export function addOwnStoryMethods(on: On): void {
  on(Api.stories.GetStoryViewsList, ({ peer: input, id, q, justContacts, reactionsFirst, offset, limit }, call) => {
    const { world, userId } = call;
    const { contacts } = world.account(userId);
    const story = storyOf(call, ownPeerOf(call, input), id);
    // With reactionsFirst, a viewer who reacted comes before one who did not, even if the latter
    // is newer. A difference of 0, or the flag being off, falls through to the date, newest first.
    const rows = viewingsOf(call, story)
      .filter(({ peer }) => !justContacts || contacts.has(idOf(peer)))
      .filter(({ peer }) => !q || nameOf(call, peer).toLowerCase().includes(q.toLowerCase()))
      .sort((a, b) => (reactionsFirst && Number(b.hasReacted) - Number(a.hasReacted)) || b.date - a.date);
    // The client may ask for fewer than ten rows but not more. The counts below use the filtered
    // rows before paging, so they stay the same from page to page.
    const { page, nextOffset } = pageOf(rows, offset, Math.min(limit, VIEWERS_A_PAGE));
    const views = page.map(({ view }) => view);
    return new Api.stories.StoryViewsList({
      count: rows.length,
      reactionsCount: rows.filter(({ hasReacted }) => hasReacted).length,
      views,
      ...withPeers(world, userId, views),
      nextOffset,
    });
  });

  on(Api.stories.DeleteStories, ({ peer, id }, call) =>
    changeOwn(call, peer, id, (story) => {
      // The row is kept and marked, and storiesOf and storyOf then treat it as absent.
      story.isDeleted = true;
    }),
  );

  on(Api.stories.TogglePinned, ({ peer, id, pinned }, call) =>
    changeOwn(call, peer, id, (story) => {
      story.isPinned = pinned;
    }),
  );

  on(Api.stories.EditStory, ({ peer, id, privacyRules }, call) => {
    const story = storyOf(call, ownPeerOf(call, peer), id);
    // Without privacyRules the stored privacy stays. An empty list is still a value and replaces
    // it with no rules.
    if (privacyRules) story.privacy = privacyRules.map((rule) => storedRule(call, rule));
    storyChanged(call.world, call.news, story);
    return call.news.answer(call.userId);
  });
}

/**
 * Gathers everyone who has dealt with the story. Reactions exist just on plain views, so forwards
 * and reposts count as not reacted. The result is unsorted, and the caller puts it in order.
 */
function viewingsOf({ world, userId }: Call, story: StoryRow): Viewing[] {
  const { blocked, blockedFromStories } = world.account(userId);
  // The marks come from the caller's own account, not from that of the story's peer, so two admins
  // of one channel can see different ones.
  const marksOf = (peer: PeerKey) => ({
    blocked: blocked.has(peer),
    blockedMyStoriesFrom: blockedFromStories.has(peer),
  });
  const { forwards, reposts } = reachOf(world, story);
  return [
    ...[...story.views].map(([viewerId, { date, reaction }]) => {
      const peer = userKey(viewerId);
      const view = new Api.StoryView({ ...marksOf(peer), userId: viewerId, date, reaction });
      return { peer, date, hasReacted: Boolean(reaction), view };
    }),
    ...forwards.map((message) => {
      const view = new Api.StoryViewPublicForward({
        ...marksOf(message.from),
        message: messageView(world, userId, message),
      });
      // The row stands for the chat that received the message, so a search matches that chat's
      // name, while the marks above concern the sender.
      return { peer: message.to, date: message.date, hasReacted: false, view };
    }),
    ...reposts.map((repost) => {
      const { peer, date } = repost;
      const shown = storyView(world, userId, repost, true);
      const view = new Api.StoryViewPublicRepost({ ...marksOf(peer), peerId: toPeer(peer), story: shown });
      return { peer, date, hasReacted: false, view };
    }),
  ];
}

/**
 * Gives the text that the viewer search looks through: first and last name for a user, the title
 * for a group, and an empty string for an unknown peer, which no search text matches.
 */
function nameOf({ world }: Call, peer: PeerKey): string {
  const user = isUser(peer) ? world.user(idOf(peer)) : undefined;
  return user ? `${user.firstName} ${user.lastName}` : (world.group(peer)?.title ?? '');
}

/**
 * Checks the right to edit once, before touching a story, so a refused request changes nothing.
 * Ids without a stored story are skipped, and the returned ids are those that were changed, in the
 * order of the request.
 */
function changeOwn(call: Call, input: Api.TypeInputPeer, ids: number[], change: (story: StoryRow) => void): number[] {
  const peer = ownPeerOf(call, input);
  // The filter callback does the work as well as the selection: it applies the change, announces
  // it and keeps the id.
  return ids.filter((id) => {
    const story = call.world.stories.get(`${peer}/${id}`);
    if (!story) return false;
    change(story);
    storyChanged(call.world, call.news, story);
    return true;
  });
}
