/*
 * Sends four kinds of report and tells the user how each one ended. The handlers look up the
 * reported peer in the global state, pass it to the API with the rest of the payload, and hand the
 * pending answer to `thankFor`, which shows a notification in the tab that asked. If the peer
 * isn't in the state, nothing is sent and nothing is shown.
 */
import { callApi } from '../../app/callApi';
import { translate } from '../../app/localization';
import { addActionHandler, getActions } from '../../global';
import { selectChat, selectCurrentChat, selectPeer } from '../../global/selectors';
import type { AppPhoto, AppReportReason } from '../../shared/types';

type Report = { reason: AppReportReason; description: string; tabId?: number };

/** Reports to the moderators of the service. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** The messages belong to the open chat. */
    reportMessages: Report & { messageIds: number[] };
    reportPeer: Report & { chatId: string };
    reportProfilePhoto: Report & { chatId: string; photo: AppPhoto };
    reportStory: Report & { peerId: string; storyId: number };
  }
}

const FAILURE_TEXT = 'An error occurred while submitting your report. Please, try again later.';

// `tabId` is taken out of the payload because only the notification needs it. What remains in
// `report` is sent as it is.
addActionHandler('reportMessages', (global, _actions, { tabId, ...report }) => {
  const peer = selectCurrentChat(global, tabId);
  if (peer) void thankFor(callApi('reportMessages', { peer, ...report }), tabId);
});

addActionHandler('reportPeer', (global, _actions, { chatId, tabId, ...report }) => {
  const peer = selectChat(global, chatId);
  if (peer) void thankFor(callApi('reportPeer', { peer, ...report }), tabId);
});

addActionHandler('reportProfilePhoto', (global, _actions, { chatId, tabId, ...report }) => {
  // The user may only know the person from a group, without a private chat.
  const peer = selectPeer(global, chatId);
  if (peer) void thankFor(callApi('reportProfilePhoto', { peer, ...report }), tabId);
});

addActionHandler('reportStory', (global, _actions, { peerId, tabId, ...report }) => {
  const peer = selectPeer(global, peerId);
  if (peer) void thankFor(callApi('reportStory', { peer, ...report }), tabId);
});

/**
 * An answer of `undefined` counts as a failure, just like `false`.
 */
async function thankFor(report: Promise<boolean | undefined>, tabId?: number) {
  const isDone = await report;
  getActions().showNotification({ message: translate(isDone ? 'ReportPeer.AlertSuccess' : FAILURE_TEXT), tabId });
}
