/*
 * Copies the viewer state of one tab with the changes applied, and returns the global state as it
 * is if there is no viewer to change.
 */
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { StoryViewerState } from '../../global/types/tabState/stories';

export function updateStoryViewer(global: GlobalState, changes: Partial<StoryViewerState>, tabId?: number) {
  const viewer = selectTabRecord(global, tabId)?.storyViewer;
  return viewer ? writeTabState(global, { storyViewer: { ...viewer, ...changes } }, tabId) : global;
}
