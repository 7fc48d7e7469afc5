import type { OutgoingMessage } from '../../../../shared/localMessages/localMessages';
import { ExposedPromise } from '../../../../shared/schedulers';
import type { AppAttachment, AppMessage } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toFileReference } from '../../builders/input/inputObjects';
import { toInputPeer } from '../../builders/input/inputPeers';
import { toProtocolEntity } from '../../builders/input/inputText';
import { invokeRequest, makePerClient } from '../../client';
import { toRandomId } from '../../randomIds';
import { type UploadProgressCallback, uploadAttachment } from './attachments';
import { toDestinationFields } from './destination';
import { handleMultiSendResult, SENDING_OPTIONS } from './sendResults';
import { takeTurn } from './turns';

type AlbumMessage = OutgoingMessage & { groupedId: string; attachment: AppAttachment };

type AlbumItem = {
  localMessage: AppMessage;
  media: Api.InputSingleMedia;
  onProgress?: UploadProgressCallback;
};

type Album = {
  /** How many items are still uploading. */
  openCount: number;
  items: AlbumItem[];
  /** Resolves to whether the server has accepted the album. */
  outcome: ExposedPromise<boolean>;
};

const getPendingAlbums = makePerClient(() => new Map<string, Album>());

/**
 * Uploads an item of an album. The last item that is ready sends the whole album. Rejects
 * if the item's file or the album can't be sent.
 */
export async function sendGroupedMedia(
  localMessage: AppMessage,
  outgoing: AlbumMessage,
  onProgress?: UploadProgressCallback,
) {
  const album = joinAlbum(outgoing.groupedId);
  await takeTurn(outgoing.chat.id, (predecessor) => addToAlbum(album, predecessor, localMessage, outgoing, onProgress));
  if (!(await album.outcome.promise)) throw new Error('The album could not be sent');
}

function joinAlbum(groupedId: string) {
  const pendingAlbums = getPendingAlbums();
  let album = pendingAlbums.get(groupedId);
  if (!album) {
    album = { openCount: 0, items: [], outcome: new ExposedPromise() };
    pendingAlbums.set(groupedId, album);
  }
  album.openCount++;
  return album;
}

async function addToAlbum(
  album: Album,
  predecessor: Promise<unknown> | undefined,
  localMessage: AppMessage,
  outgoing: AlbumMessage,
  onProgress?: UploadProgressCallback,
) {
  const [upload] = await Promise.allSettled([storeMedia(localMessage, outgoing, onProgress), predecessor]);
  album.openCount--;
  if (upload.status === 'fulfilled') {
    const { text = '', entities } = outgoing;
    const media = new Api.InputSingleMedia({
      media: upload.value,
      randomId: toRandomId(outgoing.randomId),
      message: text,
      entities: entities?.map(toProtocolEntity),
    });
    album.items.push({ localMessage, media, onProgress });
  }
  if (!album.openCount) {
    getPendingAlbums().delete(outgoing.groupedId);
    album.outcome.resolve(sendAlbum(album, outgoing));
    await album.outcome.promise;
  }
  if (upload.status === 'rejected') throw upload.reason;
}

/** Uploads an item and stores it on the server, since the request for an album can only refer to stored media. */
async function storeMedia(
  { id: localId }: AppMessage,
  { chat, attachment }: AlbumMessage,
  onProgress?: UploadProgressCallback,
): Promise<Api.TypeInputMedia> {
  const media = await uploadAttachment(attachment, localId, onProgress);
  const { spoiler } = media;
  const peer = toInputPeer(chat);
  const stored = await invokeRequest(new Api.messages.UploadMedia({ peer, media }));

  if (stored instanceof Api.MessageMediaPhoto && stored.photo instanceof Api.Photo) {
    return new Api.InputMediaPhoto({ id: new Api.InputPhoto(toFileReference(stored.photo)), spoiler });
  }
  if (stored instanceof Api.MessageMediaDocument && stored.document instanceof Api.Document) {
    return new Api.InputMediaDocument({ id: new Api.InputDocument(toFileReference(stored.document)), spoiler });
  }
  throw new Error('Failed to upload grouped media');
}

async function sendAlbum({ items }: Album, outgoing: AlbumMessage): Promise<boolean> {
  // The user can remove items while others are still uploading.
  const wantedItems = items.filter(({ onProgress }) => !onProgress?.isCanceled);
  if (!wantedItems.length) return true;

  const answer = await invokeRequest(
    new Api.messages.SendMultiMedia({
      ...toDestinationFields(outgoing),
      multiMedia: wantedItems.map(({ media }) => media),
    }),
    SENDING_OPTIONS,
  );
  if (!answer) return false;

  const localMessages = new Map(wantedItems.map(({ localMessage, media }) => [media.randomId, localMessage]));
  handleMultiSendResult(localMessages, answer);
  return true;
}
