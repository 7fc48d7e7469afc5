/*
 * Reads media, file names, sizes and durations from the content of messages and stories, and sorts
 * messages into the tabs of shared media. Most functions depend on content alone and therefore
 * work for both. Where several media are possible, chains of ?? set the priority, and the first
 * one present supplies the value. The filters for shared media share the table CONTENT_TESTS,
 * which maps each tab to a test for one message.
 */
import { CAN_PLAY_OPUS } from '../../framework';
import type {
  AppAttachMenuPeerType,
  AppDimensions,
  AppMessage,
  AppMessageContent,
  AppPhoto,
  AppSticker,
} from '../../shared/types';
import type { SharedMediaType } from '../types';
import { getMessageKey } from './keys';
import { isMessageLocal } from './messages';
import { matchLinkInMessageText } from './messageText';

/** A message or a story. Both have the same types of content. */
export type WithContent = {
  content: AppMessageContent;
};

export function getMessageContent({ content }: WithContent) {
  return content;
}

export function getMessagePhoto({ content }: WithContent) {
  return content.photo;
}

export function getMessageVideo({ content }: WithContent) {
  return content.video;
}

export function getMessageRoundVideo({ content }: WithContent) {
  return content.video?.isRound ? content.video : undefined;
}

export function getMessageAction({ content }: WithContent) {
  return content.action;
}

/**
 * Other actions can have a photo too, so the type must be checked before the photo is taken as a
 * suggestion.
 */
export function getMessageSuggestedProfilePhoto({ content }: WithContent) {
  return content.action?.type === 'suggestProfilePhoto' ? content.action.photo : undefined;
}

export function getMessageAudio({ content }: WithContent) {
  return content.audio;
}

export function getMessageVoice({ content }: WithContent) {
  return content.voice;
}

export function getMessageSticker({ content }: WithContent) {
  return content.sticker;
}

export function getMessageDocument({ content }: WithContent) {
  return content.document;
}

export function isDocumentPhoto({ content }: WithContent) {
  return content.document?.mediaType === 'photo';
}

export function isMessageDocumentVideo({ content }: WithContent) {
  return content.document?.mediaType === 'video';
}

export function getMessageContact({ content }: WithContent) {
  return content.contact;
}

export function getMessagePoll({ content }: WithContent) {
  return content.poll;
}

export function getMessageInvoice({ content }: WithContent) {
  return content.invoice;
}

export function getMessageLocation({ content }: WithContent) {
  return content.location;
}

export function getMessageWebPage({ content }: WithContent) {
  return content.webPage;
}

export function getMessageWebPagePhoto({ content }: WithContent) {
  return content.webPage?.photo;
}

export function getMessageWebPageVideo({ content }: WithContent) {
  return content.webPage?.video;
}

/**
 * Web pages, invoices and locations do not count as media here.
 */
export function hasMessageMedia({ content }: WithContent) {
  const { photo, video, document, sticker, contact, poll, action, audio, voice } = content;
  return Boolean(photo || video || document || sticker || contact || poll || action || audio || voice);
}

/**
 * The first medium present decides. If it has no thumbnail, the result is undefined, even if a
 * later one has a thumbnail.
 */
export function getMessageMediaThumbDataUri({ content }: WithContent) {
  const { photo, video, document, sticker, webPage, invoice } = content;
  const media = photo ?? video ?? document ?? sticker ?? webPage?.photo ?? webPage?.video ?? invoice?.extendedMedia;
  return media?.thumbnail?.dataUri;
}

/**
 * Extended media of an invoice counts as hidden without a flag of its own.
 */
export function hasMessageMediaSpoiler({ content: { invoice, photo, video } }: WithContent) {
  return Boolean(invoice?.extendedMedia || (photo ?? video)?.isSpoiler);
}

/**
 * For a document, this is the URL of its preview and not of the file.
 */
export function getMessageLocalBlobUrl({ content: { photo, video, document } }: WithContent) {
  return (photo ?? video)?.blobUrl ?? document?.previewBlobUrl;
}

export function getMessageMediaFilename({ content, date }: Pick<AppMessage, 'content' | 'date'>) {
  const { photo, video, document, webPage } = content;
  // The name is built from the date of the message: 1700000000 gives photo1700000000.jpeg.
  if (photo ?? webPage?.photo) return `photo${date}.jpeg`;
  return (video ?? webPage?.video ?? document)?.fileName;
}

