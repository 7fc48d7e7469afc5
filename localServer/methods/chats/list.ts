/*
 * Serves the chat list and changes what decides its order and contents: pins, folders, unread
 * marks and drafts. Reading goes through `sortEntries`, which filters and sorts one folder of a
 * user and caches the result by the world's revision. Changes go to the stored dialog, are
 * reported with `dialogChanged`, and are then sent to the user as updates. `dialogContents` adds
 * the top messages and peers that the listed dialogs refer to.
 */
import { Api } from '../../schema';
import { dialogView } from '../../views/dialogViews';
import { messageView } from '../../views/messageViews';
import { listedSince, withPeers } from '../../views/peerViews';
import { isUser, toPeer, userKey } from '../../world/peers';
import { stateOf } from '../../world/sequence';
import type { DialogRow } from '../../world/types';
import { createDialog, type World } from '../../world/world';
import { badRequest } from '../failure';
import { peerOf } from '../inputs';
import { limitOf } from '../limits';
import { comparePlaces, type Place, pageAfter } from '../places';
import type { Call, On } from '../registry';

/**
 * Keeps the computed place beside its dialog, since both sorting and paging need it.
 */
type Entry = { dialog: DialogRow; place: Place };

/**
 * Held weakly by world, so the lists can be freed together with it. The inner key is user and
 * folder, such as '7/0'.
 */
const sortedLists = new WeakMap<World, Map<string, { revision: number; entries: Entry[] }>>();

/** The chat list: its pages and folders, pinned and unread chats, and drafts. */
export function addChatListMethods(on: On): void {
  on(Api.messages.GetDialogs, (request, call) => {
    const { excludePinned, folderId = 0, offsetDate, offsetId, offsetPeer, limit } = request;
    const listed = sortEntries(call, folderId).filter(({ dialog }) => !excludePinned || !dialog.isPinned);
    const offset = { date: offsetDate, id: offsetId, peer: offsetPeer };
    const page = pageAfter(call, listed, offset, limit).map(({ dialog }) => dialog);
    const contents = dialogContents(call, page);
    // `Dialogs` means that the client now has the whole list. A page of 20 out of 50 is sent as a
    // slice with a count of 50, which invites the client to read on.
    if (page.length === listed.length) return new Api.messages.Dialogs(contents);
    return new Api.messages.DialogsSlice({ count: listed.length, ...contents });
  });

  on(Api.messages.GetPinnedDialogs, ({ folderId }, call) => {
    // `listDialogs` and `filter` build new arrays, so this sort doesn't disturb the cached order.
    // The chat pinned last has the highest `pinOrder` and comes first.
    const pinned = listDialogs(call, folderId)
      .filter(({ isPinned }) => isPinned)
      .sort((a, b) => (b.pinOrder ?? 0) - (a.pinOrder ?? 0));
    return new Api.messages.PeerDialogs({ ...dialogContents(call, pinned), state: stateOf(call.world, call.userId) });
  });

  on(Api.messages.GetPeerDialogs, ({ peers }, call) => {
    const dialogs = peers.flatMap((input) => {
      // Inputs that don't carry a peer are skipped.
      const peer = 'peer' in input ? peerOf(call, input.peer) : undefined;
      if (!peer) return [];
      // A chat without a stored dialog is answered with a fresh row, so each peer asked for gets
      // an entry.
      return call.world.dialog(call.userId, peer) ?? createDialog(call.userId, peer);
    });
    return new Api.messages.PeerDialogs({ ...dialogContents(call, dialogs), state: stateOf(call.world, call.userId) });
  });

  on(Api.messages.ToggleDialogPin, ({ pinned, peer: input }, call) => {
    const dialog = dialogOf(call, input);
    const isPinned = Boolean(pinned);
    // The chat itself is left out, so pinning it again at the limit still works.
    const others = listDialogs(call, dialog.folderId).filter((other) => other.isPinned && other !== dialog);
    // The limit applies only outside folders, where `folderId` is 0 or undefined. With a limit of
    // 5 and five others pinned, a sixth is refused, while unpinning always passes.
    const isFull = !dialog.folderId && others.length >= limitOf(call.user, 'pinnedDialogs');
    if (isPinned && isFull) throw badRequest('PINNED_DIALOGS_TOO_MUCH');
    dialog.isPinned = isPinned;
    dialog.pinOrder = isPinned ? call.world.nextNumber('pin') : undefined;
    call.world.dialogChanged(dialog);
    call.news.tell(
      call.userId,
      new Api.UpdateDialogPinned({ pinned: isPinned, peer: new Api.DialogPeer({ peer: toPeer(dialog.peer) }) }),
    );
    return true;
  });

  on(Api.messages.MarkDialogUnread, ({ unread, peer: input }, call) => {
    const dialog = dialogOf(call, input);
    dialog.isMarkedUnread = Boolean(unread);
    call.world.dialogChanged(dialog);
    call.news.tell(
      call.userId,
      new Api.UpdateDialogUnreadMark({
        unread: Boolean(unread),
        peer: new Api.DialogPeer({ peer: toPeer(dialog.peer) }),
      }),
    );
    return true;
  });

  on(Api.folders.EditPeerFolders, ({ folderPeers }, call) => {
    const { world, news, userId } = call;
    const moved = folderPeers.map(({ peer: input, folderId }) => {
      const dialog = world.openDialog(userId, peerOf(call, input));
      // Must come before the pin is cleared below, because `tellUnpinned` sends nothing for a
      // dialog that isn't pinned.
      tellUnpinned(call, dialog);
      Object.assign(dialog, { folderId, isPinned: undefined, pinOrder: undefined });
      world.dialogChanged(dialog);
      return new Api.FolderPeer({ peer: toPeer(dialog.peer), folderId });
    });
    // The whole move is one step in the user's update sequence, however many chats it holds.
    news.sequenced(userKey(userId), 1, (pts) => new Api.UpdateFolderPeers({ folderPeers: moved, pts, ptsCount: 1 }));
    return news.answer(userId);
  });

  on(Api.messages.SaveDraft, ({ peer: input, message, entities, replyTo }, call) => {
    const { world, news, userId } = call;
    const dialog = world.openDialog(userId, peerOf(call, input));
    // Any other kind of reply gives no `topMsgId`, so its draft belongs to the chat as a whole
    // rather than to a thread.
    const { topMsgId, replyToMsgId } = replyTo instanceof Api.InputReplyToMessage ? replyTo : {};
    // Every draft in a thread answers at least the message that began the thread. Without text, that is no draft.
    const isAnswer = replyTo && !(topMsgId && replyToMsgId === topMsgId);
    const date = world.now();
    const draft =
      message || isAnswer
        ? new Api.DraftMessage({ replyTo, message, entities, date })
        : new Api.DraftMessageEmpty({ date });
    // An empty draft is not stored and removes the former one, but it is still sent below so that
    // the user's devices clear theirs.
    const kept = draft instanceof Api.DraftMessage ? draft : undefined;
    if (!topMsgId) dialog.draft = kept;
    else if (kept) dialog.topicDrafts.set(topMsgId, kept);
    else dialog.topicDrafts.delete(topMsgId);
    world.dialogChanged(dialog);
    news.tell(userId, new Api.UpdateDraftMessage({ peer: toPeer(dialog.peer), topMsgId, draft }));
    return true;
  });
}

