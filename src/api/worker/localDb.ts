import { RECORDS_CHANNEL_NAME, TAB_CHANNEL_PREFIX } from '../../shared/constants';
import { throttle } from '../../shared/schedulers';
import { Api, findClass } from '../kordex';
import { messagePeerIdOf, peerIdOf } from './peerIds';
import { plainFieldsOf } from './plainFields';

/** The story that a photo or document belongs to. Loading it again renews the file reference. */
export type StoryReference = { id: number; peerId: string };

type StoryMedia<Media> = Media & { storyData?: StoryReference };

/**
 * Protocol objects that later requests refer to. The page's records contain only their ids, while access hashes and
 * file references stay here.
 */
export type LocalDb = {
  localMessages: Record<string, never>;
  chats: Record<string, Api.Chat | Api.Channel>;
  users: Record<string, Api.User>;
  messages: Record<string, Api.Message | Api.MessageService>;
  documents: Record<string, StoryMedia<Api.Document>>;
  stickerSets: Record<string, Api.StickerSet>;
  /** Profile photos have the id of their user, so that the file reference can be renewed. */
  photos: Record<string, StoryMedia<Api.Photo> & { userId?: string }>;
  webDocuments: Record<string, Api.TypeWebDocument>;
  stories: Record<string, never>;
  /** Empty until the server has sent the account's state. */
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
/** Other tabs request the whole store before they follow its changes. Before that, changes need not be sent. */
let isMirrored = false;
let pendingChanges: LocalDbChange[] = [];

const mirrorChanges = throttle(() => {
  if (!pendingChanges.length) return;
  const message: LocalDbMessage = { type: 'localDbUpdate', batchedUpdates: pendingChanges };
  mirrorChannel?.postMessage(message);
  pendingChanges = [];
}, MIRROR_THROTTLE_MS);

/** The record store of this worker. */
export const localDb = buildLocalDb();

/** Access hashes of users and channels that the page knew when this worker started. */
let hashesOfPage: Readonly<Record<string, string>> = {};

export function storeHashesOfPage(accessHashes: typeof hashesOfPage = {}) {
  hashesOfPage = accessHashes;
}

/** Finds the access hash, which requests need to name a user or channel. Basic groups have none and need none. */
export function findAccessHash(peerId: string): string | undefined {
  const entity = localDb.users[peerId] ?? localDb.chats[peerId];
  const stored = entity && 'accessHash' in entity ? entity.accessHash : undefined;
  return stored?.toString() ?? hashesOfPage[peerId];
}

/** Empties the store, or fills it with the copy that the page has kept. */
export function refillLocalDb(snapshot?: Partial<LocalDb>) {
  // Changes of the old tables must not be sent any more: they would end up in the new copies.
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

/** Sends the whole store to a tab that begins to keep a copy, or to all tabs. From then on they get every change. */
export function broadcastLocalDbUpdateFull(receiver?: number) {
  if (!mirrorChannel) return;
  if (!isMirrored) {
    isMirrored = true;
    const recorders = TABLE_NAMES.map((name) => [name, recordChanges(name, localDb[name])]);
    Object.assign(localDb, Object.fromEntries(recorders));
  }
  if (receiver === undefined) {
    postAllTables(mirrorChannel);
    return;
  }
  const channel = new BroadcastChannel(`${TAB_CHANNEL_PREFIX}${receiver}`);
  postAllTables(channel);
  channel.close();
}

/** Also empties the copies in other tabs, so that the next account can't start from them. */
export function clearLocalDb() {
  refillLocalDb();
  postAllTables(mirrorChannel);
}

function postAllTables(channel: BroadcastChannel | undefined) {
  const copies = TABLE_NAMES.map((name) => [name, { ...localDb[name] }]);
  const message: LocalDbMessage = { type: 'localDbUpdateFull', localDb: Object.fromEntries(copies) as LocalDb };
  channel?.postMessage(message);
}

/** Gives protocol objects their classes back, which are lost when objects are sent to another thread. */
function reviveStoredObject(value: unknown): unknown {
  if (!value || typeof value !== 'object' || value instanceof Uint8Array) return value;
  if (Array.isArray(value)) return value.map(reviveStoredObject);

  const record = value as Record<string, unknown>;
  if (!('CONSTRUCTOR_ID' in record)) {
    const keys = Object.keys(record);
    return keys.length === 1 && keys[0] === 'value' ? BigInt(record.value as string) : value;
  }

  // The object is copied as a whole. Adding its fields one by one would make it slower and larger.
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

/** Doesn't replace a full record by a reduced one, which has no access hash. */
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

/** Replaces the invoice of paid media by the media itself once it is paid. */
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
