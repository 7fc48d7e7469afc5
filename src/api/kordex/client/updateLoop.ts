import { getRandomInt } from '../bytes';
import type { Logger } from '../logger';
import type { PVProtoSender } from '../sender/pvProtoSender';
import { limitTime, pause, type Surroundings } from '../surroundings';
import { Api } from '../tl';

type UpdateLoopHost = {
  readonly surroundings: Surroundings;
  readonly logger: Logger;
  /** Returns `undefined` while the client moves to another data centre. */
  getSender(): PVProtoSender | undefined;
  /** Returns a function that reconnects those of the other senders that have received nothing since this call. */
  watchOtherSenders(): () => void;
  onConnectionState(state: 'connected' | 'disconnected'): void;
};

const PASS_INTERVAL_MS = 3000;
const PING_ATTEMPTS = 3;
const PING_TIMEOUT_MS = 5000;
const MAX_PATIENCE = 8;
const PING_RETRY_DELAY_MS = 100;
const STALL_MS = 5000;
const STALL_PING_TIMEOUT_MS = 3000;
const STALL_NOTICE_DELAY_MS = 1000;
const DISCONNECT_DELAY = 60_000;
const SILENCE_MS = 1_800_000;

/** Pings the server every few seconds: a dead link often stays silent instead of closing. */
export class UpdateLoop {
  pingCallback?: () => unknown;

  readonly #host: UpdateLoopHost;

  #hasStarted = false;

  #isStopped = false;

  #lastPongAt?: number;

  /**
   * Multiplies the time-out of pings and grows with each connection that falls silent. On a slow connection, a long
   * answer in one piece delays all others. With a fixed time-out, it would be cut off again and again.
   */
  #patience = 1;

  #lastRequestAt?: number;

  constructor(host: UpdateLoopHost) {
    this.#host = host;
  }

  start() {
    if (this.#hasStarted) return;
    this.#hasStarted = true;
    void this.#run();
  }

  stop() {
    this.#isStopped = true;
  }

  noteRequest() {
    this.#lastRequestAt = this.#host.surroundings.now();
  }

  async #run(): Promise<void> {
    for (;;) {
      await pause(this.#host.surroundings, PASS_INTERVAL_MS);
      if (this.#isStopped) return;
      await this.#pass();
    }
  }

  async #pass(): Promise<void> {
    const { surroundings, logger } = this.#host;
    const sender = this.#host.getSender();
    if (!sender?.isConnected() || sender.isReconnecting) {
      this.#lastPongAt = undefined;
      return;
    }
    const renewSilentSenders = this.#host.watchOtherSenders();
    try {
      await this.#ping(sender);
      this.#lastPongAt = surroundings.now();
      this.#patience = 1;
    } catch (error) {
      this.#lastPongAt = undefined;
      if (this.#isStopped || sender !== this.#host.getSender() || sender.isReconnecting) return;
      logger.warn(`Ping failed: ${error}`);
      this.#patience = Math.min(this.#patience * 2, MAX_PATIENCE);
      // A change of the network breaks all connections at once, but only this one is pinged. The others connect again,
      // too, if they stay silent.
      void sender.reconnect().then(renewSilentSenders);
    }

    if (this.#lastRequestAt !== undefined && surroundings.now() - this.#lastRequestAt > SILENCE_MS) {
      this.#lastPongAt = undefined;
      try {
        await this.pingCallback?.();
      } catch {
        // The next pass tries again.
      }
    }
  }

  async #ping(sender: PVProtoSender): Promise<void> {
    const { surroundings } = this.#host;
    const hasStalled = this.#lastPongAt !== undefined && Math.abs(surroundings.now() - this.#lastPongAt) >= STALL_MS;
    if (hasStalled) {
      await this.#pingAfterStall(sender);
      return;
    }
    const { receivedPieces } = sender;
    for (let attempt = 1; ; attempt++) {
      try {
        await this.#sendPing(sender, PING_TIMEOUT_MS * this.#patience);
        return;
      } catch (error) {
        // The connection is alive but busy with a transfer. A new one would only add to the load.
        if (sender.receivedPieces > receivedPieces) return;
        if (attempt === PING_ATTEMPTS) throw error;
        await pause(surroundings, PING_RETRY_DELAY_MS);
      }
    }
  }

  /**
   * Called after the computer slept, was busy, or changed its clock. The connection may be dead, and the user should
   * know soon. Updates whose time seemed wrong were refused, so the app fetches them once the ping is answered.
   */
  async #pingAfterStall(sender: PVProtoSender): Promise<void> {
    const { surroundings, onConnectionState } = this.#host;
    const cancelNotice = surroundings.setTimer(() => onConnectionState('disconnected'), STALL_NOTICE_DELAY_MS);
    await this.#sendPing(sender, STALL_PING_TIMEOUT_MS);
    cancelNotice();
    onConnectionState('connected');
  }

  async #sendPing(sender: PVProtoSender, timeoutMs: number): Promise<void> {
    const { surroundings } = this.#host;
    const pingId = BigInt(getRandomInt(-Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER, surroundings));
    const ping = new Api.PingDelayDisconnect({ pingId, disconnectDelay: DISCONNECT_DELAY });
    await limitTime(surroundings, sender.send(ping), timeoutMs, () => new Error('TIMEOUT'));
  }
}
