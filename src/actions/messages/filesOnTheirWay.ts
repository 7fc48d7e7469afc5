import { readWorkerRunId } from '../../app/callApi';
import { dropKeptFiles, findKeptFile, keepFile } from '../../app/session/keptFiles';
import { getPasscodeKey } from '../../app/session/passcode';
import { getGlobal, setGlobal } from '../../global';
import { patch } from '../../global/reducers/patch';
import { selectIsSendingFiles, selectTabRecord } from '../../global/selectors';
import type { OutboxEntry } from '../../global/types';
import type { AppAttachment } from '../../shared/types';

// The outbox outlives the page as text. Its files are kept beside it, under the same keys.

/** A page before this one may have left some. */
let mayHaveKeptFiles = true;

/** Their keys. To keep a large one takes a while. */
const unkeptFiles = new Set<string>();

/** They would be lost with the page. */
export const hasUnkeptFiles = () => unkeptFiles.size > 0;

export function keepFiles(entries: readonly OutboxEntry[]) {
  for (const { message, randomIds } of entries) {
    const file = message?.attachment?.file;
    if (file instanceof Blob) void keep(randomIds[0], file);
  }
}

async function keep(key: string, file: Blob) {
  unkeptFiles.add(key);
  // Without the key of the passcode they would lie there for everybody.
  const mayKeep = !getGlobal().passcode.hasPasscode || getPasscodeKey();
  if (mayKeep && (await keepFile(key, file))) unkeptFiles.delete(key);
}

/** For after each change of the passcode, which sealed them. */
export function keepFilesAnew() {
  void dropKeptFiles();
  keepFiles(Object.values(getGlobal().outbox));
}

export function dropFilesThatArrived() {
  const global = getGlobal();
  // A locked screen has an empty outbox, and one that waits behind the passcode.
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

/** For a page that was reloaded or locked before they were sent. */
export async function bringFilesBack() {
  for (const [key, { message }] of Object.entries(getGlobal().outbox)) {
    if (!message?.attachment || message.attachment.file instanceof Blob) continue;
    const content = await findKeptFile(key);
    const { outbox } = getGlobal();
    const entry = outbox[key] as OutboxEntry | undefined;
    if (!content || !entry?.message) continue; // it was taken back meanwhile
    const attachment = restoreAttachment(message.attachment, content);
    const restored = { ...entry, message: { ...entry.message, attachment } };
    setGlobal(patch(getGlobal(), { outbox: patch(outbox, { [key]: restored }) }));
  }
}

/** The preview has gone with the page that made it. */
function restoreAttachment({ previewBlobUrl: _, ...attachment }: AppAttachment, content: Blob): AppAttachment {
  const file = new File([content], attachment.filename, { type: attachment.mimeType });
  return { ...attachment, file, blobUrl: URL.createObjectURL(file) };
}
