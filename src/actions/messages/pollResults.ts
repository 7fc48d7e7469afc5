import { callApi } from '../../app/callApi';
import { getLayoutFlags } from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addFoundPeers, writeTabState } from '../../global/reducers';
import {
  selectCurrentMessageList,
  selectIsCurrentMessageList,
  selectIsRightColumnShown,
  selectTabRecord,
} from '../../global/selectors';
import { dedupe } from '../../shared/collections';
import type { AppChat } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the results of the poll next to the chat. */
    openPollResults: { chatId: string; messageId: number; tabId?: number };
    closePollResults: { tabId?: number } | undefined;
    /** Loads the next people who have voted for the option. */
    loadPollOptionResults: {
      chat: AppChat;
      messageId: number;
      option: string;
      offset?: string;
      limit?: number;
      shouldResetVoters?: boolean;
      tabId?: number;
    };
  }
}

const OPENING_DELAY_MS = 450;

addActionHandler('openPollResults', (global, _actions, { chatId, messageId, tabId }) => {
  const open = () => {
    const current = selectTabRecord(getGlobal(), tabId)?.pollResults;
    if (current?.chatId === chatId && current.messageId === messageId) return;
    setGlobal(writeTabState(getGlobal(), { pollResults: { chatId, messageId, voters: {} } }, tabId));
  };
  if (selectIsRightColumnShown(global, getLayoutFlags().isMobile, tabId)) {
    open();
    return;
  }
  const list = selectCurrentMessageList(global, tabId);
  setTimeout(() => {
    // The user may have opened another chat or topic in the meantime.
    if (list && selectIsCurrentMessageList(getGlobal(), list, tabId)) open();
  }, OPENING_DELAY_MS);
});

addActionHandler('closePollResults', (global, _actions, payload) =>
  writeTabState(global, { pollResults: {} }, payload?.tabId),
);

addActionHandler('loadPollOptionResults', async (_global, _actions, payload) => {
  const { chat, messageId, option, offset, limit, shouldResetVoters, tabId } = payload;
  const answer = await callApi('loadPollOptionResults', { chat, messageId, option, offset, limit });
  const global = answer ? addFoundPeers(getGlobal(), answer) : getGlobal();
  const pollResults = selectTabRecord(global, tabId)?.pollResults;
  // The results may have been closed in the meantime, or those of another poll opened.
  if (pollResults?.messageId !== messageId || pollResults.chatId !== chat.id) {
    setGlobal(global);
    return;
  }

  // Even if the request fails, the list is a new object, so that the component notices the end of the request.
  const knownVoters = (answer && shouldResetVoters ? undefined : pollResults.voters?.[option]) ?? [];
  const newVoters = answer?.votes.map(({ peerId }) => peerId) ?? [];
  const voters = dedupe([...knownVoters, ...newVoters]);
  const nextOffset = (answer ? answer.nextOffset : offset) ?? '';
  setGlobal(
    writeTabState(
      global,
      {
        pollResults: {
          ...pollResults,
          voters: { ...pollResults.voters, [option]: voters },
          offsets: { ...pollResults.offsets, [option]: nextOffset },
        },
      },
      tabId,
    ),
  );
});
