import type { Connection } from '../connection/connection';
import { buildEndpointUrl } from '../connection/endpoint';
import { InvalidBufferError, SecurityError, TypeNotFoundError } from '../errors';
import { doAuthentication } from '../keyExchange/authenticator';
import { AuthKey } from '../keyExchange/authKey';
import { PlainSender } from '../keyExchange/plainSender';
import type { Logger } from '../logger';
import { MessagePacker } from '../messages/messagePacker';
import { EncryptionState } from '../messages/messageState';
import { PendingRequest } from '../messages/pendingRequest';
import { ResolvablePromise } from '../resolvablePromise';
import { pause, watchForNetwork } from '../surroundings';
import { Api, type TlRequest } from '../tl';
import { UpdateConnectionState, UpdateServerTimeOffset } from './connectionUpdates';
import { IncomingMessages } from './incomingMessages';
import { SenderDroppedError } from './senderDroppedError';
import type { ConnectionFactory, ConnectionPair, SenderOptions } from './senderOptions';

/** One open connection. Its loops end with it, so that old and new ones never mix. */
class Link {
  receivedPackets = 0;

  /** Settled by the first packet from the server, or by the end. */
  readonly firstPacket = new ResolvablePromise();

  readonly #end = new AbortController();

  constructor(readonly connection: Connection) {}

  get isAlive() {
    return !this.#end.signal.aborted;
  }

  get signal() {
    return this.#end.signal;
  }

  end() {
    this.#end.abort(new SenderDroppedError());
    this.firstPacket.resolve();
  }
}

/** One wish to be connected. Another `connect`, a reconnect or a disconnect ends it. */
type Undertaking = { isOver: boolean };

const RECONNECT_PAUSE_MS = 1000;
const KEY_EXCHANGE_TIMEOUT_MS = 30_000;
/** Even a slow network carries the largest file part in this time. */
const MAX_SILENCE_MS = 60_000;
const LONG_POLL = { maxDelay: 500, waitAfter: 150, maxWait: 3000 };
const SHORT_POLL = { maxDelay: 0, waitAfter: 0, maxWait: 0 };

/** Owns the link to one data centre and keeps it alive. */
export class PVProtoSender {
  readonly dcId: number;

  readonly senderIndex: number;

  readonly authKey: AuthKey;

  userDisconnected = false;

  isConnecting = false;

  isReconnecting = false;

  readonly #options: SenderOptions;

  readonly #logger: Logger;

  readonly #state: EncryptionState;

  readonly #sendQueue: MessagePacker;

  readonly #longPollQueue: MessagePacker;

  readonly #incoming: IncomingMessages;

  #openConnections?: ConnectionFactory;

  #connections?: ConnectionPair;

  #link?: Link;

  #undertaking: Undertaking = { isOver: true };

  #isFallback = false;

  #isSendingLongPoll = false;

  #isRetired = false;

