/**
 * The sender was closed, or lost its connection, before the answer arrived. Callers inside the library catch this error
 * and send the request through another sender.
 */
export class SenderDroppedError extends Error {
  constructor() {
    super('The sender was closed');
  }
}
