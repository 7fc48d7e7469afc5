/*
 * Requests confetti by writing the time and an optional area to the tab's state. It draws nothing
 * itself.
 */
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectIsPageTransitionEnabled } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** The confetti covers the whole window, unless an area in px is given. */
    requestConfetti: { top?: number; left?: number; width?: number; height?: number; tabId?: number } | undefined;
  }
}

addActionHandler('requestConfetti', (global, _actions, payload) => {
  // Without page transitions, the request is dropped and not kept for later.
  if (!selectIsPageTransitionEnabled(global)) return undefined;
  const { tabId, ...area } = payload ?? {};
  // Replaces the previous request completely, so an earlier area doesn't carry over.
  return writeTabState(global, { confetti: { lastConfettiTime: Date.now(), ...area } }, tabId);
});
