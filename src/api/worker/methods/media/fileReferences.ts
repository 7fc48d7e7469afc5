import { parseMediaHash } from '../../../../shared/media/mediaHash';
import { Api, type TlRequest } from '../../../kordex';
import { toInputPeerFromStore } from '../../builders/input/inputPeers';
import { invokeRequest, makePerClient } from '../../client';
import {
  addDocumentToLocalDb,
  addEntitiesToLocalDb,
  addMessageToLocalDb,
  addStoryToLocalDb,
  localDb,
  type StoryReference,
} from '../../localDb';
import { peerIdOf } from '../../peerIds';
import { checkChannelPts } from '../../updates/manager';

const DOCUMENT_KINDS = ['document', 'sticker', 'gif', 'wallpaper'];

/** Loads the stored object behind a media hash again, and with it fresh references to its files. */
export async function repairFileReference({ url }: { url: string }): Promise<boolean | undefined> {
  const hash = parseMediaHash(url);
  if (!hash) return undefined;

  const { entityType, entityId } = hash;
  if (entityType === 'msg') return repairMessage(localDb.messages[entityId]);
  if (entityType === 'photo') return repairStoryMedia(localDb.photos[entityId]?.storyData);
  return DOCUMENT_KINDS.includes(entityType) && repairDocument(entityId);
}

/** For a request that sends or keeps a document that the server has: puts a fresh reference into it. */
export async function renewReferenceIn(request: TlRequest): Promise<boolean> {
  const { id, media } = request as { id?: unknown; media?: { id?: unknown } };
  const named = [id, media?.id].find((value) => value instanceof Api.InputDocument);
  if (!named || !(await repairDocument(named.id.toString()))) return false;

  named.fileReference = localDb.documents[named.id.toString()].fileReference;
  return true;
}

async function repairDocument(id: string): Promise<boolean> {
  const document = localDb.documents[id];
  if (!document) return false;
  if (document.storyData) return repairStoryMedia(document.storyData);

  const isRenewed = () => localDb.documents[id] !== document;
  for (const request of listSources(document)) {
    for (const found of await loadDocuments(request)) addDocumentToLocalDb(found);
    if (isRenewed()) return true;
  }
  await repairMessage(findMessageWith(document));
  return isRenewed();
}

type Source =
  | Api.messages.GetStickerSet
  | Api.messages.GetCustomEmojiDocuments
  | Api.messages.GetSavedGifs
  | Api.account.GetWallPapers;

/** Where the server may have it, apart from messages. */
function listSources({ id, attributes, mimeType }: Api.Document): Source[] {
  const sources = attributes.flatMap((attribute): Source[] => {
    if (attribute instanceof Api.DocumentAttributeAnimated) return [new Api.messages.GetSavedGifs({ hash: 0n })];
    if (!('stickerset' in attribute)) return [];

    const { stickerset } = attribute;
    const isInSet = !(stickerset instanceof Api.InputStickerSetEmpty);
    const isEmoji = attribute instanceof Api.DocumentAttributeCustomEmoji;
    return [
      ...(isInSet ? [new Api.messages.GetStickerSet({ stickerset, hash: 0 })] : []),
      ...(isEmoji ? [new Api.messages.GetCustomEmojiDocuments({ documentId: [id] })] : []),
    ];
  });
  return !sources.length && mimeType.startsWith('image/') ? [new Api.account.GetWallPapers({ hash: 0n })] : sources;
}

const getRunningLoads = makePerClient(() => new Map<string, Promise<Api.TypeDocument[]>>());

/** All stickers of a set expire at once, and one answer renews them all. */
async function loadDocuments(request: Source): Promise<Api.TypeDocument[]> {
  const loads = getRunningLoads();
  const key = request.getBytes().join();
  const load = loads.get(key) ?? invokeRequest(request, { shouldIgnoreErrors: true }).then(listDocuments);
  loads.set(key, load);
  try {
    return await load;
  } finally {
    loads.delete(key);
  }
}

function listDocuments(answer: unknown): Api.TypeDocument[] {
  if (Array.isArray(answer)) return answer;
  if (answer instanceof Api.messages.StickerSet) return answer.documents;
  if (answer instanceof Api.messages.SavedGifs) return answer.gifs;
  if (!(answer instanceof Api.account.WallPapers)) return [];
  return answer.wallpapers.flatMap((wallpaper) => ('document' in wallpaper ? wallpaper.document : []));
}

function findMessageWith({ id }: Api.Document) {
  return Object.values(localDb.messages).find((message) => {
    const media = message instanceof Api.Message ? message.media : undefined;
    return media instanceof Api.MessageMediaDocument && media.document?.id === id;
  });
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
