import type { SearchResults } from '../types';

/** Tells whether all results have been loaded. */
export function isSearchComplete({ foundIds, totalCount }: SearchResults<unknown> = {}) {
  return Boolean(foundIds && totalCount !== undefined && foundIds.length >= totalCount);
}
