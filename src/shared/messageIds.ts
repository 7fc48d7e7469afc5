/** A message that the server has not accepted yet has a fraction in its id. */
export function isLocalMessageId(id: number) {
  return !Number.isInteger(id);
}
