let serverTimeOffset = 0;

export function storeServerTimeOffset(seconds: number) {
  serverTimeOffset = seconds;
}

export function readServerTimeOffset() {
  return serverTimeOffset;
}

/** Server time in whole seconds, by this machine's clock and the offset that the server last reported. */
export function serverNowSeconds() {
  return Math.floor(Date.now() / 1000) + serverTimeOffset;
}
