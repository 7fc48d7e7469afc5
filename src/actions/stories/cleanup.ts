import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { endStories, removePeerStory } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import { serverNowSeconds } from '../../shared/serverTime';
import type { AppStory } from '../../shared/types';

const CLEANUP_INTERVAL_MS = 120_000;

let interval: ReturnType<typeof setInterval> | undefined;

// One tab does it for all.
addGlobalListener((global) => {
  const isMaster = Boolean(selectTabRecord(global)?.isMasterTab);
  if (isMaster === Boolean(interval)) return;

  clearInterval(interval);
  interval = isMaster ? setInterval(removeExpiredStories, CLEANUP_INTERVAL_MS) : undefined;
});

function removeExpiredStories() {
  const now = serverNowSeconds();
  let global = getGlobal();
  for (const [peerId, { byId, archiveIds }] of Object.entries(global.stories.byPeerId)) {
    const overStories = Object.values(byId).filter((story) => !story.isDeleted && story.expireDate <= now);
    global = endStories(
      global,
      peerId,
      overStories.map(({ id }) => id),
    );
    for (const story of overStories) {
      if (!isKept(story, archiveIds)) global = removePeerStory(global, peerId, story.id);
    }
  }
  setGlobal(global);
}

function isKept(story: AppStory, archiveIds: readonly number[] = []) {
  return archiveIds.includes(story.id) || Boolean(story.content && (story.isPinned || story.isPublic === false));
}