  constructor(authKey: AuthKey | undefined, options: SenderOptions) {
    this.#options = options;
    this.#logger = options.logger;
    this.dcId = options.dcId;
    this.senderIndex = options.senderIndex ?? 0;
    this.authKey = authKey ?? new AuthKey();
    this.#state = new EncryptionState(this.authKey, options.logger, options.surroundings);
    this.#sendQueue = new MessagePacker(this.#state, options.logger);
    this.#longPollQueue = new MessagePacker(this.#state, options.logger);
    this.#incoming = new IncomingMessages({
      state: this.#state,
      sendQueue: this.#sendQueue,
      logger: options.logger,
      isLongPolling: () => this.#isFallback,
      onUpdate: (update) => options.updateCallback?.(update),
      onTimeOffset: (timeOffset) => options.updateCallback?.(new UpdateServerTimeOffset(timeOffset)),
      onAuthorizationLost: () => this.#handleBadAuthKey(true),
    });
  }

  isConnected(): boolean {
    return Boolean(this.#link?.isAlive);
  }

  /** Over the present link. More of them tell that it is alive. */
  get receivedPackets(): number {
    return this.#link?.receivedPackets ?? 0;
  }

  getConnection(): Connection | undefined {
    return this.#isFallback ? this.#connections?.fallback : this.#connections?.main;
  }

  /**
   * Tries until it succeeds. False when there was nothing to do; fails when the attempts
   * run out or somebody disconnects meanwhile.
   */
  async connect(openConnections: ConnectionFactory, force = false): Promise<boolean> {
    if (this.isConnected() && !force) {
      this.#logger.info('User is already connected!');
      return false;
    }
    this.userDisconnected = false;
    this.#openConnections = openConnections;
    await this.#connectWith(openConnections(), this.#begin());
    return true;
  }

  disconnect() {
    this.userDisconnected = true;
    this.#logger.info('Disconnecting...');
    this.#undertaking.isOver = true;
    this.isConnecting = false;
    this.isReconnecting = false;
    this.#closeLink();
  }

  /** Closes the link and opens a new one, in a new session; unanswered requests move along. */
  async reconnect(): Promise<void> {
    if (!this.isConnected() || this.isReconnecting || !this.#openConnections) return;
    if (this.#options.autoReconnect === false) {
      this.disconnect();
      return;
    }
    this.isReconnecting = true;
    this.#link!.end();
    const undertaking = this.#begin();
    const network = watchForNetwork(this.#options.surroundings);
    await Promise.race([network.isBack, pause(this.#options.surroundings, RECONNECT_PAUSE_MS)]);
    network.stop();
    if (undertaking.isOver) return;

    this.#debugConsole('Reconnecting...');
    this.#logger.info('Started reconnecting');
    this.#closeLink();
    try {
      await this.#connectWith(this.#openConnections(), undertaking);
      this.#options.autoReconnectCallback?.();
    } catch (error) {
      if (!undertaking.isOver) this.#logger.error(`Could not reconnect: ${error}`);
    }
  }

  send<Answer>(request: TlRequest<Answer>, abortSignal?: AbortSignal): Promise<Answer> {
    const pending = new PendingRequest(request, abortSignal);
    this.addStateToQueue(pending);
    return pending.promise as Promise<Answer>;
  }

  addStateToQueue(request: PendingRequest) {
    if (this.#isRetired) {
      request.reject(new SenderDroppedError());
      return;
    }
    this.#logger.debug(`Send ${request.request.className}`);
    this.#sendQueue.append(request);
  }

  async sendBeacon(request: TlRequest): Promise<void> {
    const { sendToOrigin } = this.#options;
    const connection = this.getConnection();
    if (!this.isConnected() || !connection) throw new Error('Cannot send requests while disconnected');
    const packed = this.#sendQueue.getBeacon(new PendingRequest(request));
    if (!packed) return;
    const data = await this.#state.encryptMessageData(packed);
    const { _ip: host, _port: port, _testServers: isTestServer, _isPremium: isPremium } = connection;
    sendToOrigin?.({ type: 'sendBeacon', data, url: buildEndpointUrl('http', host, port, isTestServer, isPremium) });
  }

  /** Disconnects for good. The requests without an answer, sent or not, are the caller's from now on. */
  retire(): PendingRequest[] {
    this.#isRetired = true;
    this.disconnect();
    return [...this.#incoming.takePending(), ...this.#sendQueue.takeAll()].filter(
      ({ request }) => request.classType === 'request',
    );
  }

  /** Disconnects for good, and nobody gets an answer any more. */
  destroy() {
    this.retire();
  }

  /** Over HTTP the server can only answer, so a question without hurry is always kept with it. */
  checkLongPoll() {
    if (!this.#isFallback || this.#isSendingLongPoll) return;
    this.#isSendingLongPoll = true;
    this.#longPollQueue.append(new PendingRequest(new Api.HttpWait(LONG_POLL)));
  }

  #begin(): Undertaking {
    this.#undertaking.isOver = true;
    this.#undertaking = { isOver: false };
    return this.#undertaking;
  }

  async #connectWith(connections: ConnectionPair, undertaking: Undertaking): Promise<void> {
    const { retries = Number.POSITIVE_INFINITY, retriesToFallback = 1, delay = 2000, surroundings } = this.#options;
    const { shouldAllowHttpTransport: isHttpAllowed, shouldForceHttpTransport } = this.#options;
    const isHttpForced = Boolean(shouldForceHttpTransport && isHttpAllowed);
    this.#closeLink();
    this.#connections = connections;
    this.#isFallback = isHttpForced;
    this.isConnecting = true;

    for (let attempt = 0; attempt < retries + retriesToFallback; attempt++) {
      if (attempt >= retriesToFallback && isHttpAllowed && !this.#isFallback) {
        this.#isFallback = true;
        this.#logger.warn('Using fallback connection');
      }
      const network = watchForNetwork(surroundings);
      try {
        this.#logger.warn('Connecting...');
        await this.#openLink(this.getConnection()!, undertaking);
        this.#logger.warn('Connected!');
        this.#emitState('connected');
        if (this.#isFallback && !isHttpForced) void this.#returnToMain(this.#link!);
        return;
      } catch (error) {
        if (undertaking.isOver) throw new SenderDroppedError();
        if (attempt === 0) this.#emitState('disconnected');
        const transport = this.#isFallback ? 'HTTP' : 'WebSocket';
        this.#logger.error(`${transport} connection failed attempt: ${attempt + 1}`);
        this.#logger.error(String(error));
        await Promise.race([network.isBack, pause(surroundings, delay)]);
        if (undertaking.isOver) throw new SenderDroppedError();
      } finally {
        network.stop();
      }
    }
    this.isConnecting = false;
    this.isReconnecting = false;
    throw new Error(`Could not connect to data centre ${this.dcId}`);
  }

  async #openLink(connection: Connection, undertaking: Undertaking): Promise<void> {
    if (!connection.isConnected()) {
      this.#logger.info(`Connecting to ${connection}...`);
      await connection.connect();
      this.#logger.debug('Connection success!');
    }
    try {
      if (undertaking.isOver) throw new SenderDroppedError();
      if (this.authKey.getKey()) this.#logger.debug(`Already have an auth key for dc ${this.dcId}`);
      else await this.#createAuthKey(connection, undertaking);
    } catch (error) {
      // A half-finished exchange would leave answers behind that confuse the next one.
      void connection.disconnect();
      throw error;
    }

    const link = new Link(connection);
    this.#link = link;
    // Answers of the last session are lost, so its requests go out again; in a new one the server can tell.
    this.#state.reset();
    this.isConnecting = false;
    this.isReconnecting = false;
    this.#sendQueue.prepend(this.#incoming.takePending());
    // The server refuses whatever comes without its salt, and names it then. That should cost no file part.
    if (!this.#state.salt) this.#sendQueue.append(new PendingRequest(new Api.Ping({ pingId: 0n })));
    void this.#runSendLoop(link);
    void this.#runReceiveLoop(link);
    if (this.#options.isExported) void this.#watchSilence(link);
    if (connection.shouldLongPoll) {
      this.#isSendingLongPoll = false;
      this.#longPollQueue.clear();
      void this.#runLongPollLoop(link);
      this.checkLongPoll();
    }
    this.#logger.info(`Connection to ${connection} complete!`);
  }

  async #createAuthKey(connection: Connection, undertaking: Undertaking): Promise<void> {
    const { surroundings, authKeyCallback, updateCallback } = this.#options;
    this.#logger.debug('New auth_key attempt ...');
    // Nothing else watches the link yet; a silent one would hold up the start for ever.
    const stopTimer = surroundings.setTimer(() => void connection.disconnect(), KEY_EXCHANGE_TIMEOUT_MS);
    try {
      const plainSender = new PlainSender(connection, this.#logger, surroundings);
      const { authKey, timeOffset } = await doAuthentication(plainSender, this.#logger, surroundings);
      if (undertaking.isOver) throw new SenderDroppedError();
      this.#logger.debug('Generated new auth_key successfully');
      this.authKey.setKey(authKey);
      this.#state.timeOffset = timeOffset;
    } finally {
      stopTimer();
    }
    updateCallback?.(new UpdateServerTimeOffset(this.#state.timeOffset));
    authKeyCallback?.(this.authKey, this.dcId);
  }

  #closeLink() {
    const link = this.#link;
    if (!link) return;
    this.#link = undefined;
    link.end();
    this.#emitState('disconnected');
    this.#logger.info(`Disconnecting from ${link.connection}...`);
    void link.connection.disconnect();
    // Releases loops that wait for something to send, so that they notice their end.
    this.#sendQueue.append(undefined);
    this.#longPollQueue.append(undefined);
  }

  /** While on the fallback, looks again and again whether the main connection works. */
  async #returnToMain(link: Link): Promise<void> {
    const { isExported, retryMainConnectionDelay = 10_000, surroundings } = this.#options;
    const { main } = this.#connections!;
    while (link.isAlive && !isExported) {
      this.#logger.debug('Trying to reconnect to main connection');
      try {
        await main.connect();
      } catch {
        this.#logger.error(`Failed to reconnect to main connection, retrying in ${retryMainConnectionDelay}ms`);
        await pause(surroundings, retryMainConnectionDelay);
        continue;
      }
      if (!link.isAlive) {
        void main.disconnect();
        return;
      }
      this.#logger.warn('Reconnected to main connection');
      this.isReconnecting = true;
      const { fallback } = this.#openConnections!();
      // A later failure is dealt with by the attempts themselves.
      await this.#connectWith({ main, fallback }, this.#begin()).catch(() => undefined);
    }
  }

  async #runSendLoop(link: Link): Promise<void> {
    while (link.isAlive) {
      this.#incoming.flushAcknowledgements();
      this.#logger.debug(`Waiting for messages to send... ${this.isReconnecting}`);
      await this.#sendQueue.wait();
      if (!link.isAlive) return;

      if (link.connection.shouldLongPoll) this.#sendQueue.append(new PendingRequest(new Api.HttpWait(SHORT_POLL)));
      this.#incoming.flushAcknowledgements();
      const packed = this.#sendQueue.get();
      if (!packed) continue;

      const { batch, data } = packed;
      this.#logger.debug(`Got ${batch.length} message(s) to send`);
      for (const pending of batch) {
        if (pending.request.classType === 'request') this.#incoming.expectAnswer(pending);
      }
      if (!(await this.#transmit(link, batch, data))) return;
      if (!this.#state.salt) await link.firstPacket.promise;
    }
  }

  async #runLongPollLoop(link: Link): Promise<void> {
    while (link.isAlive) {
      await this.#longPollQueue.wait();
      if (!link.isAlive) return;
      const packed = this.#longPollQueue.get();
      if (!packed) continue;
      if (!(await this.#transmit(link, packed.batch, packed.data))) return;
      this.#isSendingLongPoll = false;
      this.checkLongPoll();
    }
  }

  /** False when the link broke; the requests of the batch then wait for the next one. */
  async #transmit(link: Link, batch: PendingRequest[], data: Uint8Array): Promise<boolean> {
    this.#logger.debug(`Encrypting ${batch.length} message(s) in ${data.length} bytes for sending`);
    try {
      const packet = await this.#state.encryptMessageData(data, link.signal);
      await link.connection.send(packet);
    } catch (error) {
      if (link.isAlive) {
        this.#logger.error(String(error));
        this.#logger.info('Connection closed while sending data');
        void this.reconnect();
      }
      return false;
    }
    this.#logger.debug('Encrypted messages put in a queue to be sent');
    return link.isAlive;
  }

  async #runReceiveLoop(link: Link): Promise<void> {
    while (link.isAlive) {
      this.#logger.debug('Receiving items from the network...');
      let packet: Uint8Array<ArrayBuffer>;
      try {
        packet = await link.connection.recv();
      } catch (error) {
        if (!link.isAlive) return;
        this.#logger.error(String(error));
        this.#logger.warn('Connection closed while receiving data');
        void this.reconnect();
        return;
      }
      if (!link.isAlive) return;
      link.receivedPackets += 1;
      if (!(await this.#takeIn(packet))) return;
      link.firstPacket.resolve();
      this.checkLongPoll();
    }
  }

  /** Nobody pings over exported senders, and a link may die without closing. */
  async #watchSilence(link: Link): Promise<void> {
    while (link.isAlive) {
      const { receivedPackets } = link;
      const wasExpecting = this.#incoming.isExpectingAnswers;
      await pause(this.#options.surroundings, MAX_SILENCE_MS);
      if (link.isAlive && wasExpecting && link.receivedPackets === receivedPackets) void this.reconnect();
    }
  }

  /** False when nothing more can come over this link. */
  async #takeIn(packet: Uint8Array<ArrayBuffer>): Promise<boolean> {
    try {
      const message = await this.#state.decryptMessageData(packet);
      this.#incoming.process(message);
      return true;
    } catch (error) {
      if (error instanceof TypeNotFoundError) {
        this.#logger.info(
          `Type ${error.invalidConstructorId} not found, remaining data ${error.remaining.length} bytes`,
        );
        return true;
      }
      if (error instanceof SecurityError) {
        this.#logger.warn(`Security error while unpacking a received message: ${error}`);
        return true;
      }
      if (error instanceof InvalidBufferError && error.code === 404) {
        this.#handleBadAuthKey();
        return false;
      }
      if (error instanceof InvalidBufferError) this.#logger.warn(`Invalid buffer ${error.code} for dc ${this.dcId}`);
      else this.#logger.error(`Unhandled error while receiving data: ${error}`);
      void this.reconnect();
      return false;
    }
  }

  #handleBadAuthKey(isFromRpcError = false) {
    const { isMainSender, isExported, onConnectionBreak } = this.#options;
    if (isMainSender && isFromRpcError) return;
    this.#logger.warn(`Broken authorization key for dc ${this.dcId}, resetting...`);
    if (isExported) onConnectionBreak?.(this.dcId);
    else this.#emitState('broken');
  }

  #emitState(state: UpdateConnectionState['state']) {
    this.#options.updateCallback?.(new UpdateConnectionState(state));
  }

  #debugConsole(text: string) {
    if (!this.#options.getShouldDebugExportedSenders?.()) return;
    const prefix = this.#options.isExported ? `[idx=${this.senderIndex} dcId=${this.dcId}]` : `[M dcId=${this.dcId}]`;
    console.log(prefix, text);
  }
}
