let serverTimeOffset = 0;

export function storeServerTimeOffset(seconds: number) {
  serverTimeOffset = seconds;
}

export function readServerTimeOffset() {
  return serverTimeOffset;
}

/** In milliseconds by this machine's clock. */
export function toLocalTime(serverSeconds: number) {
  return (serverSeconds - serverTimeOffset) * 1000;
}

/** In whole seconds by the server's clock. */
export function toServerSeconds(localTime: number) {
  return Math.round(localTime / 1000) + serverTimeOffset;
}

/** Server time in whole seconds, by this machine's clock and the offset that the server last reported. */
export function serverNowSeconds() {
  return Math.floor(Date.now() / 1000) + serverTimeOffset;
}
