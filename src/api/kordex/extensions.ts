export { AsyncQueue } from './connection/asyncQueue';
export { PromisedWebSockets } from './connection/webSocketStream';
export { Logger } from './logger';
export { MessagePacker } from './messages/messagePacker';
export { BinaryReader, BinaryWriter } from './tl';
