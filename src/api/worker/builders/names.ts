/**
 * Characters that change the direction of the text around them. The usual marks of right-to-left texts only affect the
 * name itself, so they may stay.
 */
const TURNING_CHARACTERS = /[\u202A-\u202E\u2066-\u2069]/g;

/**
 * Removes characters that would change the direction of the text around the name, for
 * example in a question whether to delete the chat.
 */
export function toAppName<Name extends string | undefined>(name: Name) {
  return name?.replace(TURNING_CHARACTERS, '') as Name;
}
