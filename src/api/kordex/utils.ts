/*
 * Looks up data centres, picks the part sizes of file transfers and reads names, ids and input
 * peers from protocol objects. The size and host functions are lookups in tables or in the server
 * profile. `getInputPeer` is the centre of the rest: it unwraps holders by calling itself until it
 * meets a protocol object, then converts that by its class or throws.
 */
import { getServerProfile } from './serverProfile';
import { Api } from './tl';

export { strippedPhotoToJpg } from './strippedPhoto';

/**
 * The `SUBCLASS_OF_ID` of objects that already are input peers.
 */
const INPUT_PEER_TYPE_ID = 0xc91c90b6;
const MESSAGE_TYPE_ID = 0x790009e3;
/**
 * Applies when the profile gives no port for a data centre.
 */
const SECURE_PORT = 443;

const MIB = 1024 * 1024;

/** Pairs of the largest file size in bytes and the size of its parts in KiB. */
const DOWNLOAD_PART_SIZES = [
  [65536, 64],
  [100 * MIB, 128],
  [750 * MIB, 256],
  [2000 * MIB, 512],
  [4000 * MIB, 1024],
];

/**
 * Uploads stop growing at 512 KiB, so a file of 3000 MiB leaves in parts of 512 though it is
 * downloaded in parts of 1024.
 */
const UPLOAD_PART_SIZES = [
  [100 * MIB, 128],
  [750 * MIB, 256],
  [4000 * MIB, 512],
];

/**
 * The alternate host falls back to the usual one, and both share one port. An unknown id throws.
 */
export function getDC(dcId: number, isAlternate = false): { id: number; ipAddress: string; port: number } {
  const dataCentre = getServerProfile().dataCentres.find(({ id }) => id === dcId);
  if (!dataCentre) throw new Error(`Cannot find the DC with the ID of ${dcId}`);
  const { id, host, alternateHost = host, port = SECURE_PORT } = dataCentre;
  return { id, ipAddress: isAlternate ? alternateHost : host, port };
}

export function getDownloadPartSize(fileSize: number): number {
  return findPartSize(DOWNLOAD_PART_SIZES, fileSize);
}

export function getUploadPartSize(fileSize: number): number {
  return findPartSize(UPLOAD_PART_SIZES, fileSize);
}

/**
 * The first row whose limit isn't exceeded wins, so rows must be sorted by rising limit. For a
 * download of 65537 bytes the row of 65536 fails and the next gives 128. Sizes above the last
 * limit throw.
 */
function findPartSize(sizes: number[][], fileSize: number): number {
  const row = sizes.find(([limit]) => fileSize <= limit);
  if (!row) throw new Error('File size too large');
  return row[1];
}

export function getDisplayName(entity: unknown): string {
  // Filtering out missing names avoids a stray space when there is only a first or a last name.
  if (entity instanceof Api.User) return [entity.firstName, entity.lastName].filter(Boolean).join(' ');
  if (entity instanceof Api.Chat || entity instanceof Api.Channel) return entity.title;
  return '';
}

/**
 * A number is taken as the id itself, including 0, and a missing message gives undefined. Any
 * other kind of object throws.
 */
export function getMessageId(message: unknown): number | undefined {
  if (message === undefined || message === null) return undefined;
  if (typeof message === 'number') return message;
  // Comparing the id of the type instead of using `instanceof` also accepts copies from other
  // threads, which have lost their class.
  const { SUBCLASS_OF_ID, id } = message as { SUBCLASS_OF_ID?: number; id: number };
  if (SUBCLASS_OF_ID === MESSAGE_TYPE_ID) return id;
  throw new Error(`Invalid message type: ${(message as object).constructor.name}`);
}

type EntityHolder = { SUBCLASS_OF_ID?: number; inputEntity?: Api.TypeInputPeer; entity?: unknown; user?: unknown };

/** Returns the object by which a request names a peer, made from any record of that peer. */
export function getInputPeer(entity: unknown, isSelfAllowed = true, shouldCheckHash = true): Api.TypeInputPeer {
  if (typeof entity !== 'object' || entity === null) throw makeCastError(entity);
  const { SUBCLASS_OF_ID, inputEntity, entity: inner, user } = entity as EntityHolder;
  // Without this property the value is a wrapper and not a protocol object. Its ready
  // `inputEntity` is skipped when self isn't allowed, since it may be an `InputPeerSelf`; the
  // inner entity is converted instead.
  if (SUBCLASS_OF_ID === undefined) {
    if (isSelfAllowed && inputEntity) return inputEntity;
    if (inner) return getInputPeer(inner, isSelfAllowed, shouldCheckHash);
    throw makeCastError(entity);
  }
  // Input peers are returned as they are, whatever the two switches say.
  if (SUBCLASS_OF_ID === INPUT_PEER_TYPE_ID) return entity as Api.TypeInputPeer;

  if (entity instanceof Api.User) {
    if (entity.self && isSelfAllowed) return new Api.InputPeerSelf();
    const accessHash = checkHash('User', entity.accessHash, shouldCheckHash);
    return new Api.InputPeerUser({ userId: entity.id, accessHash });
  }
  // These chats are named by their id alone, so there is no hash to check.
  if (entity instanceof Api.Chat || entity instanceof Api.ChatEmpty || entity instanceof Api.ChatForbidden) {
    return new Api.InputPeerChat({ chatId: entity.id });
  }
  if (entity instanceof Api.Channel) {
    const accessHash = checkHash('Channel', entity.accessHash, shouldCheckHash);
    return new Api.InputPeerChannel({ channelId: entity.id, accessHash });
  }
  if (entity instanceof Api.ChannelForbidden) {
    return new Api.InputPeerChannel({ channelId: entity.id, accessHash: entity.accessHash });
  }
  if (entity instanceof Api.InputUser) {
    return new Api.InputPeerUser({ userId: entity.userId, accessHash: entity.accessHash });
  }
  if (entity instanceof Api.InputChannel) {
    return new Api.InputPeerChannel({ channelId: entity.channelId, accessHash: entity.accessHash });
  }
  if (entity instanceof Api.UserEmpty) return new Api.InputPeerEmpty();
  // The full record is converted through the `user` beside it. Without one, no later case matches
  // and the cast error is thrown.
  if (entity instanceof Api.UserFull && user) return getInputPeer(user, isSelfAllowed, shouldCheckHash);
  if (entity instanceof Api.ChatFull) return new Api.InputPeerChat({ chatId: entity.id });
  if (entity instanceof Api.PeerChat) return new Api.InputPeerChat({ chatId: entity.chatId });
  throw makeCastError(entity);
}

/**
 * Only undefined counts as missing; a hash of 0n passes. If the hash isn't needed, undefined is
 * handed on, and `writeLong` writes that as zero.
 */
function checkHash(kind: string, accessHash: bigint | undefined, isNeeded: boolean): bigint | undefined {
  if (accessHash === undefined && isNeeded) {
    throw new Error(`${kind} without accessHash or min info cannot be input`);
  }
  return accessHash;
}

/**
 * Returns the error so that callers can `throw` it themselves, which lets the compiler see that
 * the path ends. The empty object keeps null from failing here.
 */
function makeCastError(entity: unknown): Error {
  const { className } = (entity ?? {}) as { className?: string };
  return new Error(`Cannot cast ${className} to any kind of InputPeer`);
}
