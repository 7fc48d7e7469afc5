import { errors } from '../kordex';
import { isDebugLogEnabled } from './log';

const UNEXPECTED_ERROR_TEXT = 'Unexpected Error';
const SECONDS_PER_HOUR = 3600;

/** Says what went wrong with a code or password. The texts stand under the server's names of its refusals. */
export function describeAccountError(error: Error, texts: Readonly<Record<string, string>>) {
  if (error instanceof errors.FloodWaitError) {
    const hours = Math.ceil(error.seconds / SECONDS_PER_HOUR);
    return `Too many attempts. Try again in ${hours <= 1 ? 'an hour' : `${hours} hours`}`;
  }
  const text = texts[error.message];
  if (!text && isDebugLogEnabled()) console.error(error);
  return text ?? UNEXPECTED_ERROR_TEXT;
}
