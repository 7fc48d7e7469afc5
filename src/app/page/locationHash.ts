import type { MessageListEntry } from '../../global/types';
import { CHAT_MAIN_THREAD_ID, IS_MOCKED_CLIENT } from '../../shared/constants';

type ListType = MessageListEntry['type'];

const LIST_TYPES: readonly string[] = ['thread', 'pinned', 'scheduled'] satisfies ListType[];

/**
 * Parameters from the link that has opened the page: data for
 * signing in, which only counts at the start, or an address to open.
 */
type StartParameters = Partial<Record<string, string>>;

// Read at once, since the page changes its hash as soon as a chat opens.
let initialHash = typeof window === 'undefined' ? '' : window.location.hash.slice(1);
let listPart = '';
let parameters: StartParameters | undefined;
let isParsed = false;

/** Returns a hash that identifies the message list, so that a reload, a link or a new window can open it again. */
export function createLocationHash(chatId: string, type: ListType, threadId: number) {
  return [chatId, ...(threadId === CHAT_MAIN_THREAD_ID ? [] : [threadId]), ...(type === 'thread' ? [] : [type])].join(
    '_',
  );
}

export function createMessageHashUrl(chatId: string, type: ListType, threadId: number) {
  const url = new URL(window.location.href);
  url.hash = createLocationHash(chatId, type, threadId);
  return url.href;
}

/** Reads the parameters and removes them from the address, because they can contain secrets. */
export function parseInitialLocationHash() {
  if (isParsed) return parameters;
  isParsed = true;

  ({ listPart, parameters } = splitHash(initialHash));
  if (listPart !== initialHash && !IS_MOCKED_CLIENT) {
    const { pathname, search } = window.location;
    // Replaces the history entry, which would otherwise keep the parameters.
    window.history.replaceState(window.history.state, '', `${pathname}${search}${listPart && `#${listPart}`}`);
  }

  return parameters;
}

export function parseLocationHash() {
  parseInitialLocationHash();
  return toMessageList(listPart);
}

/** Reads a hash that the user has entered while the page is open. */
export function parseEnteredHash(hash: string) {
  const entered = splitHash(hash);
  return { list: toMessageList(entered.listPart), link: entered.parameters?.vxaddr };
}

function splitHash(hash: string): { listPart: string; parameters?: StartParameters } {
  const queryStart = hash.indexOf('?');
  const hasListPart = queryStart >= 0 || !hash.includes('=');
  const list = hasListPart ? hash.slice(0, queryStart >= 0 ? queryStart : undefined) : '';
  const query = hasListPart ? hash.slice(list.length + 1) : hash;
  if (!query.includes('=')) return { listPart: list };
  const pairs = query.split('&').map((pair) => [...pair.split('='), ''].slice(0, 2));
  return { listPart: list, parameters: Object.fromEntries(pairs) };
}

function toMessageList(text: string): MessageListEntry | undefined {
  const [chatId, ...rest] = text.split('_');
  if (!/^-?\d+$/.test(chatId)) return undefined;

  const [threadPart, typePart] = rest.length === 1 && LIST_TYPES.includes(rest[0]) ? [undefined, rest[0]] : rest;
  return {
    chatId,
    threadId: Number(threadPart) || CHAT_MAIN_THREAD_ID,
    type: LIST_TYPES.includes(typePart ?? '') ? (typePart as ListType) : 'thread',
  };
}

/** After unlocking the screen, the page opens this message list, not the one from its original address. */
export function keepOpenList(list: MessageListEntry | undefined) {
  parseInitialLocationHash();
  listPart = list ? createLocationHash(list.chatId, list.type, list.threadId) : '';
}

/** The next account must not open links of the previous one. */
export function resetInitialLocationHash() {
  initialHash = '';
  listPart = '';
  parameters = undefined;
}

export function clearWebAuthToken() {
  delete parameters?.vxWebAuthToken;
}
