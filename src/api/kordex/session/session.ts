import type { AuthKey } from '../keyExchange/authKey';

/** What a client needs to reconnect without a new key exchange. */
export abstract class AbstractSession {
  abstract readonly dcId: number;

  abstract readonly serverAddress: string | undefined;

  abstract readonly port: number | undefined;

  abstract load(): Promise<void>;

  abstract setDC(dcId: number, serverAddress: string, port: number): void;

  /** Without a `dcId`, returns the key of the current data centre. */
  abstract getAuthKey(dcId?: number): AuthKey | undefined;

  abstract delete(): void | Promise<void>;
}

export abstract class InMemorySession extends AbstractSession {
  #dcId = 0;

  #serverAddress?: string;

  #port?: number;

  get dcId() {
    return this.#dcId;
  }

  get serverAddress() {
    return this.#serverAddress;
  }

  get port() {
    return this.#port;
  }

  setDC(dcId: number, serverAddress: string, port: number) {
    this.#dcId = Math.trunc(dcId);
    this.#serverAddress = serverAddress;
    this.#port = port;
  }
}
