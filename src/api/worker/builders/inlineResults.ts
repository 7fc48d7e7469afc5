/*
 * Converts an inline bot's result into a record for the page and stores its media or web thumbnail
 * on the way.
 */
import type { AppInlineBotResult } from '../../../shared/types';
import { Api } from '../../kordex';
import { addDocumentToLocalDb, addPhotoToLocalDb, localDb } from '../localDb';
import { toAppPhoto, toAppSticker, toAppStrippedThumbnail, toAppVideo } from './media';
import { toAppWebDocument } from './messages/messageContent';

/** Also stores the result's media, so that it can be shown after the result has been sent. */
export function takeInlineResult(result: Api.TypeBotInlineResult, queryId: string): AppInlineBotResult {
  const { id, type, title, description } = result;
  const common = { id, queryId, type, title, description };

  if (result instanceof Api.BotInlineMediaResult) {
    const { photo, document } = result;
    addPhotoToLocalDb(photo);
    addDocumentToLocalDb(document);
    // The instanceof checks leave out missing and empty media, so the record may have neither a
    // photo nor a document's fields.
    return {
      ...common,
      ...(photo instanceof Api.Photo && { photo: toAppPhoto(photo) }),
      ...(document instanceof Api.Document && toMediaFields(type, document)),
    };
  }

  const { url, thumb } = result;
  // The URL is the key, so a later lookup needs the same URL that the thumbnail came with.
  if (thumb) localDb.webDocuments[thumb.url] = thumb;
  return { ...common, url, webThumbnail: toAppWebDocument(thumb) };
}

function toMediaFields(type: string, document: Api.Document): Partial<AppInlineBotResult> {
  if (type === 'sticker') return { sticker: toAppSticker(document) };
  if (type === 'gif') return { gif: toAppVideo(document) };
  // A video gives just a still thumbnail, and the remaining types add no media field.
  return type === 'video' ? { thumbnail: toAppStrippedThumbnail(document.thumbs) } : {};
}
