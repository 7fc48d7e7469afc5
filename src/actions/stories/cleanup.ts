import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { endStories, removePeerStory } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import { serverNowSeconds } from '../../shared/serverTime';

const CLEANUP_INTERVAL_MS = 120_000;

let interval: ReturnType<typeof setInterval> | undefined;

// Only the master tab removes stories that have ended.
addGlobalListener((global) => {
  const isMaster = Boolean(selectTabRecord(global)?.isMasterTab);
  if (isMaster === Boolean(interval)) return;

  clearInterval(interval);
  interval = isMaster ? setInterval(removeExpiredStories, CLEANUP_INTERVAL_MS) : undefined;
});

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
      const isKept = archiveIds.includes(story.id) || (story.content && story.isPinned);
      if (!isWatched && !isKept) global = removePeerStory(global, peerId, story.id);
    }
  }
  setGlobal(global);
}
