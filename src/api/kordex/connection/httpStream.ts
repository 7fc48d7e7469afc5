import { realSurroundings, type Surroundings } from '../surroundings';
import { buildEndpointUrl } from './endpoint';
import { checkPacketSize } from './packetCodec';

const REQUEST_TIMEOUT_MS = 10000;
/** The speed of a slow connection. The time for a request grows with its size, so that file parts don't time out. */
const SLOW_BYTES_PER_MS = 4;

type Reader = { take: (body: Uint8Array<ArrayBuffer>) => void; fail: (reason: Error) => void };

/** One opening of the stream. Late answers to requests of an earlier one are recognized by this object. */
type Line = { url: string; bodies: Uint8Array<ArrayBuffer>[]; readers: Reader[] };

/** Sends requests and returns their answers over HTTP, for networks that block WebSockets. */
export class HttpStream {
  receivedPieces = 0;

  readonly #onDisconnect: () => void;

  readonly #surroundings: Surroundings;

  #line?: Line;

  constructor(onDisconnect: () => void, surroundings: Surroundings = realSurroundings) {
    this.#onDisconnect = onDisconnect;
    this.#surroundings = surroundings;
  }

  async connect(port: number, address: string, isTestServer = false, isPremium = false) {
    this.close();
    const url = buildEndpointUrl('http', address, port, isTestServer, isPremium);
    await this.#surroundings.post(url, new Uint8Array(), REQUEST_TIMEOUT_MS);
    this.#line = { url, bodies: [], readers: [] };
  }

  /** Resolves when the answer has arrived. */
  async write(bytes: Uint8Array) {
    const line = this.#line;
    if (!line) throw new Error('HttpStream was closed');
    try {
      const timeoutMs = REQUEST_TIMEOUT_MS + bytes.length / SLOW_BYTES_PER_MS;
      const { status, body } = await this.#surroundings.post(line.url, bytes, timeoutMs, () => {
        this.receivedPieces += 1;
      });
      if (this.#line !== line) return;
      if (status !== 200) throw new Error('HttpStream was closed');
      checkPacketSize(body.length);

      const reader = line.readers.shift();
      if (reader) reader.take(body);
      else line.bodies.push(body);
    } catch (error) {
      if (this.#line === line) this.close();
      throw error;
    }
  }

  /** Returns the oldest answer that has not been read yet, or waits for one. */
  async read(): Promise<Uint8Array<ArrayBuffer>> {
    const line = this.#line;
    if (!line) throw new Error('HttpStream was closed');
    return (
      line.bodies.shift() ??
      new Promise((take, fail) => {
        line.readers.push({ take, fail });
      })
    );
  }

  close() {
    const line = this.#line;
    if (!line) return;
    this.#line = undefined;
    this.#onDisconnect();
    for (const { fail } of line.readers) fail(new Error('HttpStream was closed'));
  }
}
