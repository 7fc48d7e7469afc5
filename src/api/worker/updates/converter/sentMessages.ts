/** Scheduled messages are counted apart: one of them can have the id of a message in the same chat. */
export const scheduledListIdOf = (chatId: string) => `${chatId} scheduled`;

/** Chats by the ids of messages that this client sent. No chat stands for an unknown one: any may be meant. */
const chatIdsByMessageId = new Map<number, Set<string>>();

/** The server will tell of the message as of a new one, which the page has already. */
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
