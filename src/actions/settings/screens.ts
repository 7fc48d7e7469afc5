import { isMobileLayoutNow } from '../../framework';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { SettingsScreens } from '../../shared/enums';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the settings at the screen. Without one, the request is taken back. */
    requestNextSettingsScreen: { screen?: SettingsScreens; tabId?: number };
  }
}

addActionHandler('requestNextSettingsScreen', (global, actions, { screen, tabId }) => {
  const isCovered = !selectTabRecord(global, tabId)?.isLeftColumnShown;
  if (screen !== undefined && isCovered) {
    // On phones an open chat takes the whole window.
    if (isMobileLayoutNow()) actions.openChat({ id: undefined, shouldReplaceHistory: true, tabId });
    else actions.toggleLeftColumn({ tabId });
  }
  return writeTabState(global, { nextSettingsScreen: screen }, tabId);
});
