import { readWorkerRunId } from '../../app/callApi';
import { finishPhoto, prepareAttachment } from '../../app/media/prepareAttachment';
import { dropKeptFiles, findKeptFile, keepFile } from '../../app/session/keptFiles';
import { getPasscodeKey } from '../../app/session/passcode';
import { addTabClosedCallback } from '../../app/tabs';
import { getGlobal, setGlobal } from '../../global';
import { readCurrentTabId } from '../../global/currentTabId';
import {
  forgetLostFiles,
  isFileLost,
  nameOwnWindow,
  updateChatMessage,
  updateScheduledMessageEntry,
} from '../../global/reducers';
import { patch } from '../../global/reducers/patch';
import {
  selectChatMessage,
  selectIsSendingFiles,
  selectScheduledMessage,
  selectTabRecord,
} from '../../global/selectors';
import type { GlobalState, OutboxEntry } from '../../global/types';
import { buildLocalAttachmentContent } from '../../shared/localMessages/attachments';
import type { AppAttachment } from '../../shared/types';

// The outbox is stored as text, so its files are kept separately, under the keys of their entries.

/** True at the start, because an earlier page may have left files. */
let mayHaveKeptFiles = true;

/** The keys of files that are not saved yet. Saving a large file takes a while. */
const unkeptFiles = new Set<string>();

/** Tells whether closing the page would lose files. */
export const hasUnkeptFiles = () => unkeptFiles.size > 0;

export function keepFiles(entries: readonly OutboxEntry[]) {
  for (const { message, randomIds } of entries) {
    const file = message?.attachment?.file;
    if (file instanceof Blob) void keep(randomIds[0], file);
  }
}

async function keep(key: string, file: Blob) {
  unkeptFiles.add(key);
  // With a passcode, files are only saved if they can be encrypted.
  const mayKeep = !getGlobal().passcode.hasPasscode || getPasscodeKey();
  if (mayKeep && (await keepFile(key, file))) unkeptFiles.delete(key);
}

/** Has to be called after each change of the passcode, with which the files are encrypted. */
export function keepFilesAnew() {
  void dropKeptFiles();
  keepFiles(Object.values(getGlobal().outbox));
}

export function dropFilesThatArrived() {
  const global = getGlobal();
  // While the screen is locked, the outbox is empty, but its entries return after unlocking.
  if (global.passcode.isScreenLocked) return;

  for (const key of unkeptFiles) if (!(key in global.outbox)) unkeptFiles.delete(key);
  if (selectIsSendingFiles(global)) {
    mayHaveKeptFiles = true;
    return;
  }
  const isLeading = readWorkerRunId() && selectTabRecord(global)?.isMasterTab;
  if (!mayHaveKeptFiles || !isLeading) return;
  mayHaveKeptFiles = false;
  void dropKeptFiles();
}

/** Restores the files of unsent messages after a reload, a lock of the screen or the end of the window with them. */
export async function bringFilesBack() {
  for (const [key, { message }] of Object.entries(getGlobal().outbox)) {
    if (!message?.attachment) continue;
    const { file, blobUrl } = message.attachment;
    const isHere = file instanceof Blob;
    if (isHere && !isFileLost(getGlobal(), blobUrl)) continue;
    const content = isHere ? file : await findKeptFile(key);
    const attachment = content && (await restoreAttachment(message.attachment, content));
    const global = getGlobal();
    const entry = global.outbox[key] as OutboxEntry | undefined;
    if (!attachment || !entry?.message) continue; // the user has deleted the message in the meantime
    const restored = { ...entry, message: { ...entry.message, attachment } };
    setGlobal(showFileAgain(patch(global, { outbox: patch(global.outbox, { [key]: restored }) }), restored));
  }
}

/** The addresses of the file and its preview were only valid in the page that has made them. */
async function restoreAttachment(attachment: AppAttachment, content: Blob): Promise<AppAttachment> {
  const { filename, mimeType, voice } = attachment;
  const file = new File([content], filename, { type: mimeType });
  const prepared = await prepareAttachment(filename, file, { voice });
  // Without `quick`, no smaller copy is made: the user has already chosen which one to send.
  const finished = prepared.isUnfinished ? await finishPhoto({ ...prepared, quick: undefined }) : prepared;
  const { blobUrl, previewBlobUrl } = nameOwnWindow(finished);
  return { ...attachment, file, blobUrl, previewBlobUrl };
}

/** The message may be on its way already. */
function showFileAgain(global: GlobalState, { chatId, localIds = [], message }: OutboxEntry): GlobalState {
  const { attachment, scheduledAt } = message!;
  const [localId] = localIds;
  const select = scheduledAt ? selectScheduledMessage : selectChatMessage;
  const stored = localId && select(global, chatId, localId);
  if (!stored) return global;
  const content = { ...stored.content, ...buildLocalAttachmentContent(attachment!) };
  return (scheduledAt ? updateScheduledMessageEntry : updateChatMessage)(global, chatId, localId, { content });
}

// The other windows have shown the files by addresses that end with the one that has sent them.
addTabClosedCallback((tabId) => {
  if (tabId === readCurrentTabId()) return;
  setGlobal(forgetLostFiles(getGlobal()));
  if (selectTabRecord(getGlobal())?.isMasterTab) void bringFilesBack();
});
