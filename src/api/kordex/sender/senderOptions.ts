import type { Connection } from '../connection/connection';
import type { AuthKey } from '../keyExchange/authKey';
import type { Logger } from '../logger';
import type { Surroundings } from '../surroundings';
import type { TlObject } from '../tl';
import type { UpdateConnectionState, UpdateServerTimeOffset } from './connectionUpdates';

export type ConnectionPair = { main: Connection; fallback: Connection };

/** Creates a pair of connections that have not been opened yet. Each reconnect needs a new pair. */
export type ConnectionFactory = () => ConnectionPair;

export type SenderOptions = {
  surroundings: Surroundings;
  logger: Logger;
  dcId: number;
  senderIndex?: number;
  /** By how many seconds the server's clock is known to be ahead of ours. */
  timeOffset?: number;
  /** Number of attempts after those of `retriesToFallback`. Then `connect` fails. */
  retries?: number;
  /** Attempts before the fallback is tried. */
  retriesToFallback?: number;
  delay?: number;
  retryMainConnectionDelay?: number;
  shouldForceHttpTransport?: boolean;
  shouldAllowHttpTransport?: boolean;
  autoReconnect?: boolean;
  isMainSender?: boolean;
  isExported?: boolean;
  getShouldDebugExportedSenders?: () => boolean;
  authKeyCallback?: (authKey: AuthKey, dcId: number) => void;
  updateCallback?: (update: TlObject | UpdateConnectionState | UpdateServerTimeOffset) => void;
  autoReconnectCallback?: () => void;
  onConnectionBreak?: (dcId: number) => void;
  /** Called when the server has started a new session on an open connection. */
  onSessionLost?: () => void;
};
