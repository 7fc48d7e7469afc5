/*
 * Loads the figures of the message or story that a tab shows, then its public forwards page by
 * page. The load actions store the charts together with the counts known from the message or
 * story, and then start the action for the forwards, which extends that record and does nothing
 * without it. Messages and stories share the helpers at the end. After a request, the tab's state
 * is checked again, because another post may be open by then.
 */
import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { addChats, addUsers, updateMessageStatistics, updateStoryStatistics } from '../../global/reducers';
import {
  selectChat,
  selectChatFullInfo,
  selectChatMessage,
  selectIsChatOpen,
  selectPeerStory,
  selectTabRecord,
} from '../../global/selectors';
import type { GlobalState, PostStatisticsState } from '../../global/types';
import { indexByKey } from '../../shared/collections';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppChat, AppPublicForward, AppUser } from '../../shared/types';

type MessagePlace = { chatId: string; messageId: number; tabId?: number };
type StoryPlace = { chatId: string; storyId: number; tabId?: number };
/**
 * The two are told apart by the key `messageId`, so the place of a story must not have it, not
 * even as undefined.
 */
type Place = MessagePlace | StoryPlace;
type Request = { chat: AppChat; dcId?: number };
type ForwardsPage = {
  forwards: AppPublicForward[];
  users: AppUser[];
  chats: AppChat[];
  count: number;
  nextOffset?: string;
};

/** The statistics of a single post or story. The list of public forwards loads page by page. */
declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    loadMessageStatistics: MessagePlace;
    loadMessagePublicForwards: MessagePlace;
    loadStoryStatistics: StoryPlace;
    loadStoryPublicForwards: StoryPlace;
  }
}

addActionHandler('loadMessageStatistics', async (global, actions, place) => {
  const { chatId, messageId } = place;
  const request = toRequest(global, chatId);
  if (!request) return;

  const graphs = await callApi('fetchMessageStatistics', { ...request, messageId });
  if (!selectIsShown(getGlobal(), place)) return;

  const { viewsCount, forwardsCount, reactions } = selectChatMessage(getGlobal(), chatId, messageId) ?? {};
  // Counts of 3 and 5 give 8. Without reactions the sum stays undefined, not 0.
  const reactionsCount = reactions?.results.reduce((sum, { count }) => sum + count, 0);
  // If the request failed, `graphs` spreads to nothing and the counts are stored alone.
  // `publicForwards` isn't set yet, which makes the next action start with the first page.
  setGlobal(updatePost(getGlobal(), place, { ...graphs, viewsCount, forwardsCount, reactionsCount }));
  actions.loadMessagePublicForwards(place);
});

addActionHandler('loadStoryStatistics', async (global, actions, place) => {
  const { chatId, storyId } = place;
  const request = toRequest(global, chatId);
  if (!request) return;

  const graphs = await callApi('fetchStoryStatistics', { ...request, storyId });
  if (!selectIsShown(getGlobal(), place)) return;

  const story = selectPeerStory(getGlobal(), chatId, storyId);
  // A story that isn't stored, or has no content or views, gets 0 for all three counts.
  const { viewsCount = 0, forwardsCount = 0, reactionsCount = 0 } = (story?.content && story.views) || {};
  setGlobal(updatePost(getGlobal(), place, { ...graphs, viewsCount, forwardsCount, reactionsCount }));
  actions.loadStoryPublicForwards(place);
});

addActionHandler('loadMessagePublicForwards', (global, _actions, place) =>
  loadForwards(global, place, async (request, offset) => {
    const page = await callApi('fetchMessagePublicForwards', { ...request, messageId: place.messageId, offset });
    if (!page) return undefined;
    // A page may start with the last post of the previous one.
    const last = selectPost(getGlobal(), place)?.publicForwardsData?.at(-1);
    // Compared by value, because each answer brings new objects. With 1 and 2 stored, a page of 2
    // and 3 is cut to 3.
    const isRepeated = last && valuesDeepEqual(last, page.forwards[0]);
    return isRepeated ? { ...page, forwards: page.forwards.slice(1) } : page;
  }),
);

addActionHandler('loadStoryPublicForwards', (global, _actions, place) =>
  loadForwards(global, place, async (request, offset) => {
    const page = await callApi('fetchStoryPublicForwards', { ...request, storyId: place.storyId, offset });
    // In the answer `publicForwards` is the list, while in the stored record it is the number of
    // forwards.
    return page && { ...page, forwards: page.publicForwards };
  }),
);

/**
 * `before` is the base of the new record and also the proof that nothing has replaced it during
 * the request.
 */
async function loadForwards(
  global: GlobalState,
  place: Place,
  fetchPage: (request: Request, offset?: string) => Promise<ForwardsPage | undefined>,
) {
  const request = toRequest(global, place.chatId);
  const before = selectPost(global, place);
  // A stored number, even 0, means that a page was handled. Before that, a missing `nextOffset`
  // doesn't mean the end.
  const areAllLoaded = before?.publicForwards !== undefined && !before.nextOffset;
  if (!request || !before || areAllLoaded) return;

  const page = await fetchPage(request, before.nextOffset);
  const newGlobal = getGlobal();
  // Another post may be open by now, or the same page may have loaded twice.
  if (selectPost(newGlobal, place) !== before) return;
  // The loaded pages stay, and the next one can be requested again.
  if (!page && before.publicForwards !== undefined) return;

  // Without a page, this is reached only for the first one. The record then gets 0 forwards and an
  // empty list, which counts as fully loaded.
  const { forwards = [], count, nextOffset, users = [], chats = [] } = page ?? {};
  const withPeers = addChats(addUsers(newGlobal, indexByKey(users, 'id')), indexByKey(chats, 'id'));
  const publicForwardsData = [...(before.publicForwardsData ?? []), ...forwards];
  const publicForwards = count || forwards.length;
  setGlobal(updatePost(withPeers, place, { ...before, publicForwards, publicForwardsData, nextOffset }));
}

function toRequest(global: GlobalState, chatId: string): Request | undefined {
  const chat = selectChat(global, chatId);
  const fullInfo = selectChatFullInfo(global, chatId);
  // Undefined unless both the chat and its full info are stored, so callers stop before sending
  // anything.
  return chat && fullInfo && { chat, dcId: fullInfo.statisticsDcId };
}

/** Returns false if the user has opened another post before the answer arrived. */
function selectIsShown(global: GlobalState, place: Place) {
  const { currentMessageId, currentStoryId } = selectTabRecord(global, place.tabId)?.statistics ?? {};
  // The ids compared below don't include the chat, so a post with the same number in another chat
  // would pass without this check.
  if (!selectIsChatOpen(global, place.chatId, place.tabId)) return false;
  return 'messageId' in place ? place.messageId === currentMessageId : place.storyId === currentStoryId;
}

/**
 * `loadForwards` compares the result by identity, so this has to return the stored object and not
 * a copy.
 */
function selectPost(global: GlobalState, place: Place) {
  const { currentMessage, currentStory } = selectTabRecord(global, place.tabId)?.statistics ?? {};
  return 'messageId' in place ? currentMessage : currentStory;
}

function updatePost(global: GlobalState, place: Place, statistics: PostStatisticsState) {
  const update = 'messageId' in place ? updateMessageStatistics : updateStoryStatistics;
  return update(global, statistics, place.tabId);
}
