import { callApi } from '../../app/callApi';
import { fetchMedia, getMediaFromMemory } from '../../app/media';
import { runWhenIdle } from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { scheduleActionCall } from '../../global/actionCalls';
import { dropFalsy, splitIntoChunks } from '../../shared/collections';
import { ApiMediaFormat } from '../../shared/constants';
import type { AppAvailableReaction, AppReaction } from '../../shared/types';
import { changeAtOnce } from '../takeAnswer';

/** The lists of reactions that can be chosen. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadAvailableReactions: undefined;
    /** Loads the most popular reactions, which determine the order of all reactions. */
    loadTopReactions: undefined;
    loadRecentReactions: undefined;
    clearRecentReactions: undefined;
    /** Sets the reaction that a double tap sends. */
    setDefaultReaction: { reaction: AppReaction };
  }
}

const RELOAD_DELAY_MS = 3_600_000;
const ANIMATIONS_AT_ONCE = 4;

addActionHandler('loadAvailableReactions', async () => {
  const availableReactions = await callApi('getAvailableReactions');
  if (!availableReactions) return;

  setGlobal({ ...getGlobal(), availableReactions });
  scheduleActionCall({ action: 'loadAvailableReactions' }, RELOAD_DELAY_MS);
  void preloadAnimations(availableReactions);
});

/** Each reaction has four files. They load with a low priority, so that they don't delay the media of the open chat. */
async function preloadAnimations(reactions: AppAvailableReaction[]) {
  const hashes = reactions.flatMap(({ aroundAnimation, centerIcon, appearAnimation, selectAnimation }) =>
    dropFalsy([
      appearAnimation && `sticker${appearAnimation.id}`,
      selectAnimation && `document${selectAnimation.id}`,
      centerIcon && `sticker${centerIcon.id}`,
      aroundAnimation && `sticker${aroundAnimation.id}`,
    ]),
  );
  const missing = hashes.filter((hash) => !getMediaFromMemory(hash));
  for (const chunk of splitIntoChunks(missing, ANIMATIONS_AT_ONCE)) {
    await new Promise<void>((resolve) => runWhenIdle(resolve));
    await Promise.all(chunk.map((hash) => fetchMedia(hash, ApiMediaFormat.BlobUrl)));
  }
}

addActionHandler('loadTopReactions', async () => {
  const answer = await callApi('fetchTopReactions');
  if (answer) setGlobal({ ...getGlobal(), topReactions: answer.reactions });
});

addActionHandler('loadRecentReactions', async () => {
  const answer = await callApi('fetchRecentReactions');
  if (answer) setGlobal({ ...getGlobal(), recentReactions: answer.reactions });
});

addActionHandler('clearRecentReactions', async (_global, actions) => {
  if (!(await callApi('clearRecentReactions'))) return;
  setGlobal({ ...getGlobal(), recentReactions: [] });
  // If the answer is late, the user may have reacted to something since.
  actions.loadRecentReactions();
});

addActionHandler('setDefaultReaction', (_global, actions, { reaction }) => {
  void changeAtOnce(
    (global) => (global.config ? { ...global, config: { ...global.config, defaultReaction: reaction } } : global),
    () => callApi('setDefaultReaction', { reaction }),
    actions.loadConfig,
  );
});
