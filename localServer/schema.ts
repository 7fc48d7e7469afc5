/** The vocabulary that both ends must agree on: the schema text with its reader and writer, and nothing else of the client. */
export {
  type AnswerOf,
  Api,
  BinaryReader,
  LAYER,
  type TlClass,
  type TlObject,
  type TlRequest,
} from '../src/api/kordex/tl';
