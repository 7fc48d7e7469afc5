/*
 * Applies changed settings to the running page. A listener compares each global state with the one
 * before it, kept in `former`, and runs the matching function of the table for a setting whose
 * value differs. Values are compared with `!==`, so a changed object has to be replaced, not
 * mutated, to be noticed.
 */
import { callApi } from '../../app/callApi';
import { setLanguage, setTimeFormat } from '../../app/localization';
import { applyPerformanceSettings } from '../../app/page/performanceClasses';
import { applyMessageTextSize } from '../../app/theme/messageTextSize';
import { applyPeerColors } from '../../app/theme/peerColors';
import { switchTheme } from '../../app/theme/theme';
import { queueMutateTask } from '../../framework';
import { addGlobalListener, getActions } from '../../global';
import { selectIsPageTransitionEnabled } from '../../global/selectors';
import type { GlobalState, UserSettings } from '../../global/types';

type Effects = Partial<Record<keyof UserSettings, (settings: UserSettings, global: GlobalState) => void>>;

/** Settings screens only store the value. These functions apply it, also if it was changed in another tab. */
const EFFECTS: Effects = {
  theme: ({ theme }, global) => switchTheme(theme, document.hasFocus() && selectIsPageTransitionEnabled(global)),
  language: ({ language }) => void setLanguage(language),
  timeFormat: ({ timeFormat }) => setTimeFormat(timeFormat),
  messageTextSize: ({ messageTextSize }) => queueMutateTask(() => applyMessageTextSize(messageTextSize)),
  shouldForceHttpTransport: ({ shouldForceHttpTransport }) =>
    void callApi('setForceHttpTransport', Boolean(shouldForceHttpTransport)),
  shouldAllowHttpTransport({ shouldAllowHttpTransport, shouldForceHttpTransport }) {
    void callApi('setAllowHttpTransport', shouldAllowHttpTransport);
    // Forcing a transport that isn't allowed would be a contradiction, so the other setting is
    // switched off as well.
    if (!shouldAllowHttpTransport && shouldForceHttpTransport) {
      getActions().setSettingOption({ shouldForceHttpTransport: false });
    }
  },
  shouldDebugExportedSenders: () => getActions().updateShouldDebugExportedSenders(),
  shouldCollectDebugLogs: () => getActions().updateShouldEnableDebugLog(),
};

let former: GlobalState | undefined;

addGlobalListener((global) => {
  const [previous, { peerColors, settings }] = [former, global];
  // Stored before the effects run. If one of them changes the state, the next comparison starts
  // from this state and doesn't repeat the same effects.
  former = global;
  // The first state has nothing to be compared with, so it only becomes the base for the next one.
  if (!previous) return;

  if (peerColors && peerColors !== previous.peerColors) applyPeerColors(peerColors.general);
  if (settings === previous.settings) return;

  if (settings.performance !== previous.settings.performance) {
    queueMutateTask(() => applyPerformanceSettings(settings.performance));
  }
  // Effects run in the order of the table.
  for (const name of Object.keys(EFFECTS) as (keyof UserSettings)[]) {
    if (settings.byKey[name] !== previous.settings.byKey[name]) EFFECTS[name]!(settings.byKey, global);
  }
});
