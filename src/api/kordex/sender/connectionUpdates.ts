/** The new state of the main connection. `broken` means that the server no longer accepts its key. */
export class UpdateConnectionState {
  readonly className = 'UpdateConnectionState';

  constructor(readonly state: 'connected' | 'disconnected' | 'broken') {}
}

/** The seconds by which the server's clock is ahead of ours. */
export class UpdateServerTimeOffset {
  readonly className = 'UpdateServerTimeOffset';

  constructor(readonly timeOffset: number) {}
}
