import { BROWSER_IS_SAFARI, PLATFORM_IS_IOS } from '../../framework';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import { type CallSound, playCallSound, unlockCallSounds } from '../../lib/calls/sounds';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /**
     * Minimizes the window of a call to a bar, or restores it. With `force`, true means the bar and false the window.
     */
    toggleGroupCallPanel: { force?: boolean; tabId?: number } | undefined;
    playGroupCallSound: { sound: CallSound };
  }
}

addActionHandler('toggleGroupCallPanel', (global, _actions, payload = {}) => {
  const { force, tabId } = payload;
  const field = global.phoneCall ? 'isPhoneCallMinimized' : 'isCallPanelVisible';
  const isBar = 'force' in payload ? force : !selectTabRecord(global, tabId)?.[field];
  return writeTabState(global, { [field]: isBar }, tabId);
});

addActionHandler('playGroupCallSound', (_global, _actions, { sound }) => playCallSound(sound));

if (BROWSER_IS_SAFARI || PLATFORM_IS_IOS) document.addEventListener('click', unlockCallSounds, { once: true });
