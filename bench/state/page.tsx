/*
 * Times how the cost of work on the global state grows with the number of chats: taking in a
 * message, sorting chats into folders, and saving and restoring the cache. `measure` builds a
 * world and its steps for each count, and `timeInTurns` reduces the samples of each step to a
 * median. All samples of a world start from the same `global`, so no step may change it in place.
 */
import { setGlobal } from '../../src/global';
import { initGlobalCache, loadCachedGlobal, saveGlobalToCache, serializeGlobalForCache } from '../../src/global/cache';
import { ChatFolders } from '../../src/global/folderManager/chatFolders';
import { DEFAULT_GLOBAL_STATE } from '../../src/global/initialState';
import * as reducers from '../../src/global/reducers';
import * as selectors from '../../src/global/selectors';
import type { GlobalState } from '../../src/global/types';
import { ALL_FOLDER_ID, CHAT_MAIN_THREAD_ID, GLOBAL_STATE_CACHE_KEY } from '../../src/shared/constants';
import { makeMessage, makeWorld, OPEN_CHAT_ID } from './world';

/**
 * Odd, so that the median is a real sample: index 41 >> 1 = 20 has 20 samples on either side.
 */
const SAMPLES_COUNT = 41;
const NEW_MESSAGE_ID = 5000;

/**
 * `prepare` runs before each sample and isn't timed. `repeats` is for steps that are too short for
 * the clock: they run that often within a sample, and the time is divided by it.
 */
type Step = { prepare?: () => void; run: () => unknown; repeats?: number };

// Comes before any step, as the cache steps use what it sets up. The encryption resolves at once,
// so it adds no work of its own to the times.
initGlobalCache({ hasStoredSession: () => true, encryptSession: () => Promise.resolve() });
Object.assign(window, { measure });

/** Returns the median milliseconds of each step, for each number of chats. */
function measure(chatsCounts: number[]): Record<string, number[]> {
  // The medians keep the order of `chatsCounts`: for [100, 1000], each step gets the one for 100
  // chats first. At least one count is needed, because the names come from the first world.
  const stepsByCount = chatsCounts.map((count) => makeSteps(makeWorld(count)));
  const names = Object.keys(stepsByCount[0]);
  // All sizes take turns, so that other programs on the machine slow them down equally.
  return Object.fromEntries(names.map((name) => [name, timeInTurns(stepsByCount.map((steps) => steps[name]))]));
}

function makeSteps(global: GlobalState): Record<string, Step> {
  const globalWithFreeCopies = makeMapsFreeToCopy(global);
  const changed = receiveMessage(global);
  const folders = new ChatFolders();
  const folderIds = [ALL_FOLDER_ID, ...Object.keys(global.chatFolders.byId).map(Number)];
  // Fills the folders once, so that the later passes measure a change and not the first run, which
  // has a step of its own.
  folders.update(global);

  const savedCopy = serializeGlobalForCache(global);

  // Shared by both folder steps. Flipping it hands `folders` the other state on each call, first
  // `changed`, then `global`, then `changed` again, so each pass finds the difference of one
  // message. With the same state twice, the second pass would have no change to take in.
  let isChanged = false;
  function updateFolders(shownIds: readonly number[]) {
    isChanged = !isChanged;
    folders.update(isChanged ? changed : global);
    for (const folderId of shownIds) folders.readList(folderId);
  }

  // Indented names belong to the step above them. The reducers with and without the copies of maps
  // do the same work otherwise, so the difference between their times is the cost of copying.
  return {
    'One message: reducers': { run: () => receiveMessage(global) },
    '  without the copies of maps by chat': { run: () => receiveMessage(globalWithFreeCopies), repeats: 50 },
    '  one such copy': { run: () => ({ ...global.chats.byId }) },
    '  selectors of the open chat': { run: () => readOpenChat(global), repeats: 200 },
    '  folder pass, one folder on screen': { run: () => updateFolders([ALL_FOLDER_ID]) },
    '  folder pass, the lists of all folders': { run: () => updateFolders(folderIds) },
    'Start: first folder pass': { run: () => new ChatFolders().update(global) },
    'Cache: save': { prepare: () => setGlobal(global), run: () => saveGlobalToCache() },
    '  restore': {
      // Written before each sample, so that restoring reads the same text whatever was stored in
      // between.
      prepare: () => localStorage.setItem(GLOBAL_STATE_CACHE_KEY, savedCopy),
      run: () => loadCachedGlobal(DEFAULT_GLOBAL_STATE),
    },
  };
}

