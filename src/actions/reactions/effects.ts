/*
 * Keeps track of which reaction effects are playing in a tab. `activeReactions` maps the id of a
 * container to its list of reactions; starting appends to the list and stopping shortens it. A
 * container without effects has no entry.
 */
import { addActionHandler } from '../../global';
import { isSameReaction } from '../../global/helpers';
import { writeTabState } from '../../global/reducers';
import { omitEntry, patch } from '../../global/reducers/patch';
import { selectPerformanceSetting, selectTabRecord } from '../../global/selectors';
import type { AppReaction } from '../../shared/types';

/** The animation around a reaction that was just chosen. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** `containerId` is the key of the message. */
    startActiveReaction: { containerId: string; reaction: AppReaction; tabId?: number };
    /** Without `reaction`, stops all effects of the container. */
    stopActiveReaction: { containerId: string; reaction?: AppReaction; tabId?: number };
  }
}

addActionHandler('startActiveReaction', (global, _actions, { containerId, reaction, tabId }) => {
  const activeReactions = selectTabRecord(global, tabId)?.activeReactions;
  // If the user has turned these effects off, nothing is recorded. Stopping doesn't ask for the
  // setting, so effects that already play can still end.
  if (!activeReactions || !selectPerformanceSetting(global, 'reactionEffects')) return undefined;

  const current: AppReaction[] = activeReactions[containerId] ?? [];
  // A reaction is listed once per container, so starting it again while it plays changes nothing.
  if (current.some((active) => isSameReaction(active, reaction))) return undefined;
  return writeTabState(
    global,
    { activeReactions: patch(activeReactions, { [containerId]: [...current, reaction] }) },
    tabId,
  );
});

addActionHandler('stopActiveReaction', (global, _actions, { containerId, reaction, tabId }) => {
  const activeReactions = selectTabRecord(global, tabId)?.activeReactions;
  const current = activeReactions?.[containerId] as AppReaction[] | undefined;
  if (!activeReactions || !current) return undefined;

  // With `a` and `b` playing, stopping `a` leaves `[b]`. Stopping `b` then empties the list, and
  // the entry is removed.
  const others = reaction ? current.filter((active) => !isSameReaction(active, reaction)) : [];
  return writeTabState(
    global,
    {
      activeReactions: others.length
        ? patch(activeReactions, { [containerId]: others })
        : omitEntry(activeReactions, containerId),
    },
    tabId,
  );
});
