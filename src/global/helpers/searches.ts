import type { SearchResults } from '../types';

/** Whether there is nothing more to ask the server for. */
export function isSearchComplete({ foundIds, totalCount }: SearchResults<unknown> = {}) {
  return Boolean(foundIds && totalCount !== undefined && foundIds.length >= totalCount);
}
