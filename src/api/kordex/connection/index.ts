export { UpdateConnectionState, UpdateServerTimeOffset } from '../sender/connectionUpdates';
export { PVProtoSender } from '../sender/pvProtoSender';
export { ConnectionTCPAbridged, ConnectionTCPObfuscated, HttpConnection } from './connection';
