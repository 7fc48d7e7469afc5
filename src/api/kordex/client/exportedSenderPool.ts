import { FloodWaitError } from '../errors';
import type { AuthKey } from '../keyExchange/authKey';
import { ResolvablePromise } from '../resolvablePromise';
import type { PVProtoSender } from '../sender/pvProtoSender';
import { SenderDroppedError } from '../sender/senderDroppedError';
import { pause, type Surroundings } from '../surroundings';

/** What the pool needs from the client. */
type ExportedSenderPoolHost = {
  readonly surroundings: Surroundings;
  isMainDc(dcId: number): boolean;
  getAuthKey(dcId: number): AuthKey | undefined;
  dropAuthKey(dcId: number): void;
  /** Resolves as soon as the main connection is ready. */
  waitUntilReady(): Promise<unknown>;
  createSender(options: { dcId: number; senderIndex: number; onConnectionBreak: () => void }): PVProtoSender;
  connectSender(sender: PVProtoSender, isPremium: boolean): Promise<unknown>;
  /** Signs the user in to another data centre. */
  transferAuthorization(sender: PVProtoSender): Promise<unknown>;
  log(text: string): void;
};

type Entry = {
  readonly dcId: number;
  readonly sender: PVProtoSender;
  readonly ready: Promise<void>;
  borrowers: number;
  isDropped: boolean;
  /** Set while this sender makes a key. Other senders of the data centre wait for that key. */
  keyWait?: ResolvablePromise;
  cancelRelease?: () => void;
};

const RELEASE_DELAY_MS = 30_000;
const RETRY_DELAY_MS = 1000;
const MAX_BROKEN_KEYS = 5;
const BROKEN_KEY_MEMORY_MS = 60_000;

/** Keeps senders beside the main one: for other data centres and for transfers side by side. */
export class ExportedSenderPool {
  readonly #host: ExportedSenderPoolHost;

  readonly #entries = new Map<string, Entry>();

  /** Data centres for which a sender is making a key right now. */
  readonly #keyWaits = new Map<number, ResolvablePromise>();

  /** One entry for each key that the server has recently refused: the id of its data centre. */
  readonly #brokenKeys: number[] = [];

  constructor(host: ExportedSenderPoolHost) {
    this.#host = host;
  }

