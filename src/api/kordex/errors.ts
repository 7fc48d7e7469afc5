/**
 * Gives the failures of the protocol classes that callers can tell apart with `instanceof`. Broken
 * or refused data extends `Error` directly, while errors that answer a request descend from
 * RPCError and carry a numeric code. RPCMessageToError walks through rpcErrorRe from the top, and
 * the first match picks the class and passes on the number found in the text. A request serves
 * only to name the cause, so its class name is all that is needed here.
 */
type Request = { className: string };

export class ReadCancelledError extends Error {
  constructor() {
    super('The read operation was cancelled.');
  }
}

/** Data that no honest server sends: cut short, wrongly framed, or made to fill the memory. */
export class InvalidDataError extends Error {}

/**
 * The message gives only the number of unread bytes. The bytes themselves stay on the error, so
 * they remain in memory as long as it is held.
 */
export class TypeNotFoundError extends Error {
  constructor(
    readonly invalidConstructorId: number,
    readonly remaining: Uint8Array,
  ) {
    super(
      `Could not find a matching Constructor ID for the TLObject that was supposed to be
        read with ID ${invalidConstructorId}. Most likely, a TLObject was trying to be read when
         it should not be read. Remaining bytes: ${remaining.length}`,
    );
  }
}

/**
 * The first number is the one that was found, the second the one that was expected. Both have the
 * same type, so the compiler does not notice if a caller swaps them.
 */
export class InvalidChecksumError extends Error {
  constructor(
    readonly checksum: number,
    readonly validChecksum: number,
  ) {
    super(`Invalid checksum (${checksum} when ${validChecksum} was expected). This packet should be skipped.`);
  }
}

export class InvalidBufferError extends Error {
  /** The code of the server's refusal, as in HTTP: 404, for example, for an unknown auth key. */
  readonly code?: number;

  constructor(readonly payload: Uint8Array) {
    // Exactly four bytes are read as a signed little-endian number and negated: 6c fe ff ff is
    // -404 and gives 404. The offset matters because the payload may be a view into a larger
    // buffer. With any other length the code stays undefined.
    const code = payload.length === 4 ? -new DataView(payload.buffer, payload.byteOffset).getInt32(0, true) : undefined;
    super(
      code === undefined
        ? `Invalid response buffer (too short ${payload})`
        : `Invalid response buffer (HTTP code ${code})`,
    );
    // The code waits in a local variable until here, because the message needs it and `this`
    // cannot be used before `super` has returned.
    this.code = code;
  }
}

/**
 * The common base lets one `instanceof` check catch an unknown server and an altered CDN file as
 * well.
 */
export class SecurityError extends Error {
  constructor(message = 'A security check failed.') {
    super(message);
  }
}

/** The server has none of the keys by which the client knows its servers. */
export class UnknownServerError extends SecurityError {}

export class CdnFileTamperedError extends SecurityError {
  constructor() {
    super('The CDN file has been altered and its download cancelled.');
  }
}

/**
 * Keyed by the code of the bad message. The type promises a text for every number, though only
 * these keys have one, so a lookup needs a fallback.
 */
const BAD_MESSAGE_TEXTS: Record<number, string> = {
  16: 'msg_id too low (most likely, client time is wrong it would be worthwhile to synchronize it using msg_id notifications and re-send the original message with the “correct” msg_id or wrap it in a container with a new msg_id if the original message had waited too long on the client to be transmitted).',
  17: 'msg_id too high (similar to the previous case, the client time has to be synchronized, and the message re-sent with the correct msg_id).',
  18: 'Incorrect two lower order msg_id bits (the server expects client message msg_id to be divisible by 4).',
  19: 'Container msg_id is the same as msg_id of a previously received message (this must never happen).',
  20: 'Message too old, and it cannot be verified whether the server has received a message with this msg_id or not.',
  32: 'msg_seqno too low (the server has already received a message with a lower msg_id but with either a higher or an equal and odd seqno).',
  33: 'msg_seqno too high (similarly, there is a message with a higher msg_id but with either a lower or an equal and odd seqno).',
  34: 'An even msg_seqno expected (irrelevant message), but odd received.',
  35: 'Odd msg_seqno expected (relevant message), but even received.',
  48: 'Incorrect server salt (in this case, the bad_server_salt response is received with the correct salt, and the message is to be re-sent with it).',
  64: 'Invalid container.',
};

