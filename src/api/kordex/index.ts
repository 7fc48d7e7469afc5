export * as helpers from './bytes';
export { ParlevoxClient } from './client/client';
export type { ClientOptions } from './client/clientOptions';
export { setMaxBufferSize } from './client/downloadBuffer';
export type { DownloadedData } from './client/downloadFile';
export type { TwoFaSettings } from './client/password';
export type { FirstState, SignInParameters } from './client/signIn';
export type { ProgressCallback } from './client/transfer';
export type { DispatchedUpdate } from './client/updateHandlers';
export type { UploadSource } from './client/uploadFile';
export * as connection from './connection';
export * as errors from './errors';
export * as events from './events';
export * as extensions from './extensions';
export { AuthKey } from './keyExchange/authKey';
export { isKnownGroup } from './keyExchange/groupPrime';
export { Logger } from './logger';
export { CallEncryptionState } from './messages/callEncryption';
export { UpdateConnectionState, UpdateServerTimeOffset } from './sender/connectionUpdates';
export { getServerProfile, type PaymentServices, type ServerProfile } from './serverProfile';
export * as sessions from './session';
export { CallbackSession } from './session';
export { realSurroundings, type Surroundings } from './surroundings';
export * as tl from './tl';
export {
  type AnswerOf,
  Api,
  BinaryReader,
  BinaryWriter,
  findClass,
  LAYER,
  type RequestsByName,
  serializeBytes,
  serializeResult,
  type TlObject,
  type TlRequest,
} from './tl';
export * as utils from './utils';
export { strippedPhotoToJpg } from './utils';

/**
 * The only value defined here, while the other names are passed on from their modules. It is a
 * plain literal that is not derived from `LAYER` or anything else, so it changes only when it is
 * edited by hand.
 */
export const version = '0.0.2';
