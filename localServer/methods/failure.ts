/** A refusal that the client reads: the code's class and a text in capitals. */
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