function timeInTurns(steps: Step[]) {
  const samples = steps.map((): number[] => []);
  for (let sample = 0; sample < SAMPLES_COUNT; sample++) {
    steps.forEach(({ prepare, run, repeats = 1 }, index) => {
      prepare?.();
      const startedAt = performance.now();
      // A promise that `run` returns isn't awaited, so only the synchronous part of a step counts.
      for (let count = 0; count < repeats; count++) run();
      samples[index].push((performance.now() - startedAt) / repeats);
    });
  }
  // The comparison is needed because `sort` orders numbers as text by default, which puts 10
  // before 9.
  return samples.map((times) => times.sort((a, b) => a - b)[SAMPLES_COUNT >> 1]);
}

/**
 * Each reducer continues from the result of the one before, while `global` remains the starting
 * point for the next sample. The open chat has to exist in it.
 */
function receiveMessage(global: GlobalState) {
  const message = makeMessage(OPEN_CHAT_ID, NEW_MESSAGE_ID);
  let newGlobal = reducers.addMessages(global, [message]);
  newGlobal = reducers.listNewMessageId(newGlobal, OPEN_CHAT_ID, CHAT_MAIN_THREAD_ID, message.id);
  newGlobal = reducers.addViewportId(newGlobal, OPEN_CHAT_ID, CHAT_MAIN_THREAD_ID, message.id);
  newGlobal = reducers.updateChatEntry(newGlobal, OPEN_CHAT_ID, { lastMessage: message });
  // A chat without a count starts from 0, so its first new message makes it 1.
  const { unreadCount = 0 } = selectors.selectChat(newGlobal, OPEN_CHAT_ID)!;
  return reducers.updateChatEntry(newGlobal, OPEN_CHAT_ID, { unreadCount: unreadCount + 1 });
}

/** Everything that the containers around an open chat read with each change of the global state. */
function readOpenChat(global: GlobalState) {
  const { chatId, threadId, type } = selectors.selectCurrentMessageList(global)!;
  const chat = selectors.selectChat(global, chatId)!;
  const messageIds = selectors.selectMessageIdsByListType(global, chatId, threadId, type)!;
  return [
    selectors.selectChatMessages(global, chatId),
    selectors.selectFirstUnreadId(global, chatId, threadId),
    selectors.selectIsViewportNewest(global, chatId, threadId),
    selectors.selectBotKeyboardMessage(global, chatId, threadId),
    selectors.selectIsChatListed(global, chatId),
    selectors.selectIsChatPinned(global, chatId),
    selectors.selectChatOnlineCount(global, chat),
    selectors.selectCanManage(global, chatId),
    selectors.selectShouldTranslateChat(global, chatId),
    selectors.selectIsContact(global, chat),
    selectors.selectDraft(global, chatId, threadId),
    messageIds.map((id) => {
      // This part runs for every listed message, so its cost grows with the length of the list and
      // not with the number of chats.
      const message = selectors.selectChatMessage(global, chatId, id)!;
      return [
        selectors.selectSender(global, message),
        selectors.selectOutgoingStatus(global, message),
        selectors.selectIsMessageFocused(global, message, threadId),
        selectors.selectIsDownloading(global, message),
        selectors.selectCanAutoLoadMedia(global, message),
      ];
    }),
  ];
}

/**
 * Replaces the maps of chats and messages with empty ones that inherit all entries. These can be read as before, but
 * cost nothing to copy.
 */
function makeMapsFreeToCopy(global: GlobalState): GlobalState {
  // Spreading copies only an object's own entries, and these maps have none. A copy therefore
  // holds just what a reducer writes into it, and `Object.keys` finds no chats. That suits a step
  // that stays within one chat, not one that goes through all of them.
  return {
    ...global,
    chats: { ...global.chats, byId: Object.create(global.chats.byId) },
    messages: { ...global.messages, byChatId: Object.create(global.messages.byChatId) },
  };
}
