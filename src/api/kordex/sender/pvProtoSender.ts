/*
 * Keeps an encrypted connection to one data centre, sends requests over it and hands on updates
 * and state changes. The queue, the encryption state and the incoming side outlive single
 * connections, while each `Link` works on them only as long as it lives. `connect`, `reconnect`
 * and the return from the fallback all lead to `#connectWith`, which repeats `#openLink` until a
 * link has had its first answer. Each of these efforts holds an `Undertaking`; it checks this
 * after waits, so that an older effort gives way to a newer one or to `disconnect`.
 */
import type { Connection } from '../connection/connection';
import { buildEndpointUrl } from '../connection/endpoint';
import { UnknownServerError } from '../errors';
import { doAuthentication } from '../keyExchange/authenticator';
import { AuthKey } from '../keyExchange/authKey';
import { PlainSender } from '../keyExchange/plainSender';
import type { Logger } from '../logger';
import { MessagePacker } from '../messages/messagePacker';
import { EncryptionState } from '../messages/messageState';
import { PendingRequest } from '../messages/pendingRequest';
import { pause, watchForNetwork } from '../surroundings';
import { Api, type TlRequest } from '../tl';
import { UpdateConnectionState, UpdateServerTimeOffset } from './connectionUpdates';
import { IncomingMessages } from './incomingMessages';
import { Link } from './link';
import { SenderDroppedError } from './senderDroppedError';
import type { ConnectionFactory, ConnectionPair, SenderOptions } from './senderOptions';

/** One attempt to be connected. The next `connect`, reconnect or `disconnect` ends it. */
type Undertaking = { isOver: boolean };

/**
 * The longest pause before a reconnect. A network that comes back ends it early.
 */
const RECONNECT_PAUSE_MS = 1000;
/** Enough for a key exchange on a slow network. */
const OPENING_TIMEOUT_MS = 30_000;

/** Owns the link to one data centre and keeps it alive. */
export class PVProtoSender {
  readonly dcId: number;

  readonly senderIndex: number;

  /**
   * The encryption state is built with this same object. So a new key is put into it with
   * `setKey`, and the object is never replaced.
   */
  readonly authKey: AuthKey;

  /**
   * Set by `disconnect`, also when `reconnect` calls it because `autoReconnect` is false. Only
   * `connect` clears it.
   */
  userDisconnected = false;

  /**
   * True from the start of `#connectWith` until a link has been answered. Meanwhile a break only
   * ends the link, since the retry loop deals with the failure.
   */
  isConnecting = false;

  /**
   * Keeps a second `reconnect` from starting while one is under way or while the sender moves back
   * to the main connection.
   */
  isReconnecting = false;

  readonly #options: SenderOptions;

  readonly #logger: Logger;

  readonly #state: EncryptionState;

  readonly #sendQueue: MessagePacker;

  readonly #incoming: IncomingMessages;

  /**
   * Kept from the last `connect`, because a reconnect needs a new pair. Before the first `connect`
   * it is missing, and `reconnect` does nothing.
   */
  #openConnections?: ConnectionFactory;

  #connections?: ConnectionPair;

  #link?: Link;

  /**
   * Starts as over, so that `#begin` can end the previous one without a check for the first call.
   */
  #undertaking: Undertaking = { isOver: true };

  #isFallback = false;

  /**
   * Never reset: from then on `addStateToQueue` rejects whatever it is given.
   */
  #isRetired = false;

