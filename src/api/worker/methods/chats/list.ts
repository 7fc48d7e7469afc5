import { ARCHIVED_FOLDER_ID, SERVICE_NOTIFICATIONS_USER_ID } from '../../../../shared/constants';
import type { AppChatListOffset, AppDraft, AppMessage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputDialogPeer, toInputPeer } from '../../builders/input/inputPeers';
import { toAppDraft } from '../../builders/messages/messageHeaders';
import { toAppUsersAndStatuses } from '../../builders/users';
import { invokeRequest } from '../../client';
import { checkChannelPts } from '../../updates/manager';
import { type LoadedDialog, latestOf, takeDialogs } from './dialogs';

/** Loads one page of the chat list or of the archive. */
export async function fetchChats({
  limit,
  offsetDate,
  offsetPeer,
  offsetId,
  archived,
  withPinned,
  lastLocalServiceMessage,
}: Partial<AppChatListOffset> & {
  limit: number;
  archived?: boolean;
  /** Also loads the pinned chats. They come first, whatever their dates. */
  withPinned?: boolean;
  lastLocalServiceMessage?: AppMessage;
}) {
  const folderId = archived ? ARCHIVED_FOLDER_ID : undefined;
  const page = await invokeRequest(
    new Api.messages.GetDialogs({
      offsetPeer: offsetPeer ? toInputPeer(offsetPeer) : new Api.InputPeerEmpty(),
      offsetId,
      offsetDate,
      limit,
      folderId,
      excludePinned: withPinned,
    }),
  );
  if (!page || page instanceof Api.messages.DialogsNotModified) return undefined;

  const pinned = withPinned ? await invokeRequest(new Api.messages.GetPinnedDialogs({ folderId })) : undefined;
  // A page without its pinned chats would make the client unpin all of them.
  if (withPinned && !pinned) return undefined;

  const answers = pinned ? [pinned, page] : [page];
  const users = answers.flatMap((answer) => answer.users);
  const found = takeDialogs({
    dialogs: answers.flatMap(({ dialogs }) => dialogs),
    messages: answers.flatMap(({ messages }) => messages),
    chats: answers.flatMap(({ chats }) => chats),
    users,
  });
  const loaded = found.filter(({ dialog }) => (dialog.folderId === ARCHIVED_FOLDER_ID) === Boolean(archived));
  const nextOffset = findNextOffset(found);
  // If the next page would begin where this one did, there are no more chats.
  const isEnd = nextOffset?.offsetPeer.id === offsetPeer?.id && nextOffset?.offsetId === offsetId;

  const draftsById: Record<string, AppDraft> = {};
  for (const { dialog, chat } of loaded) {
    if (dialog.pts) checkChannelPts(chat.id, dialog.pts);
    const draft = dialog.draft && toAppDraft(dialog.draft);
    if (draft) draftsById[chat.id] = draft;
  }

  return {
    chatIds: loaded.map(({ chat }) => chat.id),
    chats: loaded.map(({ chat, lastMessage }) => ({
      ...chat,
      isListed: true,
      lastMessage:
        chat.id === SERVICE_NOTIFICATIONS_USER_ID ? latestOf(lastMessage, lastLocalServiceMessage) : lastMessage,
    })),
    ...toAppUsersAndStatuses(users),
    draftsById,
    ...(withPinned && {
      orderedPinnedIds: loaded.filter(({ dialog }) => dialog.pinned).map(({ chat }) => chat.id),
    }),
    totalChatCount: page instanceof Api.messages.DialogsSlice ? page.count : loaded.length,
    ...(!isEnd && { nextOffset }),
  };
}

function findNextOffset(found: LoadedDialog[]): AppChatListOffset | undefined {
  // The next page begins after the last chat that has a date. Pinned chats don't count, since they come first whatever
  // their dates, and a private chat that has only a draft has no date.
  const last = found.findLast(({ dialog, chat, lastMessage }) => !dialog.pinned && (lastMessage || chat.creationDate));
  const offsetDate = last?.lastMessage?.date ?? last?.chat.creationDate;
  if (!last || !offsetDate) return undefined;
  const { id, accessHash } = last.chat;
  return { offsetDate, offsetPeer: { id, accessHash }, offsetId: last.dialog.topMessage };
}

export async function toggleChatPinned({ chat, shouldBePinned }: { chat: PeerReference; shouldBePinned: boolean }) {
  return invokeRequest(new Api.messages.ToggleDialogPin({ peer: toInputDialogPeer(chat), pinned: shouldBePinned }));
}

export async function toggleChatArchived({ chat, folderId }: { chat: PeerReference; folderId: number }) {
  const peer = new Api.InputFolderPeer({ peer: toInputPeer(chat), folderId });
  return invokeRequest(new Api.folders.EditPeerFolders({ folderPeers: [peer] }), { shouldReturnTrue: true });
}

export async function toggleDialogUnread({
  chat,
  hasUnreadMark,
  isAskedFor = true,
}: {
  chat: PeerReference;
  hasUnreadMark?: boolean;
  isAskedFor?: boolean;
}) {
  const request = new Api.messages.MarkDialogUnread({ peer: toInputDialogPeer(chat), unread: hasUnreadMark });
  return invokeRequest(request, { isAskedFor });
}
