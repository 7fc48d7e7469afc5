import { realSurroundings, type Surroundings } from '../surroundings';
import { buildEndpointUrl } from './endpoint';
import { checkPacketSize } from './packetCodec';

const REQUEST_TIMEOUT_MS = 10000;
/** What a slow line carries. A file part takes its time there, and would else be given up again and again. */
const SLOW_BYTES_PER_MS = 4;

type Reader = { take: (body: Uint8Array<ArrayBuffer>) => void; fail: (reason: Error) => void };

/** What belongs to one opening of the stream; late answers of an earlier one are recognised by it. */
type Line = { url: string; bodies: Uint8Array<ArrayBuffer>[]; readers: Reader[] };

/** Requests and their answers over HTTP, for networks that let no WebSocket through. */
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

  /** Ends when the answer has arrived. */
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

  /** The oldest answer that nobody has read yet. */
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
