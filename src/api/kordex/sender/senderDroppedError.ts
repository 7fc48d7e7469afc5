/**
 * The sender was closed, or lost its connection, before the answer came. It never leaves the library: whoever sent the
 * request sends it again through another sender.
 */
export class SenderDroppedError extends Error {
  constructor() {
    super('The sender was closed');
  }
}
