import { getReactionKey, sortReactions } from '../../../../global/helpers';
import type { AppMessage, AppReaction, AppReactionCount } from '../../../../shared/types';

export type AudienceRow = {
  peerId: string;
  /** In seconds. */
  date: number;
  /** Missing if the person has only read the message. */
  reaction?: AppReaction;
};

type Reactors = AppMessage['reactors'];

/** With fewer people, filters aren't needed. */
const MIN_FILTERED_COUNT = 10;

/**
 * Returns the reactions that the list can be filtered by, in the order in which the list names them. Those that only
 * appear on pages that aren't loaded yet come last.
 */
export function getReactionFilters(results: readonly AppReactionCount[] = [], reactors: Reactors): AppReactionCount[] {
  if (!reactors || reactors.count < MIN_FILTERED_COUNT || results.length < 2) return [];
  return sortReactions(results, dedupeReactions(reactors.reactions.map(({ reaction }) => reaction)));
}

function dedupeReactions(reactions: readonly AppReaction[]) {
  return Array.from(new Map(reactions.map((reaction) => [getReactionKey(reaction), reaction])).values());
}

/**
 * Returns a row for each reaction, followed by the people who have only read the message. Undefined until the first
 * page is loaded.
 */
export function getAudienceRows(reactors: Reactors, seenByDates: AppMessage['seenByDates'], filter?: string) {
  if (!reactors) return undefined;

  const rows = new Map<string, AudienceRow>();
  for (const { peerId, reaction, addedDate } of reactors.reactions) {
    const key = getReactionKey(reaction);
    if (!filter || key === filter) rows.set(`${peerId}-${key}`, { peerId, reaction, date: addedDate });
  }
  if (filter) return rows;

  const reactorIds = new Set(reactors.reactions.map(({ peerId }) => peerId));
  for (const [peerId, date] of Object.entries(seenByDates ?? {})) {
    if (!reactorIds.has(peerId)) rows.set(peerId, { peerId, date });
  }
  return rows;
}
