/** Messages are found under the id of their chat and their own. */
export function parseFoundId(foundId: string) {
  const [chatId, messageId] = foundId.split('_');
  return { chatId, messageId: Number(messageId) };
}
