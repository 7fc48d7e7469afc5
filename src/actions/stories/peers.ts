/*
 * Fills two rows of people with stories, the one above the chat list and the archived one, and
 * moves people between them. Each row has its own paging state in `global.stories`: a hash from
 * which loading continues, and a flag that tells whether more pages follow. A newer load of the
 * same row makes an older one stop without writing. After a complete load from the start, people
 * whose stories were not touched by it are dropped.
 */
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
import { changeAtOnce, takeAnswer } from '../takeAnswer';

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

/**
 * Ends the loading if the answers keep announcing further pages.
 */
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
  // A load that continues from a hash doesn't get the whole list, so nobody may be dropped for
  // being missing in it.
  const isFromStart = !before.stories[stateHash];

  // The flag is read from the state in each round, because the answer below changes it. Once it is
  // false, starting the action again sends nothing.
  for (let page = 0; getGlobal().stories[hasNext]; page++) {
    if (page === MAX_PAGES) {
      if (IS_DEBUG)
        console.warn(`actions/${isHidden ? 'loadAllHiddenStories' : 'loadAllStories'}: Infinite loop detected`);
      // Leaves the function and not just the loop, as an incomplete load must not drop anybody.
      return;
    }

    const hash = getGlobal().stories[stateHash];
    const request = callApi('fetchAllStories', { isFirstRequest: !hash, stateHash: hash, isHidden });
    const answer = await takeAnswer(request, (current, { state, stealthMode, ...page }) => {
      // A newer load may have begun while this request was running, and its paging state must not
      // be overwritten.
      if (!isLatest()) return current;
      let global = replaceStealthMode(current, stealthMode);
      // An answer without `peerStories` brings no people and ends the paging.
      const hasMore = 'peerStories' in page && Boolean(page.hasMore);
      if ('peerStories' in page) {
        global = addFoundPeers(global, page);
        for (const peerId of Object.keys(page.peerStories)) {
          // Each request asks for one row only, so its answer also tells which row these people
          // belong to.
          global = updatePeerStoriesHidden(global, peerId, isHidden);
        }
        global = updatePeersWithStories(addStories(global, page.peerStories), page.peerStories);
      }
      // The hash is stored together with the stories of its page, so it can't get ahead of what
      // has been loaded.
      return { ...global, stories: { ...global.stories, [stateHash]: state, [hasNext]: hasMore } };
    });
    if (!answer || !isLatest()) return;
  }
  if (isFromStart) setGlobal(dropAbsentPeers(getGlobal(), before, listType));
}

/** People who are missing in all answers have no stories any more, or are in the other list. */
function dropAbsentPeers(global: GlobalState, before: GlobalState, listType: ChatListType): GlobalState {
  let newGlobal = global;
  for (const peerId of before.stories.orderedPeerIds[listType]) {
    const stories = selectPeerStories(global, peerId);
    // Compares by reference: a record that was replaced since the load began has newer data and is
    // kept. If 2 and 3 were in the row and the pages bring 4 and 3, only the stories of 2 are
    // ended.
    const isUntouched = stories === selectPeerStories(before, peerId);
    if (stories && isUntouched) newGlobal = endStories(newGlobal, peerId, stories.orderedIds);
  }
  return newGlobal;
}

addActionHandler('toggleStoriesHidden', async (global, _actions, { peerId, isHidden }) => {
  const peer = selectPeer(global, peerId);
  if (!peer) return;
  await changeAtOnce(
    (current) => updatePeerStoriesHidden(current, peerId, isHidden),
    () => callApi('toggleStoriesHidden', { peer, isHidden }),
  );
});

addActionHandler('toggleStoryRibbon', (global, _actions, { isShown, isArchived, tabId }) => {
  const { active, archived } = global.stories.orderedPeerIds;
  const storyViewer = selectTabRecord(global, tabId)?.storyViewer;
  const field = isArchived ? 'isArchivedRibbonShown' : 'isRibbonShown';
  const canShow = (isArchived ? archived : active).length > 0;
  // An empty row can't be opened but can still be closed. `Boolean` makes a flag that was never
  // set count as closed.
  if (!storyViewer || (isShown && !canShow) || Boolean(storyViewer[field]) === isShown) return undefined;
  return updateStoryViewer(global, { [field]: isShown }, tabId);
});