export class BadMessageError extends Error {
  constructor(
    request: Request,
    readonly code: number,
  ) {
    // A code without a text, such as 99, is named in the message. For a listed code the message
    // omits the number, which is then found only in `code`.
    const text = BAD_MESSAGE_TEXTS[code] ?? `Unknown error code (this should not happen): ${code}.`;
    super(`${text}  Caused by ${request.className}`);
  }
}

/** An error that the server has returned. `message` is the server's unchanged text, since callers compare it. */
export class RPCError extends Error {
  constructor(
    message: string,
    request?: Request,
    readonly code?: number,
  ) {
    // V8 writes the head of the stack trace during this call, so the trace keeps the long text
    // with code and cause even though `message` is replaced right after.
    super(`RPCError ${code}: ${message}${describeCause(request)}`);
    this.message = message;
  }
}

/**
 * Base of the four migration errors, so a check for this class covers them all. They rely on the
 * default code of 303.
 */
export class InvalidDCError extends RPCError {
  constructor(message = 'ERROR_SEE_OTHER', request?: Request, code = 303) {
    super(message, request, code);
  }
}

export class BadRequestError extends RPCError {
  constructor(message = 'BAD_REQUEST', request?: Request) {
    super(message, request, 400);
  }
}

export class UnauthorizedError extends RPCError {
  constructor(request?: Request) {
    super('UNAUTHORIZED', request, 401);
  }
}

export class ForbiddenError extends RPCError {
  constructor(request?: Request) {
    super('FORBIDDEN', request, 403);
  }
}

export class NotFoundError extends RPCError {
  constructor(request?: Request) {
    super('NOT_FOUND', request, 404);
  }
}

export class AuthKeyError extends RPCError {
  constructor(request?: Request) {
    super('AUTH_KEY', request, 406);
  }
}

/**
 * Covers the waits with a known length and MsgWaitError, which has none. All of them carry the
 * code 420.
 */
export class FloodError extends RPCError {
  constructor(message = 'FLOOD', request?: Request) {
    super(message, request, 420);
  }
}

export class ServerError extends RPCError {
  constructor(request?: Request) {
    super('INTERNAL', request, 500);
  }
}

/**
 * Takes no arguments, so the cause that RPCMessageToError passes is dropped and the message stays
 * exactly “Timeout”, without the name of the request.
 */
export class TimedOutError extends RPCError {
  constructor() {
    super('Timeout', undefined, 503);
  }
}

/** `capture` is the number in the server's error text. */
type Cause = { request?: Request; capture?: number };

/**
 * `newDc` is the number of the data centre to turn to: USER_MIGRATE_4 gives 4. The message is a
 * sentence of its own instead of the server's text, so callers should read the field and not parse
 * the message.
 */
abstract class MigrateError extends InvalidDCError {
  readonly newDc: number;

  constructor(place: string, { request, capture = 0 }: Cause) {
    // The place has to end where “ DC 4” can follow. The request is not passed up, because its
    // name is already in this text and would otherwise appear twice in the text that RPCError
    // builds.
    super(`${place} DC ${capture}${describeCause(request)}`);
    this.newDc = capture;
  }
}

export class FileMigrateError extends MigrateError {
  constructor(cause: Cause) {
    super('The file to be accessed is currently stored in', cause);
  }
}

export class PhoneMigrateError extends MigrateError {
  constructor(cause: Cause) {
    super('The phone number a user is trying to use for authorization is associated with', cause);
  }
}

export class UserMigrateError extends MigrateError {
  constructor(cause: Cause) {
    super('The user whose identity is being used to execute queries is associated with', cause);
  }
}

