import * as cacheApi from '../../../../shared/cacheStorage';
import { ApiMediaFormat, IS_MEDIA_CACHE_DISABLED } from '../../../../shared/constants';
import { getMediaCacheName, parseMediaHash } from '../../../../shared/media/mediaHash';
import { toHarmlessType } from '../../../../shared/media/mimeTypes';
import { Api, type DownloadedData, type ProgressCallback } from '../../../kordex';
import { toInputPeerFromStore } from '../../builders/input/inputPeers';
import { invokeRequest } from '../../client';
import {
  addEntitiesToLocalDb,
  addMessageToLocalDb,
  addStoryToLocalDb,
  localDb,
  type StoryReference,
} from '../../localDb';
import { isDebugLogEnabled } from '../../log';
import { peerIdOf } from '../../peerIds';
import { checkChannelPts } from '../../updates/manager';
import { downloadMediaFile, type MediaRange } from './mediaSources';

type DownloadedMedia = {
  /** Empty for a progressive download, whose bytes are handed over in `arrayBuffer`. */
  dataBlob: Blob | ArrayBuffer | string;
  arrayBuffer?: ArrayBuffer;
  mimeType?: string;
  fullSize?: number;
};

type MediaRequest = MediaRange & {
  /** The media hash. */
  url: string;
  mediaFormat: ApiMediaFormat;
};

const MEDIA_CACHE_MAX_BYTES = 524_288;

export async function downloadMedia(
  request: MediaRequest,
  progressCallback?: ProgressCallback,
): Promise<DownloadedMedia | undefined> {
  try {
    return await download(request, progressCallback);
  } catch (error) {
    // References to files expire; the object that brought this one brings a new one.
    const isExpired = error instanceof Error && error.message.startsWith('FILE_REFERENCE');
    if (isExpired && (await repairFileReference(request))) return download(request, progressCallback);
    if (isExpired && isDebugLogEnabled()) console.error(`${request.url}: Failed to repair file reference`);
    throw error;
  }
}

async function download(
  { url, mediaFormat, ...options }: MediaRequest,
  progressCallback?: ProgressCallback,
): Promise<DownloadedMedia | undefined> {
  const hash = parseMediaHash(url);
  const file = hash && (await downloadMediaFile(hash, { ...options, progressCallback }));
  if (!file) return undefined;

  const { data, mimeType, fullSize } = file;
  const isSharedWithStore = Boolean(hash.sizeType);
  const dataBlob = await convertData(data, mediaFormat, mimeType, isSharedWithStore);
  if (dataBlob === undefined) return undefined;
  if (mediaFormat === ApiMediaFormat.Progressive) {
    // The service worker answers with it under an address of ours.
    const harmlessType = mimeType && toHarmlessType(mimeType);
    return { dataBlob: '', arrayBuffer: dataBlob as ArrayBuffer, mimeType: harmlessType, fullSize };
  }

  if (!IS_MEDIA_CACHE_DISABLED && !(dataBlob instanceof Blob && dataBlob.size > MEDIA_CACHE_MAX_BYTES)) {
    void cacheApi.save(getMediaCacheName(url), url, dataBlob);
  }
  return { dataBlob, mimeType, fullSize };
}

async function convertData(
  data: DownloadedData,
  format: ApiMediaFormat,
  mimeType: string | undefined,
  isSharedWithStore: boolean,
) {
  if (format === ApiMediaFormat.BlobUrl) return new Blob([data], { type: mimeType });
  if (format === ApiMediaFormat.Text) return new Blob([data]).text();
  // Files too large for memory stay on the disk.
  if (data instanceof Blob) return undefined;
  const isWholeBuffer = data.byteLength === data.buffer.byteLength;
  // A small picture is a part of the stored object, which must not lose its bytes when the buffer is handed over.
  return isWholeBuffer && !isSharedWithStore ? data.buffer : data.slice().buffer;
}

/** Loads the stored object behind a media hash again, and with it fresh references to its files. */
export async function repairFileReference({ url }: { url: string }): Promise<boolean | undefined> {
  const hash = parseMediaHash(url);
  if (!hash) return undefined;

  const { entityType, entityId } = hash;
  if (entityType === 'document') return repairStoryMedia(localDb.documents[entityId]?.storyData);
  if (entityType === 'photo') return repairStoryMedia(localDb.photos[entityId]?.storyData);
  return entityType === 'msg' && repairMessage(localDb.messages[entityId]);
}

async function repairStoryMedia(story: StoryReference | undefined): Promise<boolean> {
  const peer = story && toInputPeerFromStore(story.peerId);
  const answer = peer && (await invokeRequest(new Api.stories.GetStoriesByID({ peer, id: [story.id] })));
  if (!answer) return false;

  addEntitiesToLocalDb(answer.users);
  for (const item of answer.stories) addStoryToLocalDb(item, story.peerId);
  return true;
}

async function repairMessage(stored: Api.Message | Api.MessageService | undefined): Promise<boolean> {
  const answer = stored && (await requestMessage(stored));
  if (!answer || answer instanceof Api.messages.MessagesNotModified) return false;

  const { peerId } = stored;
  if (answer instanceof Api.messages.ChannelMessages && 'channelId' in peerId) {
    checkChannelPts(peerIdOf(peerId.channelId, 'channel'), answer.pts);
  }
  const [message] = answer.messages;
  if (!message || message instanceof Api.MessageEmpty) return false;

  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  addMessageToLocalDb(message);
  return true;
}

function requestMessage({ id, peerId }: Api.Message | Api.MessageService) {
  const ids = [new Api.InputMessageID({ id })];
  if (!('channelId' in peerId)) return invokeRequest(new Api.messages.GetMessages({ id: ids }));

  const { channelId } = peerId;
  const chat = localDb.chats[peerIdOf(channelId, 'channel')];
  const accessHash = (chat instanceof Api.Channel && chat.accessHash) || 0n;
  return invokeRequest(
    new Api.channels.GetMessages({ channel: new Api.InputChannel({ channelId, accessHash }), id: ids }),
  );
}