/** Returns the file name for downloads. */
export function getMessageContentFilename(message: AppMessage) {
  const { content } = message;
  // A web page replaces the content as the source of these three media, so the message's own
  // fields are not consulted for them.
  const { video, photo, document } = content.webPage ?? content;

  const fileName = (document ?? video)?.fileName;
  // An empty name is skipped like a missing one, and a name is built below.
  if (fileName) return fileName;
  if (content.sticker) return `${content.sticker.id}.${getStickerExtension(content.sticker)}`;
  if (content.audio) return content.audio.fileName;

  // The suffix keeps a scheduled message apart from a sent one with the same key. A scheduled
  // photo with key msg5-15 is saved as msg5-15_scheduled.jpg.
  const baseName = `${getMessageKey(message)}${message.isScheduled ? '_scheduled' : ''}`;
  if (photo) return `${baseName}.jpg`;
  if (content.voice) return `${baseName}.${CAN_PLAY_OPUS ? 'ogg' : 'wav'}`;
  return baseName;
}

export function getMessageFileSize({ content: { video, webPage, document } }: WithContent) {
  return (video ?? webPage?.video ?? document)?.size;
}

export function getMessageMediaDuration({ content: { audio, voice, video, webPage } }: WithContent) {
  return (audio ?? voice ?? video ?? webPage?.video)?.duration;
}

/**
 * Falls back from z to y, then to the preview sizes x, m and s, and at last to the thumbnail. The
 * result is undefined if the photo has none of them.
 */
export function getPhotoFullSize(photo: AppPhoto) {
  return findPhotoSize(photo, 'z', 'y') ?? getPhotoPreviewSize(photo);
}

export function getPhotoPreviewSize(photo: AppPhoto) {
  return findPhotoSize(photo, 'x', 'm', 's') ?? photo.thumbnail;
}

/**
 * A width or height of 0 counts as unknown, which protects callers that divide by it.
 */
export function getKnownDimensions(media: Partial<AppDimensions>): AppDimensions | undefined {
  return media.width && media.height ? (media as AppDimensions) : undefined;
}

/**
 * A local message counts as uploading, and so as transferring, whether or not the caller reports
 * any loading. Unknown progress becomes 0.
 */
export function getMediaTransferState(message: AppMessage, progress?: number, isLoadingOrDownloading = false) {
  const isUploading = isMessageLocal(message);
  return { isUploading, isTransferring: isUploading || isLoadingOrDownloading, transferProgress: progress ?? 0 };
}

/** Returns the ids of the messages that belong on one tab of the chat's shared media. */
export function getMessageContentIds(
  messagesById: Record<number, AppMessage>,
  ids: readonly number[],
  type: SharedMediaType | 'inlineMedia',
) {
  // CONTENT_TESTS is a constant defined further down. It is ready when this function is called,
  // but not while the module is still loading above it.
  const belongs = CONTENT_TESTS[type];
  return ids.filter((id) => {
    // The cast admits that an id may have no loaded message. Such ids are dropped, and the others
    // keep their order.
    const message = messagesById[id] as AppMessage | undefined;
    return message && belongs(message);
  });
}

/** Returns the messages whose media can be opened one after another in the media viewer. */
export function getMediaMessageIds(
  messagesById: Record<number, AppMessage>,
  ids: readonly number[],
  isMediaOnly = false,
) {
  return getMessageContentIds(messagesById, ids, isMediaOnly ? 'media' : 'inlineMedia');
}

/**
 * Only 'groups' has a different name as a peer type. Unknown filters give undefined.
 */
export function getPeerTypeFromFilterType(type: string): AppAttachMenuPeerType | undefined {
  switch (type) {
    case 'channels':
    case 'chats':
    case 'users':
    case 'bots':
      return type;
    case 'groups':
      return 'chats';
    default:
      return undefined;
  }
}

const CONTENT_TESTS: Record<SharedMediaType | 'inlineMedia', (message: AppMessage) => boolean> = {
  media: isPhotoOrPlainVideo,
  // Also accepts photos and videos sent as files, which the 'media' tab leaves to 'documents'.
  inlineMedia: (message) => isPhotoOrPlainVideo(message) || isDocumentPhoto(message) || isMessageDocumentVideo(message),
  documents: ({ content }) => Boolean(content.document),
  // A link counts even if the message has no web page preview.
  links: (message) => Boolean(message.content.webPage || matchLinkInMessageText(message)),
  audio: ({ content }) => Boolean(content.audio),
  // Round videos are listed with voice messages. isPhotoOrPlainVideo excludes them, so they do not
  // appear under 'media' as well.
  voice: ({ content }) => Boolean(content.voice || content.video?.isRound),
};

function isPhotoOrPlainVideo({ content: { photo, video } }: WithContent) {
  return Boolean(photo || (video && !video.isRound && !video.isGif));
}

function findPhotoSize({ sizes }: AppPhoto, ...types: string[]) {
  // The order of the arguments sets the preference, not the order in sizes. With sizes x and y and
  // the wanted types z and y, the lookup gives undefined and y, and find(Boolean) returns y.
  return types.map((wanted) => sizes.find(({ type }) => type === wanted)).find(Boolean);
}

function getStickerExtension({ isLottie, isVideo }: AppSticker) {
  if (isLottie) return 'vxs';
  return isVideo ? 'webm' : 'webp';
}
