import { handleError, normalizeFileList } from '../../../framework';

type Source = { entry: FileSystemEntry | null; file: File | null };

/**
 * Finds the files that were dropped or pasted, those in folders too. Nothing when there are none. It has to be called
 * within the event: afterwards the browser has emptied the transfer.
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
  const usableFiles = normalizeFileList(files);
  return usableFiles?.length ? usableFiles : undefined;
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

/** The browser gives a hundred entries at a time, and none when it has given all. Their order is that of the disk. */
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