  constructor(authKey: AuthKey | undefined, options: SenderOptions) {
    this.#options = options;
    this.#logger = options.logger;
    this.dcId = options.dcId;
    this.senderIndex = options.senderIndex ?? 0;
    this.authKey = authKey ?? new AuthKey();
    this.#state = new EncryptionState(this.authKey, options.logger, options.surroundings);
    this.#state.timeOffset = options.timeOffset ?? 0;
    this.#sendQueue = new MessagePacker(this.#state, options.logger);
    this.#incoming = new IncomingMessages({
      surroundings: options.surroundings,
      state: this.#state,
      sendQueue: this.#sendQueue,
      logger: options.logger,
      // Asked anew for each message, as the transport can change while this object lives on.
      isLongPolling: () => this.#isFallback,
      onUpdate: (update) => options.updateCallback?.(update),
      onTimeOffset: (timeOffset) => options.updateCallback?.(new UpdateServerTimeOffset(timeOffset)),
      onAuthorizationLost: () => this.#handleBadAuthKey(true),
      // The connection is still open here, so `connected` is reported again without a
      // `disconnected` before it.
      onSessionLost: () => {
        options.onSessionLost?.();
        this.#emitState('connected');
      },
    });
  }

  isConnected(): boolean {
    // A link counts as alive from its creation, before the server has answered. So `isConnecting`
    // has to be checked as well.
    return Boolean(this.#link?.isAlive) && !this.isConnecting;
  }

  /** How many pieces the present connection has received. As long as the number grows, the connection is alive. */
  get receivedPieces(): number {
    return this.#link?.connection.receivedPieces ?? 0;
  }

  /**
   * Undefined before the first `connect`. After `disconnect` it still returns the last connection,
   * as the pair is kept.
   */
  getConnection(): Connection | undefined {
    return this.#isFallback ? this.#connections?.fallback : this.#connections?.main;
  }

  /**
   * Tries until it is connected. Returns false if it was connected already. Rejects when all
   * attempts have failed or `disconnect` is called.
   */
  async connect(openConnections: ConnectionFactory, force = false): Promise<boolean> {
    if (this.isConnected() && !force) {
      this.#logger.info('User is already connected!');
      return false;
    }
    this.userDisconnected = false;
    this.#openConnections = openConnections;
    // `#begin` ends an attempt that is still running, whose promise then rejects with
    // `SenderDroppedError`.
    await this.#connectWith(openConnections(), this.#begin());
    return true;
  }

  disconnect() {
    this.userDisconnected = true;
    this.#logger.info('Disconnecting...');
    this.#undertaking.isOver = true;
    // Must come before `isConnecting` is cleared, because `#closeLink` reports `disconnected` only
    // if no attempt was running.
    this.#closeLink();
    this.isConnecting = false;
    this.isReconnecting = false;
  }

  /** Closes the link and opens a new one, in a new session; unanswered requests move along. */
  async reconnect(): Promise<void> {
    if (!this.isConnected() || this.isReconnecting || !this.#openConnections) return;
    if (this.#options.autoReconnect === false) {
      this.disconnect();
      return;
    }
    this.isReconnecting = true;
    // Ends the loops at once, so `isConnected` is false during the pause. The connection itself is
    // closed by `#closeLink` afterwards.
    this.#link!.end();
    // Requests of an exported sender fail now, and their callers borrow a sender again. While they wait
    // for it, they keep no slot from other transfers.
    if (this.#options.isExported) for (const request of this.#takeRequests()) request.reject(new SenderDroppedError());
    const undertaking = this.#begin();
    const network = watchForNetwork(this.#options.surroundings);
    await Promise.race([network.isBack, pause(this.#options.surroundings, RECONNECT_PAUSE_MS)]);
    network.stop();
    // A `connect` or `disconnect` during the pause has taken over, and the flags now belong to it.
    if (undertaking.isOver) return;

    this.#debugConsole('Reconnecting...');
    this.#logger.info('Started reconnecting');
    this.#closeLink();
    try {
      await this.#connectWith(this.#openConnections(), undertaking);
      this.#options.autoReconnectCallback?.();
    } catch (error) {
      // The error goes no further, so callers of `reconnect` don't learn of a failure through its
      // promise.
      if (!undertaking.isOver) this.#logger.error(`Could not reconnect: ${error}`);
    }
  }

  send<Answer>(request: TlRequest<Answer>, abortSignal?: AbortSignal): Promise<Answer> {
    const pending = new PendingRequest(request, abortSignal);
    this.addStateToQueue(pending);
    return pending.promise as Promise<Answer>;
  }

  /**
   * Without a connection, the request of an exported sender is rejected, while that of another
   * sender stays in the queue until a link sends it.
   */
  addStateToQueue(request: PendingRequest) {
    if (this.#isRetired || (this.#options.isExported && !this.isConnected())) {
      request.reject(new SenderDroppedError());
      return;
    }
    this.#logger.debug(`Send ${request.request.className}`);
    this.#sendQueue.append(request);
  }

  /**
   * Sends one request over HTTP, whatever transport the link uses. The request isn't passed to
   * `#incoming`, so no answer is matched to it.
   */
  async sendBeacon(request: TlRequest): Promise<void> {
    const connection = this.getConnection();
    // A page can also close while the line is only just coming back. The beacon needs no connection of its own.
    if (!this.authKey.getKey() || !connection) throw new Error('Cannot send requests without a key');
    const packed = this.#sendQueue.getBeacon(new PendingRequest(request));
    if (!packed) return;
    const data = await this.#state.encryptMessageData(packed);
    const { _ip: host, _port: port, _testServers: isTestServer, _isPremium: isPremium } = connection;
    const url = buildEndpointUrl('http', host, port, isTestServer, isPremium);
    await this.#options.surroundings.sendBeacon(url, data);
  }

  /** Disconnects for good. Returns the requests without an answer, whether they were sent or not. */
  retire(): PendingRequest[] {
    // Set first, so that a request made from the `disconnected` callback is rejected and not
    // queued.
    this.#isRetired = true;
    this.disconnect();
    return this.#takeRequests();
  }

  /** Disconnects for good. The open requests are never answered. */
  destroy() {
    this.retire();
  }

  /**
   * Sent requests come before queued ones. Messages that expect no answer, such as
   * acknowledgements, are dropped.
   */
  #takeRequests(): PendingRequest[] {
    return [...this.#incoming.takePending(), ...this.#sendQueue.takeAll()].filter(
      ({ request }) => request.classType === 'request',
    );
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
    // Must precede `isConnecting = true`, or the loss of a working link would not be reported.
    this.#closeLink();
    this.#connections = connections;
    this.#isFallback = isHttpForced;
    this.isConnecting = true;

    // With `retries` 3 and `retriesToFallback` 1 there are four attempts: number 0 on the main
    // connection, and 1 to 3 on the fallback if HTTP is allowed. By default `retries` is infinite,
    // and only the end of the undertaking stops the loop.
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
        // If HTTP is forced, the fallback is the intended transport, and there is nothing to
        // return to.
        if (this.#isFallback && !isHttpForced) void this.#returnToMain(this.#link!);
        return;
      } catch (error) {
        // Leaves the flags alone, since whoever ended this undertaking has set them for itself.
        if (undertaking.isOver) throw new SenderDroppedError();
        // Reported once for the whole series of attempts, not after each failure.
        if (attempt === 0) this.#emitState('disconnected');
        if (error instanceof UnknownServerError) this.#emitState('unknown');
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
    // The main connection is already open when `#returnToMain` has tested it.
    if (!connection.isConnected()) {
      this.#logger.info(`Connecting to ${connection}...`);
      await connection.connect();
      this.#logger.debug('Connection success!');
    }
    try {
      if (undertaking.isOver) throw new SenderDroppedError();
      if (this.authKey.getKey()) this.#logger.debug(`Already have an auth key for dc ${this.dcId}`);
      else await this.#createAuthKey(connection, undertaking);
      await this.#startLink(connection);
    } catch (error) {
      // A half-finished key exchange would leave answers on the connection that confuse the next one.
      void connection.disconnect();
      throw error;
    }
    this.#logger.info(`Connection to ${connection} complete!`);
  }

  async #startLink(connection: Connection): Promise<void> {
    const { surroundings, isExported } = this.#options;
    const link = new Link(connection, {
      surroundings,
      logger: this.#logger,
      state: this.#state,
      sendQueue: this.#sendQueue,
      incoming: this.#incoming,
      // While connecting, the end of the link makes `run` reject, and `#connectWith` tries again.
      // Later, nobody waits for `run`, so a reconnect is needed.
      onBreak: () => (this.isConnecting ? link.end() : void this.reconnect()),
      onBadAuthKey: () => this.#handleBadAuthKey(),
    });
    // Stored before `run`, so that `disconnect` can end a link that is still waiting for its first
    // answer.
    this.#link = link;
    // Answers that were still on the last connection are lost. So its open requests are sent again, in a new session.
    this.#state.reset();
    // Put in front, so that they leave before requests that were never sent.
    this.#sendQueue.prepend(this.#incoming.takePending());
    const stopTimer = surroundings.setTimer(() => link.end(), OPENING_TIMEOUT_MS);
    try {
      await link.run();
    } finally {
      stopTimer();
    }
    // The link may have ended again in the meantime.
    if (!link.isAlive) throw new SenderDroppedError();
    this.isConnecting = false;
    this.isReconnecting = false;
    if (isExported) void link.watchSilence();
  }

  async #createAuthKey(connection: Connection, undertaking: Undertaking): Promise<void> {
    const { surroundings, authKeyCallback, updateCallback } = this.#options;
    this.#logger.debug('New auth_key attempt ...');
    // No other code watches the connection yet. Without the timer, a silent one would delay the start for ever.
    const stopTimer = surroundings.setTimer(() => void connection.disconnect(), OPENING_TIMEOUT_MS);
    try {
      const plainSender = new PlainSender(connection, this.#logger, surroundings);
      const { authKey, timeOffset } = await doAuthentication(plainSender, this.#logger, surroundings);
      // A key from an abandoned attempt must not get into `authKey`, which the next attempt uses
      // too.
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
    // Cleared before the callback runs, so that a `disconnect` from within it finds no link to
    // close again.
    this.#link = undefined;
    link.end();
    if (!this.isConnecting) this.#emitState('disconnected');
    this.#logger.info(`Disconnecting from ${link.connection}...`);
    void link.connection.disconnect();
  }

  /** While the fallback is in use, tries regularly whether the main connection works. */
  async #returnToMain(link: Link): Promise<void> {
    const { isExported, retryMainConnectionDelay = 10_000, surroundings } = this.#options;
    const { main } = this.#connections!;
    while (link.isAlive && !isExported) {
      this.#logger.debug('Trying to reconnect to main connection');
      try {
        await main.connect();
        // Only an answer proves that the main connection carries data.
        await new PlainSender(main, this.#logger, surroundings).send(new Api.ReqPqMulti({ nonce: 0n }));
      } catch {
        this.#logger.error(`Failed to reconnect to main connection, retrying in ${retryMainConnectionDelay}ms`);
        await pause(surroundings, retryMainConnectionDelay);
        continue;
      }
      // The fallback link ended during the test. No link will use this connection now, so it has
      // to be closed here.
      if (!link.isAlive) {
        void main.disconnect();
        return;
      }
      this.#logger.warn('Reconnected to main connection');
      this.isReconnecting = true;
      // Only the fallback of the new pair is used, as the tested main connection is already open.
      const { fallback } = this.#openConnections!();
      // `connectWith` handles later failures by itself.
      await this.#connectWith({ main, fallback }, this.#begin()).catch(() => undefined);
    }
  }

  /**
   * Called when the server doesn't know the key, or with `true` when a request failed for lost
   * authorization. The main sender ignores the second case, as that request has already been
   * rejected with the error.
   */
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
