/*
 * Keeps which bots the user trusts and which devices their pages may use. `askForTrust` stores a
 * request in the tab along with the action that had to stop. Confirming repeats that action and
 * adds the bot to the trusted ones, while cancelling just removes the request.
 */
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { runActionCall } from '../../global/actionCalls';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { PageDevice, TabState } from '../../global/types';
import { dedupe } from '../../shared/collections';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Continues the action for which the user had to confirm their trust in the bot. */
    markBotTrusted: { botId: string; isWriteAllowed?: boolean; tabId?: number };
    cancelBotTrustRequest: { tabId?: number } | undefined;
    /** Allows or forbids the bot's pages to use this device. */
    togglePageDevice: { botId: string; device: PageDevice };
  }
}

export function askForTrust(botTrustRequest: NonNullable<TabState['botTrustRequest']>, tabId?: number) {
  setGlobal(writeTabState(getGlobal(), { botTrustRequest }, tabId));
}

addActionHandler('markBotTrusted', (global, actions, { botId, isWriteAllowed, tabId }) => {
  const onConfirm = selectTabRecord(global, tabId)?.botTrustRequest?.onConfirm;
  if (onConfirm) {
    const { action, payload } = onConfirm;
    // Repeats the action with the payload it was stopped with, so a page still opens for its
    // original chat if the user has moved on. The answer about writing is added.
    runActionCall(actions, { action, payload: { ...(payload as object), isWriteAllowed } });
  }
  const trustedBotIds = dedupe([...global.trustedBotIds, botId]);
  return writeTabState({ ...global, trustedBotIds }, { botTrustRequest: undefined }, tabId);
});

addActionHandler('cancelBotTrustRequest', (global, _actions, payload) =>
  writeTabState(global, { botTrustRequest: undefined }, payload?.tabId),
);

addActionHandler('togglePageDevice', (global, _actions, { botId, device }) => {
  const { [botId]: devices = [], ...others } = global.pageDevicesByBotId;
  const rest = devices.filter((other) => other !== device);
  // An unchanged length means that the device wasn't in the list, so it is added. With [a, b],
  // toggling a gives [b], and toggling c gives [a, b, c].
  const newDevices = rest.length === devices.length ? [...devices, device] : rest;
  return { ...global, pageDevicesByBotId: { ...others, [botId]: newDevices } };
});
