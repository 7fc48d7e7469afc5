import { callApi } from '../../app/callApi';
import { getLayoutFlags } from '../../framework';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addFoundPeers, writeTabState } from '../../global/reducers';
import { selectCurrentMessageList, selectIsRightColumnShown, selectTabRecord } from '../../global/selectors';
import { dedupe } from '../../shared/collections';
import type { AppChat } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows beside the chat who has voted for what. */
    openPollResults: { chatId: string; messageId: number; tabId?: number };
    closePollResults: { tabId?: number } | undefined;
    /** The next of those who voted for the option. */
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
  const openedChatId = selectCurrentMessageList(global, tabId)?.chatId;
  setTimeout(() => {
    // The user may be in another chat by now.
    if (selectCurrentMessageList(getGlobal(), tabId)?.chatId === openedChatId) open();
  }, OPENING_DELAY_MS);
});

addActionHandler('closePollResults', (global, _actions, payload) =>
  writeTabState(global, { pollResults: {} }, payload?.tabId),
);

addActionHandler('loadPollOptionResults', async (_global, _actions, payload) => {
  const { chat, messageId, option, offset, limit, shouldResetVoters, tabId } = payload;
  const answer = await callApi('loadPollOptionResults', { chat, messageId, option, offset, limit });
  if (!answer) return;

  const global = addFoundPeers(getGlobal(), answer);
  const pollResults = selectTabRecord(global, tabId)?.pollResults;
  // The results of another poll have been opened during the wait.
  if (pollResults?.messageId && (pollResults.messageId !== messageId || pollResults.chatId !== chat.id)) {
    setGlobal(global);
    return;
  }

  const knownVoters = shouldResetVoters ? [] : (pollResults?.voters?.[option] ?? []);
  const voters = dedupe([...knownVoters, ...answer.votes.map(({ peerId }) => peerId)]);
  setGlobal(
    writeTabState(
      global,
      {
        pollResults: {
          ...pollResults,
          voters: { ...pollResults?.voters, [option]: voters },
          offsets: { ...pollResults?.offsets, [option]: answer.nextOffset ?? '' },
        },
      },
      tabId,
    ),
  );
});
