export { Api, Api as constructors, Api as requests, type RequestsByName } from './api.generated';
export { findClass, LAYER, nameOf, serializeResult, tlobjects } from './classes';
export { coreObjects, GZIPPacked, MessageContainer, RPCResult, TLMessage } from './coreObjects';
export { BinaryReader } from './reader';
export type { AnswerOf, TlClass, TlObject, TlRequest } from './types';
export { BinaryWriter, serializeBytes } from './writer';
