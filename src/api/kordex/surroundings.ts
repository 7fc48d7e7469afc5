/** What a socket reports to the stream that opened it. */
export type SocketListener = {
  onOpen(): void;
  onMessage(bytes: Uint8Array<ArrayBuffer>): void;
  onError(): void;
  onClose(closure: SocketClosure): void;
};

export type SocketClosure = {
  code: number;
  reason: string;
  wasClean: boolean;
};

export type Socket = {
  send(bytes: Uint8Array): void;
  close(): void;
};

type HttpAnswer = {
  status: number;
  body: Uint8Array<ArrayBuffer>;
};

/** A file for downloads that are too large for memory. */
export type DownloadFile = {
  /** Fails when the disk has no room for all of it. */
  write(bytes: Uint8Array, offset: number): void;
  /** Flushes and closes the file for writing. */
  close(): void;
  /** The written file; only after `close`. */
  getFile(): Promise<Blob>;
  /** Closes and deletes the file. */
  remove(): Promise<void>;
};

/**
 * Everything that the library needs from outside: time, random numbers, network and storage. Tests pass their own
 * versions, so hours pass in seconds, and a seed repeats a failure.
 */
export type Surroundings = {
  /** Milliseconds since 1970. */
  now(): number;
  /** Runs once after the given time; the result cancels it. */
  setTimer(run: () => void, ms: number): () => void;
  randomBytes(count: number): Uint8Array<ArrayBuffer>;
  openSocket(url: string, listener: SocketListener): Socket;
  /** Rejects when the network refuses, or when no piece of the answer arrives for `timeoutMs`. */
  post(url: string, body: Uint8Array, timeoutMs: number, onPiece?: () => void): Promise<HttpAnswer>;
  /** Sends the bytes even if the page closes at once. The answer is ignored. */
  sendBeacon(url: string, body: Uint8Array): Promise<void>;
  /** Calls back when the device loses its network. Returns a function that stops this. */
  onOffline(run: () => void): () => void;
  /** Calls back when the device has a network again. Returns a function that stops this. */
  onOnline(run: () => void): () => void;
  openDownloadFile(directory: string, name: string): Promise<DownloadFile>;
};

/** For functions that only need random numbers. */
export type Random = Pick<Surroundings, 'randomBytes'>;

const MAX_RANDOM_BYTES = 65536;

export const realSurroundings: Surroundings = {
  now: () => Date.now(),

  setTimer(run, ms) {
    const timer = setTimeout(run, ms);
    return () => clearTimeout(timer);
  },

  randomBytes(count) {
    const bytes = new Uint8Array(count);
    for (let start = 0; start < count; start += MAX_RANDOM_BYTES) {
      crypto.getRandomValues(bytes.subarray(start, start + MAX_RANDOM_BYTES));
    }
    return bytes;
  },

  openSocket(url, listener) {
    const socket = new WebSocket(url, 'binary');
    // With blobs, the `close` event would come before the last packet, which may tell why the server closed.
    socket.binaryType = 'arraybuffer';
    socket.onopen = () => listener.onOpen();
    socket.onmessage = ({ data }) => {
      if (data instanceof ArrayBuffer) listener.onMessage(new Uint8Array(data));
    };
    socket.onerror = () => listener.onError();
    socket.onclose = ({ code, reason, wasClean }) => listener.onClose({ code, reason, wasClean });
    return {
      send: (bytes) => socket.send(bytes as Uint8Array<ArrayBuffer>),
      close: () => socket.close(),
    };
  },

  async post(url, body, timeoutMs, onPiece) {
    const abort = new AbortController();
    let timer: ReturnType<typeof setTimeout> | undefined;
    const restartTimer = () => {
      clearTimeout(timer);
      timer = setTimeout(() => abort.abort(new Error('The server is silent')), timeoutMs);
    };
    restartTimer();
    try {
      const { signal } = abort;
      const response = await fetch(url, {
        method: 'POST',
        body: body as Uint8Array<ArrayBuffer>,
        mode: 'cors',
        signal,
      });
      // Each piece restarts the timer, so that a file part on a slow connection isn't cut off again and again.
      const watch = new TransformStream<Uint8Array, Uint8Array>({
        transform(piece, controller) {
          restartTimer();
          onPiece?.();
          controller.enqueue(piece);
        },
      });
      const answer = new Response(response.body?.pipeThrough(watch));
      return { status: response.status, body: new Uint8Array(await answer.arrayBuffer()) };
    } finally {
      clearTimeout(timer);
    }
  },

  async sendBeacon(url, body) {
    await fetch(url, { method: 'POST', body: body as Uint8Array<ArrayBuffer>, keepalive: true });
  },

  onOffline: (run) => watchPlatform('offline', run),

  onOnline: (run) => watchPlatform('online', run),

  async openDownloadFile(directory, name) {
    const root = await navigator.storage.getDirectory();
    const folder = await root.getDirectoryHandle(directory, { create: true });
    const file = await folder.getFileHandle(name, { create: true });
    if (!('createSyncAccessHandle' in file)) {
      throw new Error('`createSyncAccessHandle` is not available. Cannot download files larger than 2GB.');
    }
    const access = await file.createSyncAccessHandle();
    return {
      write(bytes, offset) {
        const written = access.write(bytes as Uint8Array<ArrayBuffer>, { at: offset });
        if (written < bytes.length) throw new Error('There is no room left for the file');
      },
      close() {
        access.flush();
        access.close();
      },
      getFile: () => file.getFile(),
      async remove() {
        access.close();
        await folder.removeEntry(name);
      },
    };
  },
};

function watchPlatform(event: 'offline' | 'online', run: () => void): () => void {
  if (typeof addEventListener !== 'function') return () => undefined;
  addEventListener(event, run);
  return () => removeEventListener(event, run);
}

/** Rejects with the given error if the work takes longer than `ms`. */
export async function limitTime<Result>(
  { setTimer }: Pick<Surroundings, 'setTimer'>,
  work: Promise<Result>,
  ms: number,
  makeError: () => Error,
): Promise<Result> {
  let cancelTimer: (() => void) | undefined;
  const timeout = new Promise<never>((_resolve, reject) => {
    cancelTimer = setTimer(() => reject(makeError()), ms);
  });
  try {
    return await Promise.race([work, timeout]);
  } finally {
    cancelTimer?.();
  }
}

/** Waits by the timer of the given surroundings. */
export function pause({ setTimer }: Pick<Surroundings, 'setTimer'>, ms: number): Promise<void> {
  return new Promise((resolve) => {
    setTimer(resolve, ms);
  });
}

/** Lets a failed attempt wait for the network: `isBack` resolves when the device is online again. */
export function watchForNetwork({ onOnline }: Pick<Surroundings, 'onOnline'>): { isBack: Promise<void>; stop(): void } {
  let stop = () => {};
  const isBack = new Promise<void>((resolve) => {
    stop = onOnline(resolve);
  });
  return { isBack, stop };
}