  /**
   * Returns a connected sender and tries until there is one. Fails only when the data centre refuses several keys in a
   * row. After its last release, the sender is kept for a while.
   */
  async borrow(dcId: number, senderIndex = 0, isPremium = false): Promise<PVProtoSender> {
    for (;;) {
      await this.#host.waitUntilReady();
      if (this.#brokenKeys.filter((id) => id === dcId).length >= MAX_BROKEN_KEYS) throw new Error('SESSION_REVOKED');
      const entry = this.#entries.get(makeKey(dcId, senderIndex)) ?? this.#open(dcId, senderIndex, isPremium);
      entry.borrowers += 1;
      entry.cancelRelease?.();
      entry.cancelRelease = undefined;
      try {
        await entry.ready;
        if (entry.sender.isConnected()) return entry.sender;
      } catch (error) {
        if (!entry.isDropped) throw error;
      }
      this.release(entry.sender);
      await pause(this.#host.surroundings, RETRY_DELAY_MS);
    }
  }

  release(sender: PVProtoSender) {
    const entry = this.#entries.get(makeKey(sender.dcId, sender.senderIndex));
    if (entry?.sender !== sender || !entry.borrowers) return;
    entry.borrowers -= 1;
    this.#log(entry, 'Released exported sender');
    if (entry.borrowers) return;
    entry.cancelRelease = this.#host.surroundings.setTimer(() => this.#drop(entry), RELEASE_DELAY_MS);
  }

  /** Returns a function that reconnects those senders that have received nothing since this call. */
  watchForSilence(): () => void {
    const senders = [...this.#entries.values()].map(({ sender }) => ({ sender, heard: sender.receivedPieces }));
    return () => {
      for (const { sender, heard } of senders) if (sender.receivedPieces === heard) void sender.reconnect();
    };
  }

  /** Closes all senders of a data centre. The next sender makes a new key. */
  cleanUp(dcId: number) {
    const entries = [...this.#entries.values()].filter((entry) => entry.dcId === dcId);
    if (!entries.length) return;
    if (!this.#host.isMainDc(dcId)) this.#host.dropAuthKey(dcId);
    for (const entry of entries) this.#drop(entry);
  }

  closeAll() {
    for (const entry of [...this.#entries.values()]) this.#drop(entry);
  }

  /** Closes all senders for good. Their open requests are never answered. */
  destroy() {
    for (const entry of this.#entries.values()) {
      entry.isDropped = true;
      entry.cancelRelease?.();
      entry.sender.destroy();
    }
    this.#entries.clear();
  }

  #open(dcId: number, senderIndex: number, isPremium: boolean): Entry {
    const onConnectionBreak = () => this.#handleBrokenKey(entry);
    const sender = this.#host.createSender({ dcId, senderIndex, onConnectionBreak });
    const ready = new ResolvablePromise();
    const entry: Entry = { dcId, sender, ready: ready.promise, borrowers: 0, isDropped: false };
    this.#entries.set(makeKey(dcId, senderIndex), entry);
    this.#log(entry, 'Connecting to exported sender');
    ready.resolve(this.#connect(entry, isPremium));
    return entry;
  }

  async #connect(entry: Entry, isPremium: boolean): Promise<void> {
    const { dcId, sender } = entry;
    await this.#agreeOnKeyMaker(entry);
    let isAuthorized = this.#host.isMainDc(dcId);
    while (!entry.isDropped) {
      try {
        await this.#host.connectSender(sender, isPremium);
        if (!isAuthorized) {
          await this.#host.transferAuthorization(sender);
          isAuthorized = true;
        }
        this.#endKeyWait(entry);
        this.#log(entry, 'Connected to exported sender');
        return;
      } catch (error) {
        if (entry.isDropped) return;
        this.#log(entry, `Could not connect: ${error}`);
        await pause(this.#host.surroundings, error instanceof FloodWaitError ? error.seconds * 1000 : RETRY_DELAY_MS);
        if (!entry.isDropped) sender.disconnect();
      }
    }
  }

  /** One sender makes the key of a data centre. The others wait until they can use it. */
  async #agreeOnKeyMaker(entry: Entry): Promise<void> {
    const { dcId, sender } = entry;
    while (!sender.authKey.getKey() && !entry.isDropped) {
      const running = this.#keyWaits.get(dcId);
      if (!running) {
        entry.keyWait = new ResolvablePromise();
        this.#keyWaits.set(dcId, entry.keyWait);
        return;
      }
      await running.promise;
      sender.authKey.setKey(this.#host.getAuthKey(dcId));
    }
  }

  #endKeyWait(entry: Entry) {
    if (!entry.keyWait) return;
    this.#keyWaits.delete(entry.dcId);
    entry.keyWait.resolve();
    entry.keyWait = undefined;
  }

  #handleBrokenKey(entry: Entry) {
    const { dcId, sender } = entry;
    // If another sender has already made a new key, that one stays.
    if (!this.#host.isMainDc(dcId) && this.#host.getAuthKey(dcId)?.equals(sender.authKey)) {
      this.#host.dropAuthKey(dcId);
      this.#brokenKeys.push(dcId);
      this.#host.surroundings.setTimer(() => this.#brokenKeys.shift(), BROKEN_KEY_MEMORY_MS);
    }
    this.#log(entry, 'Its key is broken');
    this.#drop(entry);
  }

  #drop(entry: Entry) {
    if (entry.isDropped) return;
    entry.isDropped = true;
    entry.cancelRelease?.();
    const key = makeKey(entry.dcId, entry.sender.senderIndex);
    if (this.#entries.get(key) === entry) this.#entries.delete(key);
    this.#endKeyWait(entry);
    for (const request of entry.sender.retire()) request.reject(new SenderDroppedError());
    this.#log(entry, 'Closed exported sender');
  }

  #log({ dcId, sender }: Entry, text: string) {
    this.#host.log(`[idx=${sender.senderIndex} dcId=${dcId}] ${text}`);
  }
}

const makeKey = (dcId: number, senderIndex: number) => `${dcId}:${senderIndex}`;
