import { RECORDS_CHANNEL_NAME } from '../../shared/constants';
import { throttle } from '../../shared/schedulers';
import { Api, findClass } from '../kordex';
import { messagePeerIdOf, peerIdOf } from './peerIds';
import { plainFieldsOf } from './plainFields';

/** Names the story that a photo or document came from, so that its file reference can be renewed. */
export type StoryReference = { id: number; peerId: string };

type StoryMedia<Media> = Media & { storyData?: StoryReference };

/**
 * The protocol objects that later requests name again. The page keeps records with ids only; access hashes and file
 * references stay here.
 */
export type LocalDb = {
  localMessages: Record<string, never>;
  chats: Record<string, Api.Chat | Api.Channel>;
  users: Record<string, Api.User>;
  messages: Record<string, Api.Message | Api.MessageService>;
  documents: Record<string, StoryMedia<Api.Document>>;
  stickerSets: Record<string, Api.StickerSet>;
  /** Those that people show of themselves with their ids, for the same reason. */
  photos: Record<string, StoryMedia<Api.Photo> & { userId?: string }>;
  webDocuments: Record<string, Api.TypeWebDocument>;
  stories: Record<string, never>;
  /** Empty until the server has told its state. */
  commonBoxState: { seq?: number; date?: number; pts?: number; qts?: number };
  channelPtsById: Record<string, number>;
};

type TableName = keyof LocalDb;

export type LocalDbChange = { name: TableName; prop: string; value: unknown };

export type LocalDbMessage =
  { type: 'localDbUpdate'; batchedUpdates: LocalDbChange[] } | { type: 'localDbUpdateFull'; localDb: LocalDb };

const TABLE_NAMES: readonly TableName[] = [
  'localMessages',
  'chats',
  'users',
  'messages',
  'documents',
  'stickerSets',
  'photos',
  'webDocuments',
  'stories',
  'commonBoxState',
  'channelPtsById',
];
const MIRROR_THROTTLE_MS = 100;

const mirrorChannel = 'BroadcastChannel' in globalThis ? new BroadcastChannel(RECORDS_CHANNEL_NAME) : undefined;
/** Other tabs ask for the whole store before they follow its changes. Until then nobody would hear of them. */
let isMirrored = false;
let pendingChanges: LocalDbChange[] = [];

const mirrorChanges = throttle(() => {
  if (!pendingChanges.length) return;
  postToMirrors({ type: 'localDbUpdate', batchedUpdates: pendingChanges });
  pendingChanges = [];
}, MIRROR_THROTTLE_MS);

function postToMirrors(message: LocalDbMessage) {
  mirrorChannel?.postMessage(message);
}

/** The live store. */
export const localDb = buildLocalDb();

/** Of users and channels that the page knew before this worker was told of anybody. */
let hashesOfPage: Readonly<Record<string, string>> = {};

export function storeHashesOfPage(accessHashes: typeof hashesOfPage = {}) {
  hashesOfPage = accessHashes;
}

/** With it requests can name a user or channel. Basic groups have none and need none. */
export function findAccessHash(peerId: string): string | undefined {
  const entity = localDb.users[peerId] ?? localDb.chats[peerId];
  const stored = entity && 'accessHash' in entity ? entity.accessHash : undefined;
  return stored?.toString() ?? hashesOfPage[peerId];
}

/** Empties the store, or starts it from the copy that another tab kept. */
export function refillLocalDb(snapshot?: Partial<LocalDb>) {
  // Changes of the tables that go now must not reach a copy that has been emptied.
  pendingChanges = [];
  Object.assign(localDb, buildLocalDb(snapshot));
  storeHashesOfPage();
}

function buildLocalDb(snapshot: Partial<LocalDb> = {}): LocalDb {
  return Object.fromEntries(
    TABLE_NAMES.map((name) => {
      const table: Record<string, unknown> = {};
      for (const [key, value] of Object.entries(snapshot[name] ?? {})) table[key] = reviveStoredObject(value);
      return [name, isMirrored ? recordChanges(name, table) : table];
    }),
  ) as LocalDb;
}

function recordChanges(name: TableName, table: Record<string, unknown>) {
  return new Proxy(table, {
    set(target, prop, value) {
      pendingChanges.push({ name, prop: String(prop), value });
      mirrorChanges();
      return Reflect.set(target, prop, value);
    },
  });
}

/** For tabs that begin to keep a copy. From now on they also hear of every change. */
export function broadcastLocalDbUpdateFull() {
  if (!mirrorChannel) return;
  if (!isMirrored) {
    isMirrored = true;
    const recorders = TABLE_NAMES.map((name) => [name, recordChanges(name, localDb[name])]);
    Object.assign(localDb, Object.fromEntries(recorders));
  }
  postAllTables();
}

/** The copies of other tabs are emptied with it: the next account must not start from them. */
export function clearLocalDb() {
  refillLocalDb();
  postAllTables();
}

function postAllTables() {
  const copies = TABLE_NAMES.map((name) => [name, { ...localDb[name] }]);
  postToMirrors({ type: 'localDbUpdateFull', localDb: Object.fromEntries(copies) as LocalDb });
}

