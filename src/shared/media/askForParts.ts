import type { MediaPartParams, MediaPartRequest, MediaPartResponse } from './mediaParts';

/** For a worker without a connection of its own: asks pages for parts of files, and gives up when none comes in time. */
export function makePartAsker<Result>(timeoutMs: number) {
  const pending = new Map<string, (result?: Result) => void>();

  return {
    /** Gives nothing when the part can't be had. */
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
    /** Takes every message of a page: the answers are among them. */
    handleMessage(data: MediaPartResponse<Result> | { type?: string } | undefined) {
      if (data?.type !== 'partResponse') return;
      const { messageId, result } = data as MediaPartResponse<Result>;
      pending.get(messageId)?.(result);
    },
  };
}
