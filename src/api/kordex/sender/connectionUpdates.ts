/**
 * The new state of the main connection. `broken` means that the server no longer accepts its key, and `unknown` that the
 * server has none of the keys by which this client knows its servers.
 */
export class UpdateConnectionState {
  readonly className = 'UpdateConnectionState';

  constructor(readonly state: 'connected' | 'disconnected' | 'broken' | 'unknown') {}
}

/** The seconds by which the server's clock is ahead of ours. */
export class UpdateServerTimeOffset {
  readonly className = 'UpdateServerTimeOffset';

  constructor(readonly timeOffset: number) {}
}
