import type { AppAudio, AppDocument } from '../../../shared/types';

const BYTES_IN_KB = 1024;
export const BYTES_IN_MB = 1024 ** 2;
const BYTES_IN_GB = 1024 ** 3;

const COLORS_BY_EXTENSION = new Map(
  Object.entries({
    green: 'apk xls xlsx ods',
    orange: 'zip rar 7z tar gz bz2 liz lz4 lz5 xz zst wim ppt pptx odp',
    red: 'pdf xps',
  } as const).flatMap(([color, extensions]) =>
    extensions.split(' ').map((extension) => [extension, color as 'green' | 'orange' | 'red'] as const),
  ),
);

/** Returns the size in the same form for all languages. `formatLocalizedFileSize` uses the language of the user. */
export function formatFileSize(bytes: number) {
  if (bytes > BYTES_IN_GB / 2) return `${(bytes / BYTES_IN_GB).toFixed(1)} GB`;
  if (bytes > BYTES_IN_MB / 2) return `${(bytes / BYTES_IN_MB).toFixed(1)} MB`;
  // Without this, small files would have the size "0.0 KB".
  if (bytes > 0 && bytes < BYTES_IN_KB / 10) return `${bytes} B`;
  return `${(bytes / BYTES_IN_KB).toFixed(1)} KB`;
}

/**
 * Returns the size of a file. During a transfer, this includes the size of the transferred part. `progress` is from 0
 * to 1.
 */
export function formatTransferSize(bytes: number, progress = 0) {
  const size = formatFileSize(bytes);
  return progress ? `${formatFileSize(bytes * progress)} / ${size}` : size;
}

export function getFileExtension(fileName: string, mimeType: string) {
  return fileName.includes('.')
    ? fileName.slice(fileName.lastIndexOf('.') + 1)
    : mimeType.slice(mimeType.lastIndexOf('/') + 1);
}

export function getDocumentExtension({ fileName, mimeType }: Pick<AppDocument, 'fileName' | 'mimeType'>) {
  return getFileExtension(fileName, mimeType);
}

/** Returns the title and performer of music, or the name of the file if there is no title. */
export function getMusicName({ title, performer }: Pick<AppAudio, 'title' | 'performer'>, fileName: string) {
  return title ? [performer, title].filter(Boolean).join(' – ') : fileName;
}

export function getColorFromExtension(extension: string) {
  return COLORS_BY_EXTENSION.get(extension) ?? 'default';
}
