/*
 * Turns the composed content into the parts that are sent as separate messages, and counts how
 * many messages these make up. Files are sorted into runs of the same kind, each run is cut into
 * albums, and the members of an album share a `groupedId`. The count runs the same split, so both
 * results follow the same rules.
 */
import type { OutgoingContent } from '../../global/types';
import { splitIntoChunks } from '../../shared/collections';
import { GIF_MIME_TYPE, SUPPORTED_AUDIO_CONTENT_TYPES, SUPPORTED_MEDIA_CONTENT_TYPES } from '../../shared/constants';
import type { AppAttachment, AppInputReplyInfo } from '../../shared/types';
import type { OutgoingMessage } from './outbox';

const MAX_MEDIA_FILES_FOR_ALBUM = 10;

type AlbumItem = { attachment: AppAttachment; groupedId?: string };

type MessagePart = Pick<
  OutgoingMessage,
  'text' | 'entities' | 'attachment' | 'groupedId' | 'isOneOfSeveral' | 'replyInfo' | 'wasDrafted'
>;

/** In albums, the text belongs to the first file. Otherwise, it is a message of its own before the files. */
export function splitIntoMessages(
  { text, entities, attachments = [], shouldGroupMessages }: OutgoingContent,
  replyInfo?: AppInputReplyInfo,
  threadReplyInfo?: AppInputReplyInfo,
): MessagePart[] {
  // With no file, `attachment` is undefined and the part is plain text. A single file keeps the
  // text as its caption, even if grouping is off.
  if (attachments.length <= 1) return [{ text, entities, attachment: attachments[0], replyInfo }];

  if (shouldGroupMessages) {
    return groupForAlbums(attachments).map((item, index) => ({
      ...item,
      ...(index === 0 && { text, entities }),
      isOneOfSeveral: true,
      replyInfo,
    }));
  }

  // Each message needs a reply info, which assigns it to the thread.
  const parts: MessagePart[] = attachments.map((attachment) => ({
    attachment,
    isOneOfSeveral: true,
    replyInfo: threadReplyInfo,
  }));
  if (text) return [{ text, entities, replyInfo }, ...parts];
  // Without a text message, the first file has to carry the user's own reply. The others keep the
  // thread's reply info.
  parts[0].replyInfo = replyInfo;
  return parts;
}

/** An album counts as one message. */
export function countMessages(content: OutgoingContent) {
  // Files without an album count by their index, a number, which can't equal a string `groupedId`.
  // Twelve grouped photos give two albums and thus 2, while three ungrouped files with text give
  // 4.
  return new Set(splitIntoMessages(content).map(({ groupedId }, index) => groupedId ?? index)).size;
}

/** Consecutive files of the same kind form albums. A single file is sent without an album. */
function groupForAlbums(attachments: readonly AppAttachment[]): AlbumItem[] {
  const now = Date.now();
  return groupAttachmentsByKind(attachments).flatMap((group, groupIndex) =>
    splitIntoChunks(group, MAX_MEDIA_FILES_FOR_ALBUM).flatMap((album, albumIndex) => {
      // Twelve photos and then one document yield ids ending in "00" for ten photos and "01" for
      // two, and none for the document.
      const groupedId = album.length > 1 ? `${now}${groupIndex}${albumIndex}` : undefined;
      return album.map((attachment) => ({ attachment, groupedId }));
    }),
  );
}

function groupAttachmentsByKind(attachments: readonly AppAttachment[]): AppAttachment[][] {
  const groups: AppAttachment[][] = [];
  let lastKind: string | undefined;
  for (const attachment of attachments) {
    const kind = getAttachmentGroupKind(attachment);
    // `lastKind` starts as undefined, which is never a kind, so the first file opens a group
    // before `push` needs one.
    if (kind === lastKind) groups[groups.length - 1].push(attachment);
    else groups.push([attachment]);
    lastKind = kind;
  }
  return groups;
}

/**
 * The order of the checks matters: the wish to send as a file overrides the type, and GIFs are
 * picked out before the general media check so that they form their own groups.
 */
function getAttachmentGroupKind({ mimeType, shouldSendAsFile, voice }: AppAttachment) {
  if (shouldSendAsFile) return 'file';
  if (mimeType === GIF_MIME_TYPE) return 'gif';
  if (SUPPORTED_MEDIA_CONTENT_TYPES.has(mimeType)) return 'media';
  if (SUPPORTED_AUDIO_CONTENT_TYPES.has(mimeType)) return 'audio';
  return voice ? 'voice' : 'file';
}
