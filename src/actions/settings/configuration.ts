/*
 * Loads the configurations, countries and languages from the server, and picks the time format by
 * country. Both configurations schedule their own next load after an answer: one by its expiry
 * time, the other after a fixed delay. The results are written to the state as it is after the
 * request, not as it was before.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { scheduleActionCall } from '../../global/actionCalls';
import { replaceSettings } from '../../global/reducers';
import { MAX_INT_32 } from '../../shared/constants';
import { clampValue } from '../../shared/numbers';
import { serverNowSeconds } from '../../shared/serverTime';
import { addUpdateHandler } from '../addUpdateHandler';
import { takeAnswer } from '../takeAnswer';

const TIME_FORMAT_12H_COUNTRIES: ReadonlySet<string> = new Set([
  ...['AU', 'BD', 'CA', 'CO', 'EG', 'HN', 'IE', 'IN', 'JO', 'MX', 'MY', 'NI', 'NZ', 'PH', 'PK', 'SA', 'SV', 'US'],
]);

/** The server's configuration, and settings that depend on the user's country. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadConfig: undefined;
    loadAppConfig: { hash?: number } | undefined;
    /** Without `langCode`, the names are in the language of the page. */
    loadCountryList: { langCode?: string } | undefined;
    loadLanguages: undefined;
    /** Sets the time format that is usual in the user's country. */
    ensureTimeFormat: { tabId?: number } | undefined;
  }
}

/**
 * Both delays are in milliseconds: this one is about 2 hours and 47 minutes, the next one a
 * minute.
 */
const APP_CONFIG_RELOAD_DELAY = 10_000_000;
const MIN_CONFIG_RELOAD_DELAY = 60_000;

addUpdateHandler((_global, actions, update) => {
  if (update['@type'] === 'updateConfig') actions.loadConfig();
  return undefined;
});

addActionHandler('loadConfig', async () => {
  const config = await takeAnswer(callApi('fetchConfig'), (global, answer) => ({ ...global, config: answer }));
  if (!config) return;

  // The expiry is in seconds of server time, so the server's clock is used and not that of the
  // device. A configuration that is valid for another hour gives 3,600,000 ms. One that expired 5
  // seconds ago gives -5000, which the lower limit raises to 60,000, so that it isn't requested in
  // a tight loop.
  const validFor = (config.expiresAt - serverNowSeconds()) * 1000;
  // Timers with a longer delay would run at once.
  scheduleActionCall({ action: 'loadConfig' }, clampValue(validFor, MIN_CONFIG_RELOAD_DELAY, MAX_INT_32));
});

addActionHandler('loadAppConfig', async (_global, _actions, payload) => {
  const appConfig = await callApi('fetchAppConfig', payload?.hash);
  if (!appConfig) return;

  // The next request passes the hash of this answer.
  scheduleActionCall({ action: 'loadAppConfig', payload: { hash: appConfig.hash } }, APP_CONFIG_RELOAD_DELAY);
  setGlobal({ ...getGlobal(), appConfig });
});

addActionHandler('loadCountryList', async (global, _actions, payload) => {
  const langCode = payload?.langCode ?? global.settings.byKey.language;
  const countryList = await callApi('fetchCountryList', { langCode });
  if (countryList) setGlobal({ ...getGlobal(), countryList });
});

addActionHandler('loadLanguages', async () => {
  const languages = await callApi('fetchLanguages');
  if (languages) setGlobal(replaceSettings(getGlobal(), { languages }));
});

addActionHandler('ensureTimeFormat', async ({ authNearestCountry }, actions) => {
  if (authNearestCountry) actions.setSettingOption({ timeFormat: getTimeFormat(authNearestCountry) });
  if (getGlobal().settings.byKey.wasTimeFormatSetManually) return;

  const country = await callApi('fetchNearestCountry');
  // Read again after the request, because the user may have chosen a format while it was running.
  // Their choice must win.
  const { wasTimeFormatSetManually } = getGlobal().settings.byKey;
  if (country && !wasTimeFormatSetManually) actions.setSettingOption({ timeFormat: getTimeFormat(country) });
});

function getTimeFormat(country: string) {
  // The set holds upper-case codes, so `us` has to become `US` to give `12h`. Countries outside
  // the set, such as `DE`, give `24h`.
  return TIME_FORMAT_12H_COUNTRIES.has(country.toUpperCase()) ? '12h' : '24h';
}
