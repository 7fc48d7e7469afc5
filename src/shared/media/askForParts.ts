import type { MediaPartParams, MediaPartRequest, MediaPartResponse } from './mediaParts';

/**
 * For workers without a connection to the servers: asks a page
 * for parts of files. Rejects if there is no answer in time.
 */
export function makePartAsker<Result>(timeoutMs: number) {
  const pending = new Map<string, (result?: Result) => void>();

  return {
    /** Returns nothing if the page can't load the part. */
    async ask(page: { postMessage(message: MediaPartRequest): void }, params: MediaPartParams) {
      const messageId = Date.now().toString(36) + Math.random().toString(36).slice(2);
      let timer: ReturnType<typeof setTimeout> | undefined;
      try {
        return await new Promise<Result | undefined>((resolve, reject) => {
          pending.set(messageId, resolve);
          timer = setTimeout(() => reject(new Error('ERROR_PART_TIMEOUT')), timeoutMs);
          page.postMessage({ type: 'requestPart', messageId, params });
        });
      } finally {
        clearTimeout(timer);
        pending.delete(messageId);
      }
    },
    /** Has to be called with every message from the pages, and picks the answers. */
    handleMessage(data: MediaPartResponse<Result> | { type?: string } | undefined) {
      if (data?.type !== 'partResponse') return;
      const { messageId, result } = data as MediaPartResponse<Result>;
      pending.get(messageId)?.(result);
    },
  };
}
