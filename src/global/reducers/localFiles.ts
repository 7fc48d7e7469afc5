import { dropKeys } from '../../shared/collections';
import type { AppMessage, AppMessageContent, AppThumbnail } from '../../shared/types';
import { readCurrentTabId } from '../currentTabId';
import type { GlobalState } from '../types';
import { updateChatEntry } from './chats';
import { updateEachChatMessage, updateScheduledMessageEntry } from './messages';
import { patch } from './patch';

// The browser forgets the address of a file on this device when the window that has made it closes. All windows show
// the messages, so the address in them names its window. It stands after "#", which the browser ignores.

type LocalFile = { blobUrl?: string; previewBlobUrl?: string; thumbnail?: AppThumbnail };

/** Names this window in the addresses of a file that it sends. */
export function nameOwnWindow<File extends LocalFile>(file: File): File {
  const named = { ...file };
  for (const key of ['blobUrl', 'previewBlobUrl'] as const) {
    const url = file[key];
    if (isLocal(url) && !url.includes('#')) named[key] = `${url}#${readCurrentTabId()}`;
  }
  return named;
}

const isLocal = (url: string | undefined): url is string => Boolean(url?.startsWith('blob:'));

/** Tells whether the window that has made this address of a file is closed. */
export function isFileLost({ byTabId }: GlobalState, url: string | undefined) {
  const tabId = isLocal(url) && url.split('#')[1];
  return Boolean(tabId) && !((tabId as string) in byTabId);
}

/** Removes the lost addresses of files from all messages. The files then load from the server. */
export function forgetLostFiles(global: GlobalState): GlobalState {
  const changeAll = (messages: readonly AppMessage[]) =>
    messages.flatMap((message) => {
      const content = withoutLostFiles(global, message.content);
      return content === message.content ? [] : { ...message, content };
    });

  let result = global;
  for (const [chatId, { byId }] of Object.entries(global.messages.byChatId)) {
    const changed = changeAll(Object.values(byId));
    if (changed.length) result = updateEachChatMessage(result, chatId, new Map(changed.map((one) => [one.id, one])));
  }
  for (const [chatId, { byId }] of Object.entries(global.scheduledMessages.byChatId)) {
    for (const message of changeAll(Object.values(byId))) {
      result = updateScheduledMessageEntry(result, chatId, message.id, message);
    }
  }
  const lastMessages = Object.values(global.chats.byId).flatMap(({ lastMessage }) => lastMessage ?? []);
  for (const lastMessage of changeAll(lastMessages)) {
    result = updateChatEntry(result, lastMessage.chatId, { lastMessage });
  }
  return result;
}

export const withoutLostFiles = (global: GlobalState, content: AppMessageContent) =>
  withoutFiles(content, (url) => isFileLost(global, url));

/** Removes the addresses of files on this device from the content of a message. */
export function withoutFiles(
  content: AppMessageContent,
  isGone: (url?: string) => boolean = isLocal,
): AppMessageContent {
  const { photo, video, document } = content;
  return patch(content, {
    ...(photo && { photo: withoutAddresses(photo, isGone) }),
    ...(video && { video: withoutAddresses(video, isGone) }),
    ...(document && { document: withoutAddresses(document, isGone) }),
  });
}

function withoutAddresses<File extends LocalFile>(file: File, isGone: (url?: string) => boolean): File {
  const { blobUrl, previewBlobUrl, thumbnail } = file;
  const addresses = { blobUrl, previewBlobUrl, thumbnail: thumbnail?.dataUri };
  const gone = (Object.keys(addresses) as (keyof LocalFile)[]).filter((key) => isGone(addresses[key]));
  return gone.length ? (dropKeys(file, gone) as File) : file;
}
