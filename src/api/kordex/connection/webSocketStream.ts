import { realSurroundings, type Socket, type SocketClosure, type Surroundings } from '../surroundings';
import { ChunkList } from './chunkList';
import { buildEndpointUrl } from './endpoint';

const FIRST_CONNECT_TIMEOUT_MS = 3000;
const MAX_CONNECT_TIMEOUT_MS = 30000;
const NORMAL_CLOSURE_CODE = 1000;

/** A WebSocket as a stream of bytes, with reads of exact length. */
export class PromisedWebSockets {
  receivedPieces = 0;

  readonly #onDisconnect: () => void;

  readonly #surroundings: Surroundings;

  #received = new ChunkList();

  #isClosed = true;

  #close?: () => void;

  #socket?: Socket;

  #wakeReaders: (() => void)[] = [];

  #connectTimeoutMs = FIRST_CONNECT_TIMEOUT_MS;

  constructor(onDisconnect: () => void, surroundings: Surroundings = realSurroundings) {
    this.#onDisconnect = onDisconnect;
    this.#surroundings = surroundings;
  }

  connect(port: number, address: string, isTestServer = false, isPremium = false): Promise<void> {
    this.close();
    this.#received = new ChunkList();
    const url = buildEndpointUrl('webSocket', address, port, isTestServer, isPremium);

    return new Promise((resolve, reject) => {
      let isOver = false;
      let stopOfflineWatch: (() => void) | undefined;

      const socket = this.#surroundings.openSocket(url, {
        onOpen: () => {
          if (isOver) return;
          // Some proxies let a WebSocket open, but pass no data.
          cancelTimeout();
          cancelTimeout = startTimeout();
          this.#isClosed = false;
          stopOfflineWatch = this.#surroundings.onOffline(() => this.close());
          resolve();
        },
        onMessage: (bytes) => {
          if (isOver) return;
          cancelTimeout();
          this.receivedPieces += 1;
          this.#received.append(bytes);
          this.#wake();
        },
        onError: () => {
          if (isOver) return;
          console.error('WebSocket error');
          reject(new Error('WebSocket error'));
        },
        onClose: (closure) => {
          if (isOver) return;
          reportClosure(address, closure);
          end();
        },
      });

      const end = (reason = 'WebSocket was closed') => {
        if (isOver) return;
        isOver = true;
        cancelTimeout();
        stopOfflineWatch?.();
        this.#isClosed = true;
        this.#wake();
        reject(new Error(reason));
        this.#onDisconnect();
        socket.close();
      };

      const startTimeout = () =>
        this.#surroundings.setTimer(() => {
          this.#connectTimeoutMs = Math.min(this.#connectTimeoutMs * 2, MAX_CONNECT_TIMEOUT_MS);
          end('WebSocket connection timeout');
        }, this.#connectTimeoutMs);
      let cancelTimeout = startTimeout();

      this.#socket = socket;
      this.#close = end;
    });
  }

  /** Returns at least one byte and at most `count`. Bytes that arrived before the socket closed can still be read. */
  async read(count: number): Promise<Uint8Array<ArrayBuffer>> {
    await this.#waitForBytes(1);
    return this.#received.take(Math.min(count, this.#received.length));
  }

  async readExactly(count: number): Promise<Uint8Array<ArrayBuffer>> {
    await this.#waitForBytes(count);
    return this.#received.take(count);
  }

  async readAll(): Promise<Uint8Array<ArrayBuffer>> {
    await this.#waitForBytes(1);
    return this.#received.take(this.#received.length);
  }

  write(bytes: Uint8Array) {
    if (this.#isClosed) throw new Error('WebSocket was closed');
    this.#socket!.send(bytes);
  }

  close() {
    this.#close?.();
    this.#close = undefined;
  }

  async #waitForBytes(count: number) {
    const received = this.#received;
    while (received.length < count) {
      if (this.#isClosed || received !== this.#received) throw new Error('WebSocket was closed');
      await new Promise<void>((wake) => {
        this.#wakeReaders.push(wake);
      });
    }
  }

  #wake() {
    const readers = this.#wakeReaders;
    this.#wakeReaders = [];
    for (const wake of readers) wake();
  }
}

function reportClosure(address: string, { code, reason, wasClean }: SocketClosure) {
  if (code === NORMAL_CLOSURE_CODE) return;
  console.error(`Socket ${address} closed. Code: ${code}, reason: ${reason}, was clean: ${wasClean}`);
}
