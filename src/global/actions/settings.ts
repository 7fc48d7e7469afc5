/*
 * Hands changed options to the settings reducer and loads the country list, which stays as it was
 * if no answer comes.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '..';
import { replaceSettings } from '../reducers';
import type { UserSettings } from '../types';

export interface SettingsActions {
  setSettingOption: Partial<UserSettings>;
  /** By default with names in the language of the page. */
  loadCountryList: { langCode?: string };
}

addActionHandler('setSettingOption', (global, _actions, options) => replaceSettings(global, options));

// Without a `langCode`, the language in the settings is used.
addActionHandler('loadCountryList', async (global, _actions, { langCode = global.settings.byKey.language }) => {
  const countryList = await callApi('fetchCountryList', { langCode });
  // Spread over the current state, so changes made during the request are kept.
  if (countryList) setGlobal({ ...getGlobal(), countryList });
});
