import type { DataCentre } from '../../localServer/protocol/dataCentre';
import { createPacketStream } from '../../localServer/transport/obfuscation';
import type { SocketListener, Surroundings } from '../../src/api/kordex/surroundings';
import { SeededRandom, type SimulatedTime } from './simulatedTime';

/** The current state of the network. Probabilities are per packet unless a comment says otherwise. */
export type Weather = {
  minDelayMs: number;
  maxDelayMs: number;
  /** A later message arrives first. */
  reorder: number;
  repeat: number;
  /** The bytes arrive in several pieces. */
  split: number;
  /** The connection breaks while the packet is on its way. */
  cut: number;
  /** The connection stays open, but nothing gets through any longer. */
  freeze: number;
  /** The probability that a connection opens but lets nothing through. */
  silent: number;
  /** The probability that a connection closes as soon as it is open. */
  refused: number;
  bytesPerSecond: number;
  /** Longer messages always arrive in several pieces. */
  maxPieceBytes: number;
  areSocketsBlocked: boolean;
};

export const FAIR_WEATHER: Weather = {
  minDelayMs: 5,
  maxDelayMs: 60,
  reorder: 0,
  repeat: 0,
  split: 0,
  cut: 0,
  freeze: 0,
  silent: 0,
  refused: 0,
  bytesPerSecond: Number.POSITIVE_INFINITY,
  maxPieceBytes: 16 * 1024,
  areSocketsBlocked: false,
};

/** Makes a state in which something happens to about every tenth message. */
export function drawBadWeather(random: SeededRandom): Weather {
  return {
    ...FAIR_WEATHER,
    maxDelayMs: random.between(50, 1500),
    reorder: random.between(0, 0.1),
    repeat: random.between(0, 0.1),
    split: random.between(0, 0.1),
    cut: random.between(0, 0.02),
    freeze: random.between(0, 0.005),
    silent: random.between(0, 0.3),
  };
}

type Wire = { readonly port: number; isOpen: boolean; isFrozen: boolean; cut(): void };

const ABNORMAL_CLOSURE = { code: 1006, reason: '', wasClean: false };

/** Connects a client with the data centres of this process, and simulates everything that can go wrong on the way. */
export class SimulatedNetwork {
  weather = FAIR_WEATHER;

  readonly wires: Wire[] = [];

  readonly #time: SimulatedTime;

  readonly #random: SeededRandom;

  readonly #dataCentres: ReadonlyMap<number, DataCentre>;

  readonly #onlineListeners = new Set<() => void>();

  readonly #unreachablePorts = new Set<number>();

  #serversAreBackAt = 0;

  constructor(time: SimulatedTime, random: SeededRandom, dataCentresByPort: ReadonlyMap<number, DataCentre>) {
    this.#time = time;
    this.#random = random;
    this.#dataCentres = dataCentresByPort;
  }

  get openWires(): Wire[] {
    return this.wires.filter(({ isOpen }) => isOpen);
  }

  goOffline() {
    this.weather = { ...this.weather, areSocketsBlocked: true };
    for (const wire of this.openWires) wire.cut();
  }

