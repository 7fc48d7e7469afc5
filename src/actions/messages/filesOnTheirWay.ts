import { readWorkerRunId } from '../../app/callApi';
import { dropKeptFiles, findKeptFile, keepFile } from '../../app/session/keptFiles';
import { getPasscodeKey } from '../../app/session/passcode';
import { getGlobal, setGlobal } from '../../global';
import { patch } from '../../global/reducers/patch';
import { selectIsSendingFiles, selectTabRecord } from '../../global/selectors';
import type { OutboxEntry } from '../../global/types';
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

/** Restores the files of unsent messages after a reload, or after the screen was locked. */
export async function bringFilesBack() {
  for (const [key, { message }] of Object.entries(getGlobal().outbox)) {
    if (!message?.attachment || message.attachment.file instanceof Blob) continue;
    const content = await findKeptFile(key);
    const { outbox } = getGlobal();
    const entry = outbox[key] as OutboxEntry | undefined;
    if (!content || !entry?.message) continue; // the user has deleted the message in the meantime
    const attachment = restoreAttachment(message.attachment, content);
    const restored = { ...entry, message: { ...entry.message, attachment } };
    setGlobal(patch(getGlobal(), { outbox: patch(outbox, { [key]: restored }) }));
  }
}

/** Leaves out the address of the preview, which was only valid in the previous page. */
function restoreAttachment({ previewBlobUrl: _, ...attachment }: AppAttachment, content: Blob): AppAttachment {
  const file = new File([content], attachment.filename, { type: attachment.mimeType });
  return { ...attachment, file, blobUrl: URL.createObjectURL(file) };
}
