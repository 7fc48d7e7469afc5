import { handleError, normalizeFileList } from '../../../framework';

type Source = { entry: FileSystemEntry | null; file: File | null };

/**
 * Returns the files that were dropped or pasted, including those in folders. Undefined if there are none. This function
 * must be called during the event, since the browser empties the transfer afterwards.
 */
export async function collectDroppedFiles(
  { items, files: plainFiles }: DataTransfer,
  shouldSkipFolders = false,
): Promise<File[] | undefined> {
  const sources: Source[] = Array.from(items)
    .filter(({ kind }) => kind === 'file')
    .map((item) => ({ entry: item.webkitGetAsEntry(), file: item.getAsFile() }))
    .filter(({ entry }) => !shouldSkipFolders || !entry?.isDirectory);

  const files = items.length ? (await Promise.all(sources.map(readSource))).flat() : Array.from(plainFiles);
  return normalizeFileList(files);
}

async function readSource({ entry, file }: Source): Promise<File[]> {
  const files = entry && (await readEntry(entry));
  return files?.length || !file || entry?.isDirectory ? (files ?? []) : [file];
}

async function readEntry(entry: FileSystemEntry): Promise<File[]> {
  try {
    if (entry.isFile) {
      return [await new Promise<File>((resolve, reject) => (entry as FileSystemFileEntry).file(resolve, reject))];
    }
    const children = await readFolder(entry as FileSystemDirectoryEntry);
    return (await Promise.all(children.map(readEntry))).flat();
  } catch (error) {
    handleError(error);
    return [];
  }
}

/**
 * Browsers return up to a hundred entries at a time, and none at the end. The order depends on the disk, so they are
 * sorted.
 */
async function readFolder(folder: FileSystemDirectoryEntry) {
  const reader = folder.createReader();
  const entries: FileSystemEntry[] = [];
  let part: FileSystemEntry[];
  do {
    part = await new Promise<FileSystemEntry[]>((resolve, reject) => reader.readEntries(resolve, reject));
    entries.push(...part);
  } while (part.length);
  return entries.sort((a, b) => a.name.localeCompare(b.name, undefined, { numeric: true }));
}
