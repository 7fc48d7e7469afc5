let serverTimeOffset = 0;

export function storeServerTimeOffset(seconds: number) {
  serverTimeOffset = seconds;
}

export function readServerTimeOffset() {
  return serverTimeOffset;
}

/** Returns milliseconds of this device's clock. */
export function toLocalTime(serverSeconds: number) {
  return (serverSeconds - serverTimeOffset) * 1000;
}

/** Returns whole seconds of the server's clock. */
export function toServerSeconds(localTime: number) {
  return Math.round(localTime / 1000) + serverTimeOffset;
}

/** Returns the server's time in whole seconds, from this device's clock and the last known offset. */
export function serverNowSeconds() {
  return Math.floor(Date.now() / 1000) + serverTimeOffset;
}
