import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import {
  addFoundPeers,
  addStories,
  endStories,
  replaceStealthMode,
  updatePeerStoriesHidden,
  updatePeersWithStories,
  updateStoryViewer,
} from '../../global/reducers';
import { selectPeer, selectPeerStories, selectTabRecord } from '../../global/selectors';
import type { ChatListType, GlobalState } from '../../global/types';
import { IS_DEBUG } from '../../shared/constants';
import { makeLatestRequests } from '../../shared/requests';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Loads the people whose stories are shown above the chat list. */
    loadAllStories: undefined;
    /** Loads the people whose stories are shown in the archive. */
    loadAllHiddenStories: undefined;
    toggleStoriesHidden: { peerId: string; isHidden: boolean };
    /** Opens or closes the row of people with stories above the chat list, or in the archive. */
    toggleStoryRibbon: { isShown: boolean; isArchived?: boolean; tabId?: number };
  }
}

const MAX_PAGES = 100;

const PAGING = {
  active: { hasNext: 'hasNext', stateHash: 'stateHash' },
  archived: { hasNext: 'hasNextInArchive', stateHash: 'archiveStateHash' },
} as const;

const loads = makeLatestRequests<ChatListType>();

addActionHandler('loadAllStories', () => void loadPeersWithStories('active'));
addActionHandler('loadAllHiddenStories', () => void loadPeersWithStories('archived'));

async function loadPeersWithStories(listType: ChatListType) {
  const isLatest = loads.begin(listType);
  const { hasNext, stateHash } = PAGING[listType];
  const isHidden = listType === 'archived';
  const before = getGlobal();
  const isFromStart = !before.stories[stateHash];

  for (let page = 0; getGlobal().stories[hasNext]; page++) {
    if (page === MAX_PAGES) {
      if (IS_DEBUG)
        console.warn(`actions/${isHidden ? 'loadAllHiddenStories' : 'loadAllStories'}: Infinite loop detected`);
      return;
    }

    const hash = getGlobal().stories[stateHash];
    const answer = await callApi('fetchAllStories', { isFirstRequest: !hash, stateHash: hash, isHidden });
    if (!answer || !isLatest()) return;

    let global = replaceStealthMode(getGlobal(), answer.stealthMode);
    const hasMore = 'peerStories' in answer && Boolean(answer.hasMore);
    if ('peerStories' in answer) {
      global = addFoundPeers(global, answer);
      for (const peerId of Object.keys(answer.peerStories)) {
        global = updatePeerStoriesHidden(global, peerId, isHidden);
      }
      global = updatePeersWithStories(addStories(global, answer.peerStories), answer.peerStories);
    }
    const stories = { ...global.stories, [stateHash]: answer.state, [hasNext]: hasMore };
    setGlobal({ ...global, stories });
  }
  if (isFromStart) setGlobal(dropAbsentPeers(getGlobal(), before, listType));
}

/** People who are missing in all answers have no stories any more, or are in the other list. */
function dropAbsentPeers(global: GlobalState, before: GlobalState, listType: ChatListType): GlobalState {
  let newGlobal = global;
  for (const peerId of before.stories.orderedPeerIds[listType]) {
    const stories = selectPeerStories(global, peerId);
    const isUntouched = stories === selectPeerStories(before, peerId);
    if (stories && isUntouched) newGlobal = endStories(newGlobal, peerId, stories.orderedIds);
  }
  return newGlobal;
}

addActionHandler('toggleStoriesHidden', async (global, _actions, { peerId, isHidden }) => {
  const peer = selectPeer(global, peerId);
  const isDone = peer && (await callApi('toggleStoriesHidden', { peer, isHidden }));
  if (isDone) setGlobal(updatePeerStoriesHidden(getGlobal(), peerId, isHidden));
});

addActionHandler('toggleStoryRibbon', (global, _actions, { isShown, isArchived, tabId }) => {
  const { active, archived } = global.stories.orderedPeerIds;
  const storyViewer = selectTabRecord(global, tabId)?.storyViewer;
  const field = isArchived ? 'isArchivedRibbonShown' : 'isRibbonShown';
  const canShow = (isArchived ? archived : active).length > 0;
  if (!storyViewer || (isShown && !canShow) || Boolean(storyViewer[field]) === isShown) return undefined;
  return updateStoryViewer(global, { [field]: isShown }, tabId);
});
