/** Marks of right-to-left texts are none of them: those turn nothing but the name itself. */
const TURNING_CHARACTERS = /[\u202A-\u202E\u2066-\u2069]/g;

/** Without the characters that would turn what stands around the name, such as the question whether to delete its chat. */
export function toAppName<Name extends string | undefined>(name: Name) {
  return name?.replace(TURNING_CHARACTERS, '') as Name;
}
