import type { Logger } from '../logger';
import { realSurroundings, type Surroundings } from '../surroundings';
import { AsyncQueue } from './asyncQueue';
import { HttpStream } from './httpStream';
import { ObfuscatedIO } from './obfuscation';
import { AbridgedPacketCodec, type ByteSource, type PacketCodec } from './packetCodec';
import { PromisedWebSockets } from './webSocketStream';

/** Carries whole packets between a sender and one data centre. */
export abstract class Connection {
  /** Whether the server can send only in answer to a request. Then a request always has to be open. */
  readonly shouldLongPoll: boolean = false;

  protected _isConnected = false;

  constructor(
    readonly _ip: string,
    readonly _port: number,
    readonly _dcId: number,
    readonly _log: Logger,
    readonly _testServers = false,
    readonly _isPremium = false,
    protected readonly surroundings: Surroundings = realSurroundings,
  ) {}

  abstract connect(): Promise<void>;

  /** With `fromCallback`, the socket has already closed by itself. */
  abstract disconnect(fromCallback?: boolean): Promise<void>;

  /** Grows with each piece of an answer, so that a long answer shows that the connection is alive. */
  abstract readonly receivedPieces: number;

  abstract send(packet: Uint8Array): Promise<void>;

  abstract recv(): Promise<Uint8Array<ArrayBuffer>>;

  isConnected() {
    return this._isConnected;
  }

  protected abstract readonly transportName: string;

  toString() {
    return `${this._ip}:${this._port}/${this.transportName}`;
  }
}

export type ConnectionClass = new (...args: ConstructorParameters<typeof Connection>) => Connection;

/** The packets received since the connection was opened. An empty entry only wakes up `recv`. */
type Inbox = { packets: AsyncQueue<Uint8Array<ArrayBuffer> | undefined>; isOver: boolean };

abstract class SocketConnection extends Connection {
  protected readonly socket = new PromisedWebSockets(() => void this.disconnect(true), this.surroundings);

  protected abstract readonly codec: PacketCodec;

  #inbox: Inbox = { packets: new AsyncQueue(), isOver: true };

  get receivedPieces() {
    return this.socket.receivedPieces;
  }

  async connect() {
    await this.socket.connect(this._port, this._ip, this._testServers, this._isPremium);
    const source = this.startStream();
    this.#inbox = { packets: new AsyncQueue(), isOver: false };
    this._isConnected = true;
    void this.#receiveAll(source, this.#inbox);
  }

  async disconnect(fromCallback = false) {
    if (!this._isConnected) return;
    this._isConnected = false;
    if (!fromCallback) this.socket.close();
  }

  async send(packet: Uint8Array) {
    if (!this._isConnected) throw new Error('Not connected');
    try {
      await this.writeEncoded(this.codec.encodePacket(packet));
    } catch (error) {
      this._log.info('The server closed the connection while sending');
      throw error;
    }
  }

  /** Returns packets that arrived before the end even after it, since the last one may tell the reason. */
  async recv() {
    const inbox = this.#inbox;
    while (!inbox.isOver || !inbox.packets.isEmpty) {
      const packet = await inbox.packets.pop();
      if (packet) return packet;
    }
    throw new Error('Not connected');
  }

  /** Writes the first bytes that the server expects. Returns the source of the packets. */
  protected abstract startStream(): ByteSource;

  protected abstract writeEncoded(bytes: Uint8Array<ArrayBuffer>): void | Promise<void>;

  async #receiveAll(source: ByteSource, inbox: Inbox) {
    try {
      for (;;) {
        const packet = await this.codec.readPacket(source);
        if (!packet.length) throw new Error('no data received');
        await inbox.packets.push(packet);
      }
    } catch {
      inbox.isOver = true;
      void inbox.packets.push(undefined);
      if (inbox !== this.#inbox) return;
      this._log.info('connection closed');
      await this.disconnect();
    }
  }
}

export class ConnectionTCPAbridged extends SocketConnection {
  protected readonly transportName = 'TCPAbridged';

  protected readonly codec = new AbridgedPacketCodec();

  protected startStream() {
    this.socket.write(this.codec.tag);
    return this.socket;
  }

  protected writeEncoded(bytes: Uint8Array) {
    this.socket.write(bytes);
  }
}

export class ConnectionTCPObfuscated extends SocketConnection {
  protected readonly transportName = 'TCPObfuscated';

  protected readonly codec = new AbridgedPacketCodec();

  #obfuscation?: ObfuscatedIO;

  protected startStream() {
    this.#obfuscation = new ObfuscatedIO(this.socket, this.codec.obfuscateTag, this.surroundings);
    this.socket.write(this.#obfuscation.header);
    return this.#obfuscation;
  }

  protected writeEncoded(bytes: Uint8Array<ArrayBuffer>) {
    return this.#obfuscation!.write(bytes);
  }
}

/** Sends one request for each packet, for networks that block WebSockets. */
export class HttpConnection extends Connection {
  override readonly shouldLongPoll = true;

  protected readonly transportName = 'Http';

  readonly #stream = new HttpStream(() => void this.disconnect(true), this.surroundings);

  get receivedPieces() {
    return this.#stream.receivedPieces;
  }

  async connect() {
    await this.#stream.connect(this._port, this._ip, this._testServers, this._isPremium);
    this._isConnected = true;
  }

  async disconnect(fromCallback = false) {
    if (!this._isConnected) return;
    this._isConnected = false;
    if (!fromCallback) this.#stream.close();
  }

  /** Resolves when the server has answered. */
  async send(packet: Uint8Array) {
    if (!this._isConnected) throw new Error('Not connected');
    await this.#stream.write(packet);
  }

  recv() {
    return this.#stream.read();
  }
}
