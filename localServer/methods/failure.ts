/** An error that the client gets as answer: a number for its kind, and a text in capitals. */
export class RequestFailure extends Error {
  constructor(
    readonly code: number,
    readonly text: string,
  ) {
    super(text);
  }
}

export function badRequest(text: string): RequestFailure {
  return new RequestFailure(400, text);
}

export function forbidden(text: string): RequestFailure {
  return new RequestFailure(403, text);
}
