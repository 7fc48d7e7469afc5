class ChatAbortController extends AbortController {
  readonly #threads = new Map<number, AbortController>();

  getThreadSignal(threadId: number) {
    return getOrMake(this.#threads, threadId, () => new AbortController()).signal;
  }

  abortThread(threadId: number, reason: string) {
    this.#threads.get(threadId)?.abort(reason);
    this.#threads.delete(threadId);
  }

  override abort(reason?: string) {
    super.abort(reason);
    for (const thread of this.#threads.values()) thread.abort(reason);
    this.#threads.clear();
  }
}

const chatAbortControllers = new Map<string, ChatAbortController>();
const requestGroupAbortControllers = new Map<string, AbortController>();

function getOrMake<Key, Value>(map: Map<Key, Value>, key: Key, make: () => Value): Value {
  const value = map.get(key) ?? make();
  map.set(key, value);
  return value;
}

export type AbortOptions = {
  /** If the user leaves this chat before the request was sent, it isn't sent any more. */
  abortControllerChatId?: string;
  /** Together with a chat: only leaving this thread cancels the request. */
  abortControllerThreadId?: number;
  /** Requests of one group are cancelled together. The chat is ignored then. */
  abortControllerGroup?: string;
};

export function getAbortSignal({
  abortControllerChatId: chatId,
  abortControllerThreadId: threadId,
  abortControllerGroup: group,
}: AbortOptions): AbortSignal | undefined {
  if (group) return getOrMake(requestGroupAbortControllers, group, () => new AbortController()).signal;
  if (!chatId) return undefined;
  const controller = getOrMake(chatAbortControllers, chatId, () => new ChatAbortController());
  return threadId ? controller.getThreadSignal(threadId) : controller.signal;
}

/** Cancels the requests of a chat, or of one of its threads, that have not been sent yet. */
export function abortChatRequests({ chatId, threadId }: { chatId: string; threadId?: number }) {
  const controller = chatAbortControllers.get(chatId);
  if (threadId) {
    controller?.abortThread(threadId, 'Thread change');
  } else {
    controller?.abort('Chat change');
    chatAbortControllers.delete(chatId);
  }
}

export function abortRequestGroup(group: string) {
  requestGroupAbortControllers.get(group)?.abort();
  requestGroupAbortControllers.delete(group);
}
