/**
 * The sender was closed before the answer came. It never leaves the library: whoever sent the
 * request sends it again through another sender.
 */
export class SenderDroppedError extends Error {
  constructor() {
    super('The sender was closed');
  }
}
