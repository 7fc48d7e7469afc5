/** Tells how the main connection fares. `broken` means that its key no longer holds. */
export class UpdateConnectionState {
  readonly className = 'UpdateConnectionState';

  constructor(readonly state: 'connected' | 'disconnected' | 'broken') {}
}

/** Tells by how many seconds the server's clock is ahead of ours. */
export class UpdateServerTimeOffset {
  readonly className = 'UpdateServerTimeOffset';

  constructor(readonly timeOffset: number) {}
}
