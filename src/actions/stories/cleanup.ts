/*
 * Ends stories whose expiry date has passed, at a regular interval, and removes those that no
 * viewer, archive or profile still needs. The changes build up in a local state that is written
 * once at the end.
 */
import { getGlobal, setGlobal } from '../../global';
import { endStories, removePeerStory } from '../../global/reducers';
import { serverNowSeconds } from '../../shared/serverTime';
import { repeatInMasterTab } from '../repeatInMasterTab';

const CLEANUP_INTERVAL_MS = 120_000;

repeatInMasterTab(removeExpiredStories, CLEANUP_INTERVAL_MS);

function removeExpiredStories() {
  const now = serverNowSeconds();
  let global = getGlobal();
  const viewers = Object.values(global.byTabId).map(({ storyViewer }) => storyViewer);
  for (const [peerId, { byId, archiveIds = [] }] of Object.entries(global.stories.byPeerId)) {
    const overStories = Object.values(byId).filter((story) => !story.isDeleted && story.expireDate <= now);
    global = endStories(
      global,
      peerId,
      overStories.map(({ id }) => id),
    );
    for (const story of overStories) {
      // A story that is being watched is not removed.
      const isWatched = viewers.some(({ peerId: id, storyId }) => id === peerId && storyId === story.id);
      // An archived story stays even without content, but a pinned one stays only if its content
      // has loaded.
      const isKept = archiveIds.includes(story.id) || (story.content && story.isPinned);
      // A watched story isn't marked as deleted, so a later pass can find it again.
      if (!isWatched && !isKept) global = removePeerStory(global, peerId, story.id);
    }
  }
  setGlobal(global);
}
