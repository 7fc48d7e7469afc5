/*
 * Gets fresh file references by asking the server again for the place where a file was seen: a
 * message, a story, a user's photos, a sticker set or a list of documents. The answers go into
 * `localDb`, and callers get little more than a yes or no, so they have to read the store again
 * afterwards. For documents and profile photos, success means that the store holds another object
 * than before. For messages, the answer is compared with the expected file before anything is
 * stored.
 */
import { type MediaHashParts, parseMediaHash } from '../../../../shared/media/mediaHash';
import { Api, type TlRequest } from '../../../kordex';
import { type PeerReference, toInputPeerFromStore, toInputUser } from '../../builders/input/inputPeers';
import { invokeRequest, makePerClient } from '../../client';
import {
  addDocumentToLocalDb,
  addEntitiesToLocalDb,
  addMessageToLocalDb,
  addPhotoToLocalDb,
  addStoryToLocalDb,
  findAccessHash,
  type LocalDb,
  localDb,
  type StoryReference,
  withBoughtMedia,
} from '../../localDb';
import { peerIdOfPeer } from '../../peerIds';
import { checkChannelPts } from '../../updates/manager';
import { makeMessageRequest } from '../messages/messageRequest';

/**
 * Entity types whose ids are keys of `localDb.documents`. Types that no branch of
 * `repairFileReference` covers, such as avatars, end with `false` and without a request.
 */
const DOCUMENT_KINDS = ['document', 'sticker', 'gif', 'wallpaper'];
const USER_PHOTOS_LIMIT = 40;

/** Loads the stored object behind a media hash again, since that brings fresh file references. */
export async function repairFileReference({ url }: { url: string }): Promise<boolean | undefined> {
  const hash = parseMediaHash(url);
  if (!hash) return undefined;

  const { entityType, entityId } = hash;
  if (entityType === 'msg') return repairMessage(localDb.messages[entityId]);
  if (entityType === 'photo' || entityType === 'videoAvatar') return repairPhoto(localDb.photos[entityId]);
  return DOCUMENT_KINDS.includes(entityType) && repairDocument(entityId);
}

/** Puts a fresh file reference into a request that names a file on the server. */
export async function renewReferenceIn(request: TlRequest): Promise<boolean> {
  const { id, media } = request as { id?: unknown; media?: { id?: unknown } };
  // The file is named either by the request itself or by its `media`. The first one that is a
  // photo or document decides the result, and a request without any gives `false`.
  for (const named of [id, media?.id]) {
    const isPhoto = named instanceof Api.InputPhoto;
    if (!isPhoto && !(named instanceof Api.InputDocument)) continue;

    const key = named.id.toString();
    if (!(await (isPhoto ? repairPhoto(localDb.photos[key]) : repairDocument(key)))) return false;
    // Read from the store only now, because the repair replaces the entry and an object fetched
    // earlier would still have the old reference. The request is changed in place, so the caller
    // can send the same object again.
    named.fileReference = (isPhoto ? localDb.photos : localDb.documents)[key].fileReference;
    return true;
  }
  return false;
}

/**
 * The origin noted on the photo decides where to look: its story first, then its user's profile
 * photos. A photo with neither is searched for in the stored messages.
 */
async function repairPhoto(photo: LocalDb['photos'][string] | undefined): Promise<boolean> {
  if (!photo) return false;
  const { id, storyData, userId } = photo;
  if (storyData) return repairStoryMedia(storyData);
  if (!userId) return repairMessage(findMessageWith(id));

  await loadUserPhotos({ id: userId, accessHash: findAccessHash(userId) });
  // Storing a photo again replaces its entry, so an unchanged object means that the answer didn't
  // contain it. That happens to a photo that is not among the `USER_PHOTOS_LIMIT` latest ones.
  return localDb.photos[id.toString()] !== photo;
}

/** Loads the latest profile photos of a user. */
export async function loadUserPhotos(user: PeerReference) {
  const userId = toInputUser(user);
  const answer = await invokeRequest(
    new Api.photos.GetUserPhotos({ userId, offset: 0, maxId: 0n, limit: USER_PHOTOS_LIMIT }),
  );
  // Without an answer, nothing is stored, and the caller gets the empty answer back.
  for (const photo of answer?.photos ?? []) addPhotoToLocalDb(photo, user.id);
  return answer;
}

async function repairDocument(id: string): Promise<boolean> {
  const document = localDb.documents[id];
  if (!document) return false;
  if (document.storyData) return repairStoryMedia(document.storyData);

  // One place is asked at a time, and the first that replaces the stored object ends the search,
  // which saves the remaining requests. The results of the requests themselves don't matter here.
  for (const look of listPlaces(document)) {
    await look();
    if (localDb.documents[id] !== document) return true;
  }
  return false;
}

/** Returns the requests that may bring the document again. Requesting a sticker set also renews its other stickers. */
function listPlaces({ id, attributes, mimeType }: Api.Document) {
  // The order is the order of the attempts: `unshift` puts a more specific place before the
  // message, `push` a long general list after it. A custom emoji with a sticker set gives the set,
  // then the emoji request, then the message.
  const places: (() => Promise<unknown>)[] = [() => repairMessage(findMessageWith(id))];
  if (mimeType.startsWith('image/')) places.push(() => loadDocuments(new Api.account.GetWallPapers({ hash: 0n })));

  for (const attribute of attributes) {
    if (attribute instanceof Api.DocumentAttributeAnimated) {
      places.push(() => loadDocuments(new Api.messages.GetSavedGifs({ hash: 0n })));
    } else if (attribute instanceof Api.DocumentAttributeCustomEmoji) {
      places.unshift(() => loadDocuments(new Api.messages.GetCustomEmojiDocuments({ documentId: [id] })));
    }
    if (!('stickerset' in attribute) || attribute.stickerset instanceof Api.InputStickerSetEmpty) continue;
    const { stickerset } = attribute;
    places.unshift(() => loadDocuments(new Api.messages.GetStickerSet({ stickerset, hash: 0 })));
  }
  return places;
}

