/**
 * What the server shares with the client: only the protocol's schema, with the code that reads and writes its objects.
 */
export {
  type AnswerOf,
  Api,
  BinaryReader,
  LAYER,
  type TlClass,
  type TlObject,
  type TlRequest,
} from '../src/api/kordex/tl';
