import { openSealedFiles, sealFiles } from '../../app/session/passcode';
import { addBeforeLockCallback } from '../../app/session/screenLock';
import { getGlobal } from '../../global';
import type { GlobalState } from '../../global/types';
import { mapObjectValues } from '../../shared/collections';
import type { AppAttachment } from '../../shared/types';

// The sealed copy of the state is text, which has no room for the files of messages that are still to be sent. The locked
// page remembers them; sealed one by one they outlive it.

type Attachments = Record<string, AppAttachment>;

/** By their keys in the outbox. */
let remembered: Attachments = {};

addBeforeLockCallback(() => {
  const entries = Object.entries(collectAttachments(getGlobal()));
  // Of a file that was lost before, only the description is left.
  const files = Object.fromEntries(
    entries.flatMap(([key, { file }]) => (file instanceof Blob ? [[key, file] as const] : [])),
  );
  // Whatever is too large for it is lost with the page only. Locking does not wait.
  sealFiles(files).catch((error) => console.warn(error));
});

export function rememberFiles(global: GlobalState) {
  remembered = collectAttachments(global);
}

export function forgetFiles() {
  remembered = {};
}

/** For a page that was reloaded while it was locked. */
export async function rememberSealedFiles(globalJson: string) {
  const sealed = collectAttachments(JSON.parse(globalJson) as GlobalState);
  const missingKeys = Object.keys(sealed).filter((key) => !(key in remembered));
  for (const [key, bytes] of Object.entries(await openSealedFiles(missingKeys))) {
    const { previewBlobUrl: _, ...attachment } = sealed[key];
    const file = new File([bytes], attachment.filename, { type: attachment.mimeType });
    remembered[key] = { ...attachment, file, blobUrl: URL.createObjectURL(file) };
  }
}

export function bringFilesBack({ outbox }: GlobalState): GlobalState['outbox'] {
  return mapObjectValues(outbox, (entry, key) => {
    const attachment = remembered[key] as AppAttachment | undefined;
    return attachment && entry.message ? { ...entry, message: { ...entry.message, attachment } } : entry;
  });
}

function collectAttachments({ outbox = {} }: Partial<GlobalState>): Attachments {
  const entries = Object.entries(outbox).flatMap(([key, { message }]) =>
    message?.attachment ? [[key, message.attachment] as const] : [],
  );
  return Object.fromEntries(entries);
}