/**
 * Holds only requests that are still running. Finished ones are removed, so a later repair asks
 * the server again instead of getting an old result.
 */
const getRunningLoads = makePerClient(() => new Map<string, Promise<void>>());

/** If several documents need the same request at once, it is sent only once. */
function loadDocuments(request: TlRequest): Promise<void> {
  const loads = getRunningLoads();
  // The serialized request is the key, so two separately made objects with the same type and
  // parameters share one load.
  const key = request.getBytes().join();
  // `finally` runs its callback asynchronously, thus after the `set` below, and also after a
  // failure. The entry can't be left behind.
  const load = loads.get(key) ?? storeDocuments(request).finally(() => loads.delete(key));
  loads.set(key, load);
  return load;
}

async function storeDocuments(request: TlRequest): Promise<void> {
  const answer = await invokeRequest(request, { shouldIgnoreErrors: true });
  // If no answer came, the list is empty and the store stays as it was. `repairDocument` notices
  // this and goes on to the next place.
  for (const document of listDocuments(answer)) addDocumentToLocalDb(document);
}

function listDocuments(answer: unknown): Api.TypeDocument[] {
  // Custom emoji come as a bare array, the other kinds in a wrapper. Anything else, also a missing
  // answer, counts as no documents.
  if (Array.isArray(answer)) return answer;
  if (answer instanceof Api.messages.StickerSet) return answer.documents;
  if (answer instanceof Api.messages.SavedGifs) return answer.gifs;
  if (!(answer instanceof Api.account.WallPapers)) return [];
  return answer.wallpapers.flatMap((wallpaper) => ('document' in wallpaper ? wallpaper.document : []));
}

function findMessageWith(fileId: bigint) {
  // Goes through all stored messages and takes the first match. The ids are bigints, which
  // `includes` compares by value.
  return Object.values(localDb.messages).find((message) => listFileIds(message).includes(fileId));
}

/** The ids of the photo or document in a message, also in its link preview or service action. */
export function listFileIds(message: Api.Message | Api.MessageService): bigint[] {
  const media = message instanceof Api.Message ? withBoughtMedia(message).media : message.action;
  const owner = media instanceof Api.MessageMediaWebPage ? media.webpage : media;
  const photo = owner && 'photo' in owner ? owner.photo : undefined;
  const document = owner && 'document' in owner ? owner.document : undefined;
  // With both a photo and a document, the photo's id comes first, and `repairMessage` uses only
  // the first one.
  return [photo, document].flatMap((file) => (file && 'id' in file ? file.id : []));
}

async function repairStoryMedia(story: StoryReference): Promise<boolean> {
  const peer = toInputPeerFromStore(story.peerId);
  // If the store doesn't know the peer, no request is sent and the repair fails.
  const answer = peer && (await invokeRequest(new Api.stories.GetStoriesByID({ peer, id: [story.id] })));
  if (!answer) return false;

  addEntitiesToLocalDb(answer.users);
  for (const item of answer.stories) addStoryToLocalDb(item, story.peerId);
  return true;
}

async function repairMessage(stored: Api.Message | Api.MessageService | undefined): Promise<boolean> {
  if (!stored) return false;
  return loadMessage(peerIdOfPeer(stored.peerId), stored.id, listFileIds(stored)[0]);
}

/** Loads a message that the page has in its cache, but that this worker has not seen yet. */
export async function loadMissingMessage({ entityId, fileId }: MediaHashParts): Promise<void> {
  // The last hyphen separates the two ids, since a chat id can start with one itself:
  // `-1001234567890-55` gives chat `-1001234567890` and message `55`. Without a match, all parts
  // are `undefined` and nothing is loaded.
  const [, chatId, id] = /^(-?\d+)-(\d+)$/.exec(entityId) ?? [];
  // Ids with a fraction belong to local messages, which the server doesn't know.
  if (id && fileId) await loadMessage(chatId, Number(id), BigInt(fileId));
}

async function loadMessage(chatId: string, id: number, fileId: bigint | undefined): Promise<boolean> {
  const request = makeMessageRequest({ id: chatId, accessHash: findAccessHash(chatId) }, id);
  const answer = await invokeRequest(request, { shouldIgnoreErrors: true });
  if (!answer || answer instanceof Api.messages.MessagesNotModified) return false;

  if (answer instanceof Api.messages.ChannelMessages) checkChannelPts(chatId, answer.pts);
  const [message] = answer.messages;
  if (!message || message instanceof Api.MessageEmpty) return false;
  // A scheduled message can have the same id as an old one in its chat, so the ids of the files are compared.
  const fileIds = listFileIds(message);
  // A message that should have a file must still contain it, and one without a known file must
  // have none. If file 7 was replaced by 9 in an edit, the result is `false`. This has to come
  // before storing, or the wrong message would overwrite the old one.
  if (fileId ? !fileIds.includes(fileId) : fileIds.length) return false;

  addEntitiesToLocalDb([...answer.users, ...answer.chats]);
  addMessageToLocalDb(message);
  return true;
}
