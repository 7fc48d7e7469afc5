import { errors } from '../kordex';
import { isDebugLogEnabled } from './log';

const UNEXPECTED_ERROR_LANG_KEY = 'Unexpected Error';
const SECONDS_PER_HOUR = 3600;

/**
 * Finds the text that tells the user what is wrong with a code or
 * password. The keys of `texts` are the server's errors.
 */
export function describeAccountError(error: Error, texts: Readonly<Record<string, string>>) {
  if (error instanceof errors.FloodWaitError) {
    const hours = Math.ceil(error.seconds / SECONDS_PER_HOUR);
    const langKey =
      hours <= 1 ? 'Too many attempts. Try again in an hour' : `Too many attempts. Try again in ${hours} hours`;
    return langKey;
  }
  const text = texts[error.message];
  if (!text && isDebugLogEnabled()) console.error(error);
  return text ?? UNEXPECTED_ERROR_LANG_KEY;
}
