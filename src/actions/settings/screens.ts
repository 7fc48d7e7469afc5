import { isMobileLayoutNow } from '../../framework';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { SettingsScreens } from '../../shared/enums';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the settings at this screen. Without `screen`, removes the request. */
    requestNextSettingsScreen: { screen?: SettingsScreens; tabId?: number };
  }
}

addActionHandler('requestNextSettingsScreen', (global, actions, { screen, tabId }) => {
  const isCovered = !selectTabRecord(global, tabId)?.isLeftColumnShown;
  if (screen !== undefined && isCovered) {
    // On phones, an open chat covers the settings.
    if (isMobileLayoutNow()) actions.openChat({ id: undefined, shouldReplaceHistory: true, tabId });
    else actions.toggleLeftColumn({ tabId });
  }
  return writeTabState(global, { nextSettingsScreen: screen }, tabId);
});
