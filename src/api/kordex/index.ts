export * as helpers from './bytes';
export { type DispatchedUpdate, ParlevoxClient } from './client/client';
export { setMaxBufferSize } from './client/downloadBuffer';
export type { DownloadedData } from './client/downloadFile';
export type { SizeType } from './client/mediaDownloads';
export type { SignInParameters } from './client/signIn';
export type { ProgressCallback } from './client/transfer';
export type { UploadSource } from './client/uploadFile';
export * as errors from './errors';
export { UpdateConnectionState, UpdateServerTimeOffset } from './sender/connectionUpdates';
export { getServerProfile } from './serverProfile';
export { CallbackSession } from './session';
export type { Surroundings } from './surroundings';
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
