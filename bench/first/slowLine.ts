import { once } from 'node:events';
import { type AddressInfo, connect, createServer, type Server, type Socket } from 'node:net';

export type LineSpeed = { downKbits: number; upKbits: number; roundTripMs: number };

/** As many bytes as usual packets carry. */
const PACKET_BYTES = 1460;
/** How much a connection may send before the line has taken it. */
const WINDOW_BYTES = 64_000;

/** A single slow line, which all connections of a device share. Each gets a port of its own. */
export class SlowLine {
  readonly #roundTripMs: number;
  readonly #down: Direction;
  readonly #up: Direction;
  readonly #servers: Server[] = [];
  readonly #sockets = new Set<Socket>();

  constructor({ downKbits, upKbits, roundTripMs }: LineSpeed) {
    this.#roundTripMs = roundTripMs;
    this.#down = new Direction(downKbits, roundTripMs / 2);
    this.#up = new Direction(upKbits, roundTripMs / 2);
  }

  get receivedBytes() {
    return this.#down.sentBytes;
  }

  /** Returns the port that leads to the given one over this line. */
  async leadTo(port: number) {
    const server = createServer((client) => {
      const target = connect(port, '127.0.0.1');
      for (const socket of [client, target]) {
        this.#sockets.add(socket);
        socket.setNoDelay(true);
        socket.on('error', () => {});
        socket.on('close', () => this.#sockets.delete(socket));
      }
      // A connection costs a round trip before its first byte.
      client.pause();
      setTimeout(() => client.resume(), this.#roundTripMs);
      this.#up.carry(client, target);
      this.#down.carry(target, client);
    });
    this.#servers.push(server);
    await once(server.listen(0, '127.0.0.1'), 'listening');
    return (server.address() as AddressInfo).port;
  }

  close() {
    for (const server of this.#servers) server.close();
    for (const socket of this.#sockets) socket.destroy();
  }
}

type Waiting = { from: Socket; to: Socket; data: Buffer; isEnd?: boolean };

/** Sends the packets of all connections in turn. */
class Direction {
  sentBytes = 0;
  readonly #bytesPerMs: number;
  readonly #delayMs: number;
  readonly #waiting: Waiting[] = [];
  #freeAt = 0;
  #isSending = false;

  constructor(kbits: number, delayMs: number) {
    this.#bytesPerMs = kbits / 8;
    this.#delayMs = delayMs;
  }

  carry(from: Socket, to: Socket) {
    from.on('data', (data) => this.#add({ from, to, data }));
    from.on('end', () => this.#add({ from, to, data: Buffer.alloc(0), isEnd: true }));
  }

  #add({ from, to, data, isEnd }: Waiting) {
    const waiting = this.#waiting.find((one) => one.from === from);
    if (waiting) Object.assign(waiting, { data: Buffer.concat([waiting.data, data]), isEnd });
    else this.#waiting.push({ from, to, data, isEnd });
    if ((waiting?.data.length ?? 0) > WINDOW_BYTES) from.pause();
    this.#send();
  }

  #send() {
    const next = this.#isSending ? undefined : this.#waiting.shift();
    if (!next) return;

    this.#isSending = true;
    const { from, to, data, isEnd } = next;
    const packet = data.subarray(0, PACKET_BYTES);
    const rest = data.subarray(PACKET_BYTES);
    if (rest.length) this.#waiting.push({ ...next, data: rest });
    if (rest.length < WINDOW_BYTES) from.resume();

    // Timers are late by a part of a millisecond, which must not add up.
    const now = performance.now();
    this.#freeAt = Math.max(this.#freeAt, now) + packet.length / this.#bytesPerMs;
    setTimeout(() => {
      this.sentBytes += packet.length;
      setTimeout(() => (isEnd && !rest.length ? to.end(packet) : to.write(packet)), this.#delayMs);
      this.#isSending = false;
      this.#send();
    }, this.#freeAt - now);
  }
}
