/*
 * Changes the settings of the interface and switches the debugging tools. The first three actions
 * merge partial changes into the state and leave other values alone. The two debug actions have no
 * payload and read the stored setting, so it has to be set before they are called.
 */
import { toggleWorkerDebugMode } from '../../app/apiConnector';
import { callApi } from '../../app/callApi';
import { startDebugLogCapture, stopDebugLogCapture } from '../../app/errors/debugLog';
import { addActionHandler } from '../../global';
import { patchSettings, replaceSettings, updateThemeSettings } from '../../global/reducers';
import type { PerformanceSettings, ThemeKey, ThemeSettings, UserSettings } from '../../global/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    setSettingOption: Partial<UserSettings>;
    updatePerformanceSettings: Partial<PerformanceSettings>;
    setThemeSettings: { theme: ThemeKey } & Partial<ThemeSettings>;
    /** Applies the stored setting, like `updateShouldDebugExportedSenders`. */
    updateShouldEnableDebugLog: undefined;
    updateShouldDebugExportedSenders: undefined;
  }
}

addActionHandler('setSettingOption', (global, _actions, options) => replaceSettings(global, options));

// The flags are nested one level deeper than other settings, so the former ones are spread first.
// Otherwise, changing one flag would drop the rest.
addActionHandler('updatePerformanceSettings', (global, _actions, flags) =>
  patchSettings(global, { performance: { ...global.settings.performance, ...flags } }),
);

addActionHandler('setThemeSettings', (global, _actions, { theme, ...changes }) =>
  updateThemeSettings(global, theme, changes),
);

addActionHandler('updateShouldEnableDebugLog', (global) => {
  // A setting without a value counts as off.
  const isEnabled = Boolean(global.settings.byKey.shouldCollectDebugLogs);
  // The worker is switched separately from the log capture, so both have to follow the same value.
  toggleWorkerDebugMode(isEnabled);
  if (isEnabled) startDebugLogCapture();
  else stopDebugLogCapture();
});

addActionHandler('updateShouldDebugExportedSenders', (global) => {
  void callApi('setShouldDebugExportedSenders', Boolean(global.settings.byKey.shouldDebugExportedSenders));
});