function dialogContents(call: Call, rows: DialogRow[]) {
  const { world, userId } = call;
  const dialogs = rows.map((row) => dialogView(world, row));
  const messages = rows.flatMap((row) => {
    const top = world.topMessage(row);
    return top ? [messageView(world, userId, top)] : [];
  });
  // The peers are passed separately so that chats without any message are described too.
  const peers = rows.map(({ peer }) => peer);
  return { dialogs, messages, ...withPeers(world, userId, [dialogs, messages], peers) };
}

function listDialogs(call: Call, folderId: number): DialogRow[] {
  return sortEntries(call, folderId).map(({ dialog }) => dialog);
}

/**
 * Sorts the chats of a folder, newest first. Clients read long lists page by page, so the result is kept until
 * something changes.
 */
function sortEntries(call: Call, folderId: number): Entry[] {
  const { world, userId } = call;
  const lists = sortedLists.get(world) ?? new Map();
  sortedLists.set(world, lists);
  const name = `${userId}/${folderId}`;
  const known = lists.get(name);
  // Callers share this array, so they must not sort or change it in place. Once the revision
  // differs, the list is built anew.
  if (known?.revision === world.revision) return known.entries;

  const entries = world
    .dialogsOf(userId)
    .filter((dialog) => dialog.folderId === folderId && isListed(call, dialog))
    .map((dialog) => ({ dialog, place: placeOf(call, dialog) }))
    .sort((a, b) => comparePlaces(a.place, b.place));
  lists.set(name, { revision: world.revision, entries });
  return entries;
}

export function isListed({ world, userId }: Call, dialog: DialogRow): boolean {
  // A private chat needs a message or a draft to be listed. Merely opening its dialog doesn't show
  // it.
  if (isUser(dialog.peer)) return Boolean(world.topMessage(dialog) || dialog.draft);
  const group = world.group(dialog.peer);
  // Former members of a basic group keep it in their list with its messages. Channels disappear from it.
  return Boolean(group?.members.has(userId) || (group && !group.isChannel && world.topMessage(dialog)));
}

function placeOf({ world, userId }: Call, dialog: DialogRow): Place {
  const { peer, draft } = dialog;
  const top = world.topMessage(dialog);
  const group = world.group(peer);
  // A chat without messages is placed by `listedSince` if it is a group, otherwise by its draft.
  // With none of these, the date is 0.
  const date = top?.date ?? (group ? listedSince(group, userId) : draft?.date);
  // A message can have a different id in each box, so the id is looked up in the box this user
  // reads the chat from.
  return { date: date ?? 0, id: top?.ids.get(world.boxOf(userId, peer)) ?? 0, peer };
}

function dialogOf(call: Call, input: Api.TypeInputDialogPeer): DialogRow {
  return call.world.openDialog(call.userId, peerOf(call, input.peer));
}

/** Tells the user's devices that a chat is no longer pinned because it leaves its list. */
export function tellUnpinned({ news, userId }: Call, { peer, isPinned }: DialogRow): void {
  // The update leaves out `pinned`, which clients read as unpinned. Call this while `isPinned`
  // still holds its old value.
  if (isPinned) news.tell(userId, new Api.UpdateDialogPinned({ peer: new Api.DialogPeer({ peer: toPeer(peer) }) }));
}