export class NetworkMigrateError extends MigrateError {
  constructor(cause: Cause) {
    super('The source IP address is associated with', cause);
  }
}

/**
 * `seconds` is the wait that the server demands: FLOOD_WAIT_42 gives 42. It is 0 if no number was
 * captured.
 */
abstract class WaitError extends FloodError {
  readonly seconds: number;

  constructor({ request, capture = 0 }: Cause, purpose = '') {
    // The purpose is appended directly after “required”, so a subclass has to begin it with a
    // space.
    super(`A wait of ${capture} seconds is required${purpose}${describeCause(request)}`);
    this.seconds = capture;
  }
}

/**
 * Adds nothing to its base, but the separate class tells this wait from the slow mode and test
 * server waits, which are its siblings and not its subclasses.
 */
export class FloodWaitError extends WaitError {}

export class FloodTestPhoneWaitError extends WaitError {
  constructor(cause: Cause) {
    super(cause, ' in the test servers');
  }
}

export class SlowModeWaitError extends WaitError {
  constructor(cause: Cause) {
    super(cause, ' before sending another message in this chat');
  }
}

/**
 * Extends FloodError and not WaitError because its pattern captures no number, so there are no
 * seconds to report.
 */
export class MsgWaitError extends FloodError {
  constructor({ request }: Cause) {
    super(`Message failed to be sent.${describeCause(request)}`);
  }
}

/**
 * `codeLength` comes from the end of the server's text: EMAIL_UNCONFIRMED_6 gives 6, with the code
 * 400 of a bad request.
 */
export class EmailUnconfirmedError extends BadRequestError {
  readonly codeLength: number;

  constructor({ request, capture = 0 }: Cause) {
    super(`Email unconfirmed, the length of the code must be ${capture}${describeCause(request)}`);
    this.codeLength = capture;
  }
}

/** The first pattern that matches the server's error text decides the class of the error. */
export const rpcErrorRe: [RegExp, new (cause: Cause) => RPCError][] = [
  [/FILE_MIGRATE_(\d+)/, FileMigrateError],
  [/FLOOD_TEST_PHONE_WAIT_(\d+)/, FloodTestPhoneWaitError],
  [/FLOOD_WAIT_(\d+)/, FloodWaitError],
  [/MSG_WAIT_/, MsgWaitError],
  [/PHONE_MIGRATE_(\d+)/, PhoneMigrateError],
  [/SLOWMODE_WAIT_(\d+)/, SlowModeWaitError],
  [/USER_MIGRATE_(\d+)/, UserMigrateError],
  [/NETWORK_MIGRATE_(\d+)/, NetworkMigrateError],
  [/EMAIL_UNCONFIRMED_(\d+)/, EmailUnconfirmedError],
  [/^Timeout$/, TimedOutError],
];

type Refusal = { errorMessage: string; errorCode?: number };

/**
 * When a pattern matches, the class sets the code and the server's `errorCode` is ignored. A new
 * pattern has to stand before any broader one that would match the same text.
 */
export function RPCMessageToError({ errorMessage, errorCode }: Refusal, request?: Request): RPCError {
  for (const [pattern, Kind] of rpcErrorRe) {
    // Except for the one for time-outs, the patterns may match anywhere in the text. None has the
    // `g` flag, which would make `exec` resume from the position of an earlier match.
    const match = pattern.exec(errorMessage);
    // A pattern without a group leaves `match[1]` undefined, which becomes 0. For FLOOD_WAIT_42 it
    // is “42”, passed on as the number 42.
    if (match) return new Kind({ request, capture: Number(match[1] ?? 0) });
  }
  // Here the server's own code is kept, so a refusal with an unlisted text and the code 401 is a
  // plain RPCError whose `code` is 401.
  return new RPCError(errorMessage, request, errorCode);
}

/**
 * Brings its own leading space and is empty without a request, so callers can append it to any
 * text unconditionally.
 */
function describeCause(request?: Request): string {
  return request ? ` (caused by ${request.className})` : '';
}
