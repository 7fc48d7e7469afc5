/** Scheduled messages need a key of their own, since they can have the same ids as other messages of the chat. */
export const scheduledListIdOf = (chatId: string) => `${chatId} scheduled`;

/**
 * For each id of a message that this client has sent, the chats it was
 * sent to. An empty set stands for an unknown chat.
 */
const chatIdsByMessageId = new Map<number, Set<string>>();

/** Remembers that the page already has the message. The server will send it again as a new one. */
export function confirmSentMessage(id: number, chatId?: string) {
  const chatIds = chatIdsByMessageId.get(id) ?? new Set();
  if (chatId) chatIds.add(chatId);
  chatIdsByMessageId.set(id, chatIds);
}

export function isMessageSentHere(id: number, chatId: string) {
  const chatIds = chatIdsByMessageId.get(id);
  return Boolean(chatIds && (!chatIds.size || chatIds.has(chatId)));
}

export function forgetSentMessages() {
  chatIdsByMessageId.clear();
}
