/*
 * Decides whether a message belongs in a filtered list. Filters that do not depend on a file are
 * answered first; for the rest the media is reduced to one kind, which is compared with what the
 * filter asks for.
 */
import { Api } from '../../schema';
import { isPinnedFor } from '../../views/messageViews';
import type { MessageRow } from '../../world/types';

/** Tells whether a message belongs to a kind of shared media or search results. */
export function matchesFilter(viewerId: bigint, message: MessageRow, filter: Api.TypeMessagesFilter): boolean {
  const { media, action, entities } = message;
  if (filter instanceof Api.InputMessagesFilterEmpty) return true;
  if (filter instanceof Api.InputMessagesFilterPinned) return isPinnedFor(viewerId, message);
  if (filter instanceof Api.InputMessagesFilterChatPhotos) return action instanceof Api.MessageActionChatEditPhoto;
  if (filter instanceof Api.InputMessagesFilterUrl) {
    // Matches bare links as well as links hidden behind other words.
    return Boolean(entities?.some((entity) => /^MessageEntity(Text)?Url$/.test(entity.className)));
  }

  // Photos share a kind with ordinary videos, because one filter shows both.
  const kind = media instanceof Api.MessageMediaPhoto ? 'media' : kindOfDocument(media);
  if (filter instanceof Api.InputMessagesFilterPhotoVideo) return kind === 'media';
  if (filter instanceof Api.InputMessagesFilterMusic) return kind === 'music';
  if (filter instanceof Api.InputMessagesFilterRoundVoice) return kind === 'voice';
  // Filters not named above are treated as asking for files. A message without media has no kind
  // and matches none of these.
  return kind === 'file';
}

function kindOfDocument(media?: Api.TypeMessageMedia): 'media' | 'music' | 'voice' | 'file' | undefined {
  if (!(media instanceof Api.MessageMediaDocument) || !(media.document instanceof Api.Document)) return undefined;
  const { attributes } = media.document;
  // GIFs and video stickers are videos as well, but are no results when somebody looks for videos.
  if (
    attributes.some(
      (one) => one instanceof Api.DocumentAttributeAnimated || one instanceof Api.DocumentAttributeSticker,
    )
  ) {
    return undefined;
  }
  // The first audio or video attribute decides. Round videos count as voice, and a document with
  // neither attribute is a plain file.
  for (const attribute of attributes) {
    if (attribute instanceof Api.DocumentAttributeAudio) return attribute.voice ? 'voice' : 'music';
    if (attribute instanceof Api.DocumentAttributeVideo) return attribute.roundMessage ? 'voice' : 'media';
  }
  return 'file';
}
