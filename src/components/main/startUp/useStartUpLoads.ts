import { prepareForOffline } from '../../../app/page/offlineFiles';
import { runWhenIdle, useDeferredEffect, useDelayedCall, useRepeatingTimer } from '../../../framework';
import { getActions, getGlobal } from '../../../global';

type LoadConditions = {
  isMasterTab: boolean;
  isConnected: boolean;
  isSynced: boolean;
  /** Whether the chat with service notifications is loaded. */
  isServiceChatReady: boolean;
  language: string;
  wasTimeFormatSetManually: boolean;
};

const VERSION_CHECK_INTERVAL_MS = 300_000;
/** After this time, the page has loaded its first content. */
const OFFLINE_PREPARATION_DELAY_MS = 5000;

/** Loads the data of the account, which no single screen needs. The master tab does this for all tabs. */
export function useStartUpLoads({
  isMasterTab,
  isConnected,
  isSynced,
  isServiceChatReady,
  language,
  wasTimeFormatSetManually,
}: LoadConditions) {
  useDeferredEffect(() => {
    if (!isMasterTab || !isSynced) return;

    const actions = getActions();
    actions.updateIsOnline();
    actions.loadConfig();
    actions.loadAppConfig();
    actions.loadPeerColors();
    actions.initMain();
    actions.loadNotificationSettings();
    actions.loadNotificationExceptions();
    actions.loadContactList();
    actions.checkAppVersion();
    actions.loadAuthorizations();
  }, [isMasterTab, isSynced]);

  // The names of these bots depend on the language.
  useDeferredEffect(() => {
    if (isMasterTab && isSynced) getActions().loadAttachBots();
  }, [isMasterTab, isSynced, language]);

  useDeferredEffect(() => {
    if (isMasterTab && isSynced && isServiceChatReady) getActions().checkVersionNotification();
  }, [isMasterTab, isSynced, isServiceChatReady]);

  useDelayedCall(
    () => runWhenIdle(prepareForOffline),
    isConnected && isSynced ? OFFLINE_PREPARATION_DELAY_MS : undefined,
  );

  useDeferredEffect(() => {
    if (isMasterTab) getActions().loadCountryList({ langCode: language });
  }, [isMasterTab, language]);

  useDeferredEffect(() => {
    if (!isMasterTab) return;
    const ids = Object.keys(getGlobal().customEmojis.byId);
    if (ids.length) getActions().loadCustomEmojis({ ids, ignoreCache: true });
  }, [isMasterTab]);

  useDeferredEffect(() => {
    if (!wasTimeFormatSetManually) getActions().ensureTimeFormat();
  }, [wasTimeFormatSetManually]);

  useRepeatingTimer(() => getActions().checkAppVersion(), isMasterTab ? VERSION_CHECK_INTERVAL_MS : undefined, true);
}
