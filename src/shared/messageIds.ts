/** Local messages, which the server hasn't accepted yet, have a fraction in their ids. */
export function isLocalMessageId(id: number) {
  return !Number.isInteger(id);
}
