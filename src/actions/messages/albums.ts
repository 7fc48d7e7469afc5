/*
 * Decides which attachments are sent together as an album. Consecutive files of one kind form a
 * group, each group is cut into albums of at most ten, and the files of an album share an id. The
 * order of the files is kept throughout.
 */
import { splitIntoChunks } from '../../shared/collections';
import { GIF_MIME_TYPE, SUPPORTED_AUDIO_CONTENT_TYPES, SUPPORTED_MEDIA_CONTENT_TYPES } from '../../shared/constants';
import type { AppAttachment } from '../../shared/types';

const MAX_MEDIA_FILES_FOR_ALBUM = 10;

type AlbumItem = { attachment: AppAttachment; groupedId?: string };

/** Neighbours of one kind share an album. One that would stand alone in it stands without. */
export function groupForAlbums(attachments: readonly AppAttachment[]): AlbumItem[] {
  const now = Date.now();
  return groupAttachmentsByKind(attachments).flatMap((group, groupIndex) =>
    splitIntoChunks(group, MAX_MEDIA_FILES_FOR_ALBUM).flatMap((album, albumIndex) => {
      // Twelve photos give albums of 10 and 2, with ids ending in `00` and `01`. With eleven, the
      // last photo gets no id.
      const groupedId = album.length > 1 ? `${now}${groupIndex}${albumIndex}` : undefined;
      return album.map((attachment) => ({ attachment, groupedId }));
    }),
  );
}

export function groupAttachmentsByKind(attachments: readonly AppAttachment[]): AppAttachment[][] {
  const groups: AppAttachment[][] = [];
  let lastKind: string | undefined;
  for (const attachment of attachments) {
    const kind = getAttachmentGroupKind(attachment);
    // Only the previous file counts: photo, audio, photo makes three groups.
    if (kind === lastKind) groups[groups.length - 1].push(attachment);
    else groups.push([attachment]);
    lastKind = kind;
  }
  return groups;
}

export function getAttachmentGroupKind({ mimeType, shouldSendAsFile, voice }: AppAttachment) {
  // Checked first, so a GIF sent as a file is a `file`, not a `gif`.
  if (shouldSendAsFile) return 'file';
  if (mimeType === GIF_MIME_TYPE) return 'gif';
  if (SUPPORTED_MEDIA_CONTENT_TYPES.has(mimeType)) return 'media';
  if (SUPPORTED_AUDIO_CONTENT_TYPES.has(mimeType)) return 'audio';
  return voice ? 'voice' : 'file';
}
