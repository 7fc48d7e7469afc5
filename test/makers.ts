/*
 * Builds records and global state for tests. The small makers fill in defaults, and their results
 * go into `makeHistory` and `makeGlobal`, which index them by id as the store does. Where a maker
 * accepts `fields`, they are spread last and so win over every default, including derived ones.
 * The copies are shallow: nested objects from the default states are shared between results and
 * must not be changed in place.
 */
import { readCurrentTabId } from '../src/global/currentTabId';
import { DEFAULT_GLOBAL_STATE, DEFAULT_TAB_STATE } from '../src/global/initialState';
import type { GlobalState, TabState, ThreadState } from '../src/global/types';
import type { AppChat, AppFullStory, AppMessage, AppSticker, AppUser, GraphRecord } from '../src/shared/types';

/** Each maker returns a complete record. Tests only give the fields that matter to them. */
export function makeUser(fields: Partial<AppUser> = {}): AppUser {
  // The id is read first because the name is derived from it. A field given explicitly as
  // `undefined` still replaces its default, since spreading copies it.
  const id = fields.id ?? '1';
  return { id, type: 'userTypeRegular', isMin: false, firstName: `User ${id}`, phoneNumber: '', ...fields };
}

export function makeChat(fields: Partial<AppChat> = {}): AppChat {
  // The type follows from the sign of the id: '-1001234567890' makes a supergroup, '5' a private
  // chat. Other kinds, such as channels, need an explicit `type`.
  const id = fields.id ?? '-1001234567890';
  return {
    id,
    type: id.startsWith('-') ? 'chatTypeSuperGroup' : 'chatTypePrivate',
    title: `Chat ${id}`,
    isMin: false,
    hasPrivateLink: false,
    isSignaturesShown: false,
    isJoinToSend: false,
    isJoinRequest: false,
    isForum: false,
    areStoriesHidden: false,
    hasStories: false,
    ...fields,
  };
}

/**
 * Dates grow with ids, so both give the same order. A fractional id is rounded down for the date:
 * 5.5 gives 1,700,000,005.
 */
export function makeMessage(fields: Partial<AppMessage> = {}): AppMessage {
  const id = fields.id ?? 1;
  return {
    id,
    chatId: '-1001234567890',
    isOutgoing: false,
    date: 1_700_000_000 + Math.floor(id),
    content: { text: { text: `Message ${id}` } },
    ...fields,
  };
}

/** Makes the messages and threads of a chat. */
export function makeHistory(
  chatId: string,
  messages: AppMessage[] = [],
  threadsById: Record<number, ThreadState> = {},
): GlobalState['messages'] {
  // If two messages share an id, the last one wins. Their own `chatId` isn't adjusted, so it has
  // to match the `chatId` given here.
  const byId = Object.fromEntries(messages.map((message) => [message.id, message]));
  return { byChatId: { [chatId]: { byId, threadsById } }, sponsoredByChatId: {} };
}

/** Makes a photo story that hasn't ended yet. */
export function makeStory(fields: Partial<AppFullStory> = {}): AppFullStory {
  // The date is fixed and follows the id, but the end is one day after the current time, so it
  // differs between runs.
  const id = fields.id ?? 1;
  return {
    id,
    peerId: '1',
    date: 1_700_000_000 + id,
    expireDate: Date.now() / 1000 + 86_400,
    content: { photo: { id: `photo${id}`, sizes: [] } },
    ...fields,
  };
}

export function makeSticker(fields: Partial<AppSticker> = {}): AppSticker {
  return {
    id: '1',
    stickerSetInfo: { shortName: 'faces' },
    isCustomEmoji: false,
    isLottie: false,
    isVideo: false,
    isFree: true,
    shouldUseTextColor: false,
    ...fields,
  };
}

/**
 * Has the same default id as `makeSticker`. Give an id when a test needs both.
 */
export function makeCustomEmoji(fields: Partial<AppSticker> = {}): AppSticker {
  return makeSticker({ emoji: '🙂', isCustomEmoji: true, ...fields });
}

/** Makes a graph with one point per day, from the values of each dataset. */
export function makeGraph(values: number[][], fields: Partial<GraphRecord> = {}): GraphRecord {
  // The first dataset sets the number of days, so there must be at least one, and the others
  // should be as long. Months count from 0: day 0 is 1 April 2026, and day 30 rolls over to 1 May.
  return {
    type: 'line',
    labels: values[0].map((_, day) => Date.UTC(2026, 3, 1 + day)),
    datasets: values.map((list, index) => ({ name: `Dataset ${index}`, color: '#327FE5', values: list })),
    labelFormatter: "statsFormat('day')",
    tooltipFormatter: "statsTooltipFormat('day')",
    hideCaption: false,
    hasSecondYAxis: false,
    isStacked: false,
    isPercentage: false,
    minimapRange: { begin: 0, end: 1 },
    labelFromIndex: 0,
    labelToIndex: values[0].length - 1,
    ...fields,
  };
}

export function makeTab(fields: Partial<TabState> = {}): TabState {
  return { ...DEFAULT_TAB_STATE, id: readCurrentTabId(), ...fields };
}

/**
 * Users and chats are given as plain lists, which `makeGlobal` turns into records by id.
 */
type GlobalFields = Partial<Omit<GlobalState, 'users' | 'chats'>> & {
  users?: AppUser[];
  chats?: AppChat[];
  messages?: GlobalState['messages'];
};

/** Makes the initial state with some users and chats, and this page's own tab. */
export function makeGlobal({ users = [], chats = [], ...fields }: GlobalFields = {}): GlobalState {
  // The tab gets the id of the current page, so code that looks up its own tab finds it. Passing
  // `byTabId` replaces this tab.
  const tab = makeTab({ isMasterTab: true });
  return {
    ...DEFAULT_GLOBAL_STATE,
    users: { ...DEFAULT_GLOBAL_STATE.users, byId: Object.fromEntries(users.map((user) => [user.id, user])) },
    chats: { ...DEFAULT_GLOBAL_STATE.chats, byId: Object.fromEntries(chats.map((chat) => [chat.id, chat])) },
    byTabId: { [tab.id]: tab },
    ...fields,
  };
}
