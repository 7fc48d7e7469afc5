import { addGlobalListener, getGlobal, setGlobal } from '../../global';
import { removePeerStory } from '../../global/reducers';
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
  for (const [peerId, { byId }] of Object.entries(global.stories.byPeerId)) {
    for (const story of Object.values(byId)) {
      if (isOver(story, now)) global = removePeerStory(global, peerId, story.id);
    }
  }
  setGlobal(global);
}

function isOver(story: AppStory, now: number) {
  if (story.isDeleted || story.expireDate > now) return false;
  return !story.content || !(story.isPinned || story.isPublic === false);
}
