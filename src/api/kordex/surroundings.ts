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
  /** Closes it as well. */
  remove(): Promise<void>;
};

/**
 * Everything the library needs from outside: time, chance, network and storage.
 * Tests hand in their own and so run hours in seconds and repeat a failure from its seed.
 */
export type Surroundings = {
  /** Milliseconds since 1970. */
  now(): number;
  /** Runs once after the given time; the result cancels it. */
  setTimer(run: () => void, ms: number): () => void;
  randomBytes(count: number): Uint8Array<ArrayBuffer>;
  openSocket(url: string, listener: SocketListener): Socket;
  /** Fails when the time runs out without a piece of the answer, or the network refuses. */
  post(url: string, body: Uint8Array, timeoutMs: number, onPiece?: () => void): Promise<HttpAnswer>;
  /** Calls back when the device loses its network; the result stops that. */
  onOffline(run: () => void): () => void;
  /** The same for its return. */
  onOnline(run: () => void): () => void;
  openDownloadFile(directory: string, name: string): Promise<DownloadFile>;
};

/** For those who need chance alone. */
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
    // With blobs the close event would overtake the last packet, which may say why the server hung up.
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
      // File parts may arrive slowly, and would else be given up again and again.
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

/** Fails with the given error when nothing has come of the work in time. */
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

/** Waits in the time of the given surroundings. */
export function pause({ setTimer }: Pick<Surroundings, 'setTimer'>, ms: number): Promise<void> {
  return new Promise((resolve) => {
    setTimer(resolve, ms);
  });
}

/** What has failed without a network is worth a new attempt as soon as the device has one again. */
export function watchForNetwork({ onOnline }: Pick<Surroundings, 'onOnline'>): { isBack: Promise<void>; stop(): void } {
  let stop = () => {};
  const isBack = new Promise<void>((resolve) => {
    stop = onOnline(resolve);
  });
  return { isBack, stop };
}
