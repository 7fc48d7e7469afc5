/*
 * Checks which error class each server text becomes, and which code, number and message the error
 * then carries.
 */
import { expect, test } from 'vitest';
import * as errors from './errors';

const request = { className: 'messages.SendMessage' };
/**
 * Errors made by a pattern end their message with this. A plain RPCError keeps the bare text, as
 * the last row of the table expects.
 */
const cause = ' (caused by messages.SendMessage)';

test.each([
  [
    'FLOOD_WAIT_42',
    errors.FloodWaitError,
    { seconds: 42, code: 420, message: `A wait of 42 seconds is required${cause}` },
  ],
  ['USER_MIGRATE_4', errors.UserMigrateError, { newDc: 4, code: 303 }],
  ['FILE_MIGRATE_2', errors.InvalidDCError, { newDc: 2 }],
  ['EMAIL_UNCONFIRMED_6', errors.BadRequestError, { codeLength: 6, code: 400 }],
  ['MSG_WAIT_TIMEOUT', errors.MsgWaitError, { message: `Message failed to be sent.${cause}` }],
  ['Timeout', errors.TimedOutError, { code: 503, message: 'Timeout' }],
  ['PHONE_CODE_INVALID', errors.RPCError, { code: undefined, message: 'PHONE_CODE_INVALID' }],
])('%s', (errorMessage, Kind, members) => {
  const error = errors.RPCMessageToError({ errorMessage }, request);
  expect(error).toBeInstanceOf(Kind);
  // Only the listed members are compared, so a row can leave out the message or the code.
  expect(error).toMatchObject(members);
});

test('an error text that only contains the word "Timeout" is no time-out', () => {
  // The pattern for time-outs is anchored at both ends, so this text falls through to a plain
  // RPCError.
  expect(errors.RPCMessageToError({ errorMessage: 'BOT_RESPONSE_Timeout' })).not.toBeInstanceOf(errors.TimedOutError);
});

test('a payload of four bytes is a refusal with its code', () => {
  // On a little-endian machine, -404 is stored as the bytes 6c fe ff ff.
  const payload = new Uint8Array(new Int32Array([-404]).buffer);
  expect(new errors.InvalidBufferError(payload)).toMatchObject({
    code: 404,
    message: 'Invalid response buffer (HTTP code 404)',
  });
  // Three bytes remain, so no code is read from them.
  expect(new errors.InvalidBufferError(payload.subarray(1)).code).toBeUndefined();
});

test('an unlisted code of a bad message is named', () => {
  expect(new errors.BadMessageError(request, 99).message).toBe(
    'Unknown error code (this should not happen): 99.  Caused by messages.SendMessage',
  );
});
