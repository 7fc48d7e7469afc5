/*
 * Loads view counts, who has seen a message, and paid media, and adds the user's own views to the
 * counts. Own views are gathered per chat in module variables for a moment and then sent through
 * `loadMessageViews`, with one call for each chat. Answers are merged into the state as it is
 * after the request.
 */
import { callApi } from '../../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../../global';
import {
  addFoundPeers,
  updateChatMessage,
  updateEachChatMessage,
  updateThreadInfoList,
} from '../../../global/reducers';
import { selectChat } from '../../../global/selectors';
import { dropFalsy } from '../../../shared/collections';

declare module '../../../global/actionPayloads' {
  interface ActionPayloads {
    /** Adds the user to the view counts of these messages. */
    scheduleForViewsIncrement: { chatId: string; ids: number[] };
    /** Loads how often the messages were viewed and forwarded, and how many comments they have. */
    loadMessageViews: { chatId: string; ids: number[]; shouldIncrement?: boolean };
    /** Loads which members have seen the message, and when. */
    loadSeenBy: { chatId: string; messageId: number };
    /** Loads paid media that may have been bought since. */
    loadExtendedMedia: { chatId: string; ids: number[] };
  }
}

const VIEWS_INCREMENT_DELAY_MS = 1000;

/**
 * Kept outside the global state, by chat id. The sets drop repeated ids, so a message that is
 * scheduled twice within one batch is counted once.
 */
const pendingViewIncrements = new Map<string, Set<number>>();
let incrementTimer: ReturnType<typeof setTimeout> | undefined;

addActionHandler('scheduleForViewsIncrement', (global, actions, { chatId, ids }) => {
  if (!selectChat(global, chatId)) return;

  pendingViewIncrements.set(chatId, new Set([...(pendingViewIncrements.get(chatId) ?? []), ...ids]));
  // Only the first call of a batch starts the timer, and later ones just add their ids. Calls at 0
  // ms and 900 ms are both sent at about 1000 ms, so constant scrolling can't put the request off.
  incrementTimer ??= setTimeout(() => {
    const increments = Array.from(pendingViewIncrements);
    // The entries are copied before this, because it empties the map. It also clears the timer
    // variable, without which no further batch would start.
    forgetIncrements();
    for (const [pendingChatId, pendingIds] of increments) {
      actions.loadMessageViews({ chatId: pendingChatId, ids: Array.from(pendingIds), shouldIncrement: true });
    }
  }, VIEWS_INCREMENT_DELAY_MS);
});

// Views gathered before a reset are dropped, and the stopped timer can't send them afterwards.
addActionHandler('reset', forgetIncrements);

function forgetIncrements() {
  clearTimeout(incrementTimer);
  incrementTimer = undefined;
  pendingViewIncrements.clear();
}

addActionHandler('loadMessageViews', async (global, _actions, { chatId, ids, shouldIncrement }) => {
  const chat = selectChat(global, chatId);
  const answer = chat && (await callApi('fetchMessageViews', { chat, ids, shouldIncrement }));
  if (!answer) return;

  const { viewsInfo } = answer;
  const counters = new Map(
    viewsInfo.map(({ id, views, forwards }) => [id, { viewsCount: views, forwardsCount: forwards }]),
  );
  const newGlobal = addFoundPeers(getGlobal(), answer);
  // Not each entry has thread info, so the gaps are removed before the list is merged.
  const threadInfos = dropFalsy(viewsInfo.map(({ threadInfo }) => threadInfo));
  setGlobal(updateThreadInfoList(updateEachChatMessage(newGlobal, chatId, counters), threadInfos));
});

addActionHandler('loadSeenBy', async (global, _actions, { chatId, messageId }) => {
  const chat = selectChat(global, chatId);
  const seenByDates = chat && (await callApi('fetchSeenBy', { chat, messageId }));
  if (seenByDates) setGlobal(updateChatMessage(getGlobal(), chatId, messageId, { seenByDates }));
});

addActionHandler('loadExtendedMedia', (global, _actions, { chatId, ids }) => {
  const chat = selectChat(global, chatId);
  if (chat) void callApi('fetchExtendedMedia', { chat, ids });
});