  comeOnline() {
    this.weather = { ...this.weather, areSocketsBlocked: false };
    for (const run of [...this.#onlineListeners]) run();
  }

  toggle() {
    if (this.weather.areSocketsBlocked) this.comeOnline();
    else this.goOffline();
  }

  /** Makes one data centre unreachable. */
  loseDataCentre(port: number) {
    this.#unreachablePorts.add(port);
    for (const wire of this.openWires) if (wire.port === port) wire.cut();
  }

  findDataCentre(port: number) {
    this.#unreachablePorts.delete(port);
  }

  /**
   * Restarts the servers behind a gateway that keeps connections open. Packets are lost for this time, and all sessions
   * are forgotten.
   */
  restartServers(ms: number) {
    this.#serversAreBackAt = this.#time.now() + ms;
    for (const dataCentre of this.#dataCentres.values()) dataCentre.forgetSessions();
  }

  /** The clock, timers, random numbers and connections of a client in this network. Its clock can be wrong. */
  makeSurroundings(seed: number, clockErrorMs = 0): Surroundings {
    // The client has its own random numbers. So a change in how many it needs doesn't change the network's behaviour.
    const random = new SeededRandom(seed);
    return {
      now: () => Math.floor(this.#time.now() + clockErrorMs),
      setTimer: this.#time.setTimer,
      randomBytes: random.bytes,
      openSocket: (url, listener) => this.#openSocket(url, listener),
      post: (url, body, timeoutMs) => this.#post(url, body, timeoutMs),
      sendBeacon: async (url, body) => void (await this.#post(url, body, 0)),
      onOffline: () => () => undefined,
      onOnline: (run) => {
        this.#onlineListeners.add(run);
        return () => this.#onlineListeners.delete(run);
      },
      openDownloadFile: () => Promise.reject(new Error('There are no files here')),
    };
  }

  #openSocket(url: string, listener: SocketListener) {
    const port = Number(new URL(url).port);
    const dataCentre = this.#dataCentres.get(port);
    let lastToServer = 0;
    let lastToClient = 0;

    const close = () => {
      if (!wire.isOpen) return;
      wire.isOpen = false;
      dataCentre?.linkClosed(link);
      this.#later(() => listener.onClose(ABNORMAL_CLOSURE));
    };
    const wire: Wire = { port, isOpen: false, isFrozen: false, cut: close };

    // Bytes on the wire always arrive in their order. Only whole messages can overtake each other, before they are
    // sent.
    const transport = (bytes: Uint8Array, last: number, deliver: (bytes: Uint8Array<ArrayBuffer>) => void): number => {
      let at = last;
      for (const piece of this.#split(bytes)) {
        at = Math.max(at, this.#time.now() + this.#drawDelay()) + (piece.length / this.weather.bytesPerSecond) * 1000;
        this.#time.setTimer(() => {
          if (wire.isOpen && !wire.isFrozen) deliver(piece);
        }, at - this.#time.now());
      }
      return at;
    };
    const stream = createPacketStream((packet) => {
      this.#disturb(wire, () => {
        if (this.#time.now() >= this.#serversAreBackAt) dataCentre!.receive(packet, link);
      });
    });
    const link = {
      send: (packet: Uint8Array) => {
        this.#disturb(wire, () => {
          lastToClient = transport(stream.encode(packet), lastToClient, listener.onMessage);
        });
      },
    };

    this.#later(() => {
      if (!dataCentre || this.weather.areSocketsBlocked || this.#unreachablePorts.has(port)) {
        listener.onError();
        listener.onClose(ABNORMAL_CLOSURE);
        return;
      }
      wire.isOpen = true;
      wire.isFrozen = this.#random.happens(this.weather.silent);
      this.wires.push(wire);
      listener.onOpen();
      if (this.#random.happens(this.weather.refused)) wire.cut();
    });
    return {
      send: (bytes: Uint8Array) => {
        lastToServer = transport(bytes.slice(), lastToServer, (piece) => {
          if (!stream.receive(piece)) close();
        });
      },
      close,
    };
  }

  async #post(url: string, body: Uint8Array, timeoutMs: number) {
    const dataCentre = this.#dataCentres.get(Number(new URL(url).port));
    await this.#travel();
    if (!dataCentre || this.#random.happens(this.weather.cut)) throw new Error('The network is down');
    if (!body.length) return { status: 200, body: new Uint8Array() };

    const answer = await Promise.race([
      dataCentre.receivePost(body.slice()),
      new Promise<undefined>((resolve) => {
        this.#time.setTimer(() => resolve(undefined), timeoutMs);
      }),
    ]);
    await this.#travel();
    if (!answer || this.#random.happens(this.weather.cut)) throw new Error('The network is down');
    return { status: 200, body: new Uint8Array(answer) };
  }

  #disturb(wire: Wire, pass: () => void) {
    const { cut, freeze, repeat, reorder } = this.weather;
    if (this.#random.happens(cut)) wire.cut();
    if (this.#random.happens(freeze)) wire.isFrozen = true;
    const passIfOpen = () => {
      if (wire.isOpen && !wire.isFrozen) pass();
    };
    if (this.#random.happens(repeat)) passIfOpen();
    if (this.#random.happens(reorder)) this.#later(passIfOpen);
    else passIfOpen();
  }

  #split(bytes: Uint8Array): Uint8Array<ArrayBuffer>[] {
    const { maxPieceBytes } = this.weather;
    if (bytes.length > maxPieceBytes) {
      return [...this.#split(bytes.subarray(0, maxPieceBytes)), ...this.#split(bytes.subarray(maxPieceBytes))];
    }
    const whole = new Uint8Array(bytes);
    if (whole.length < 2 || !this.#random.happens(this.weather.split)) return [whole];
    const middle = 1 + Math.floor(this.#random.next() * (whole.length - 1));
    return [whole.slice(0, middle), ...this.#split(whole.slice(middle))];
  }

  #later(run: () => void) {
    this.#time.setTimer(run, this.#drawDelay());
  }

  #travel(): Promise<void> {
    return new Promise((resolve) => this.#later(resolve));
  }

  #drawDelay() {
    return this.#random.between(this.weather.minDelayMs, this.weather.maxDelayMs);
  }
}
