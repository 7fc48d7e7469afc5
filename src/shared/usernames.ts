export const USERNAME_MIN_LENGTH = 5;
export const USERNAME_MAX_LENGTH = 32;
const USERNAME_REGEX = /^\D\w+$/;

/** An empty username is valid, too, because usernames are optional. */
export function isUsernameValid(username: string) {
  const { length } = username;
  return !length || (length >= USERNAME_MIN_LENGTH && length <= USERNAME_MAX_LENGTH && USERNAME_REGEX.test(username));
}