/** A structured copy keeps the fields of protocol objects and loses their classes. */
function reviveStoredObject(value: unknown): unknown {
  if (!value || typeof value !== 'object' || value instanceof Uint8Array) return value;
  if (Array.isArray(value)) return value.map(reviveStoredObject);

  const record = value as Record<string, unknown>;
  if (!('CONSTRUCTOR_ID' in record)) {
    const keys = Object.keys(record);
    return keys.length === 1 && keys[0] === 'value' ? BigInt(record.value as string) : value;
  }

  // Copied as a whole: members added one by one would make every object of a large store slow and big.
  const revived: Record<string, unknown> = { __proto__: getPrototype(record.className as string), ...record };
  for (const name of Object.keys(record)) {
    if (typeof record[name] === 'object') revived[name] = reviveStoredObject(record[name]);
  }
  return revived;
}

const prototypes = new Map<string, object>();

function getPrototype(className: string): object {
  const known = prototypes.get(className);
  if (known) return known;
  const found = findClass(className)?.prototype;
  if (!found) throw new Error(`The stored object is of an unknown class: ${className}`);
  prototypes.set(className, found);
  return found;
}

function isMin(entity: object | undefined) {
  return Boolean(entity && 'min' in entity && entity.min);
}

/** A reduced copy carries no access hash, so it never replaces a full one. */
function storeUnlessReduced<Entity extends object>(table: Record<string, Entity>, id: string, entity: Entity) {
  const stored = table[id];
  if (stored && !isMin(stored) && isMin(entity)) return;
  table[id] = entity;
}

export function addUserToLocalDb(user: Api.User) {
  storeUnlessReduced(localDb.users, peerIdOf(user.id, 'user'), user);
}

export function addEntitiesToLocalDb(entities: readonly (Api.TypeUser | Api.TypeChat)[]) {
  for (const entity of entities) {
    if (entity instanceof Api.User) addUserToLocalDb(entity);
    else if (entity instanceof Api.Chat) storeUnlessReduced(localDb.chats, peerIdOf(entity.id, 'chat'), entity);
    else if (entity instanceof Api.Channel) storeUnlessReduced(localDb.chats, peerIdOf(entity.id, 'channel'), entity);
  }
}

export function addPhotoToLocalDb(photo: Api.TypePhoto | undefined, userId?: string) {
  if (photo instanceof Api.Photo) localDb.photos[photo.id.toString()] = Object.assign(photo, userId && { userId });
}

export function addDocumentToLocalDb(document: Api.TypeDocument | undefined) {
  if (document instanceof Api.Document) localDb.documents[document.id.toString()] = document;
}

export function addMessageToLocalDb(message: Api.Message | Api.MessageService) {
  const key = `${messagePeerIdOf(message)}-${message.id}`;
  if (message instanceof Api.MessageService) {
    localDb.messages[key] = message;
    if ('photo' in message.action) addPhotoToLocalDb(message.action.photo);
    return;
  }

  const stored = withBoughtMedia(message);
  localDb.messages[key] = stored;
  if (stored.media) addMediaToLocalDb(stored.media);
  if (message.replyTo instanceof Api.MessageReplyHeader && message.replyTo.replyMedia) {
    addMediaToLocalDb(message.replyTo.replyMedia);
  }
}

/** What was bought takes the place of the invoice. */
export function withBoughtMedia(message: Api.Message) {
  const { media } = message;
  return media instanceof Api.MessageMediaInvoice && media.extendedMedia instanceof Api.MessageExtendedMedia
    ? new Api.Message({ ...plainFieldsOf(message), media: media.extendedMedia.media })
    : message;
}

function addMediaToLocalDb(media: Api.TypeMessageMedia) {
  if (media instanceof Api.MessageMediaDocument) {
    addDocumentToLocalDb(media.document);
  } else if (media instanceof Api.MessageMediaPhoto) {
    addPhotoToLocalDb(media.photo);
  } else if (media instanceof Api.MessageMediaWebPage && media.webpage instanceof Api.WebPage) {
    addDocumentToLocalDb(media.webpage.document);
  } else if (media instanceof Api.MessageMediaGame) {
    addDocumentToLocalDb(media.game.document);
    addPhotoToLocalDb(media.game.photo);
  } else if (media instanceof Api.MessageMediaInvoice && media.photo) {
    localDb.webDocuments[media.photo.url] = media.photo;
  }
}

export function addStoryToLocalDb(story: Api.TypeStoryItem, peerId: string) {
  if (!(story instanceof Api.StoryItem)) return;

  const storyData: StoryReference = { id: story.id, peerId };
  const { media } = story;
  if (media instanceof Api.MessageMediaPhoto && media.photo) {
    addPhotoToLocalDb(Object.assign(media.photo, { storyData }));
  } else if (media instanceof Api.MessageMediaDocument) {
    if (media.document) addDocumentToLocalDb(Object.assign(media.document, { storyData }));
    if (media.altDocument) addDocumentToLocalDb(Object.assign(media.altDocument, { storyData }));
  }
}
