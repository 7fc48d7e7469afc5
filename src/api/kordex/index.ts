export * as helpers from './bytes';
export * as errors from './errors';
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
