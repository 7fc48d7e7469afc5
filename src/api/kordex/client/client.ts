import { Logger } from '../logger';
import type { PendingRequest } from '../messages/pendingRequest';
import { SendingOrder } from '../messages/sendingOrder';
import { ResolvablePromise } from '../resolvablePromise';
import { UpdateConnectionState, UpdateServerTimeOffset } from '../sender/connectionUpdates';
import { PVProtoSender } from '../sender/pvProtoSender';
import { SenderDroppedError } from '../sender/senderDroppedError';
import type { ConnectionFactory, SenderOptions } from '../sender/senderOptions';
import { CallbackSession } from '../session';
import { pause, type Surroundings } from '../surroundings';
import { type AnswerOf, Api, LAYER, type TlObject, type TlRequest } from '../tl';
import { getDC } from '../utils';
import { type ClientOptions, type CompleteOptions, completeOptions, DEFAULT_DC_ID } from './clientOptions';
import { type DownloadedData, type DownloadOptions, downloadFile } from './downloadFile';
import { ExportedSenderPool } from './exportedSenderPool';
import { type InvokeHost, invokeRequest, outlastTemporaryFailures } from './invoke';
import {
  type DownloadMediaOptions,
  downloadMedia,
  downloadProfilePhoto,
  downloadStaticMap,
  downloadStickerSetThumb,
  type StaticMapPlace,
} from './mediaDownloads';
import { getTmpPassword, type TwoFaSettings, updateTwoFaSettings } from './password';
import { authFlow, checkAuthorization, type FirstState, type SignInParameters } from './signIn';
import { TransferPools } from './transferSlotPool';
import { type EventBuilder, UpdateHandlers } from './updateHandlers';
import { UpdateLoop } from './updateLoop';
import { type UploadOptions, uploadFile } from './uploadFile';

/** The way to the messenger's servers: every request of the application passes through its `invoke`. */
export class ParlevoxClient {
  readonly apiId: number;

  readonly apiHash: string;

  readonly session: CallbackSession;

  readonly defaultDcId: number;

  readonly logger: Logger;

  readonly surroundings: Surroundings;

  transferPools = new TransferPools();

  isPremium = false;

  readonly #options: CompleteOptions;

  readonly #pool: ExportedSenderPool;

  readonly #invokeHost: InvokeHost;

  readonly #updateLoop: UpdateLoop;

  readonly #updateHandlers: UpdateHandlers;

  #sender?: PVProtoSender;

  /** Resolved while the main sender can be used. `disconnect` replaces it by a pending one. */
  #ready = new ResolvablePromise<PVProtoSender>();

  #isReady = false;

  /** Requests that wait until there is a main sender. */
  #waitingRequests: PendingRequest[] = [];

  #isSwitchingDc = false;

  #timeOffset = 0;

  #initialisation?: Promise<void>;

  #isDestroyed = false;

  constructor(
    session: CallbackSession | string | undefined,
    apiId: number | string,
    apiHash: string,
    options: ClientOptions = {},
  ) {
    if (!apiId || !apiHash) {
      throw new Error('Your API ID or Hash are invalid. Please read "Requirements" on README.md');
    }
    if (session && typeof session !== 'string' && !(session instanceof CallbackSession)) {
      throw new Error('The given session must be str or a session instance');
    }
    this.#options = completeOptions(options);
    this.apiId = Number(apiId);
    this.apiHash = apiHash;
    this.session = session instanceof CallbackSession ? session : new CallbackSession(undefined, () => undefined);
    this.defaultDcId = options.dcId || DEFAULT_DC_ID;
    this.surroundings = this.#options.surroundings;
    const { baseLogger } = options;
    this.logger = baseLogger instanceof Logger ? baseLogger : new Logger(baseLogger);
    this.#updateHandlers = new UpdateHandlers(this.logger);
    if (options.proxy) this.logger.warn('proxies are not supported');

    this.#pool = this.#createPool();
    this.#invokeHost = this.#createInvokeHost();
    this.#updateLoop = new UpdateLoop({
      surroundings: this.surroundings,
      logger: this.logger,
      getSender: () => (this.#isSwitchingDc ? undefined : this.#sender),
      watchOtherSenders: () => this.#pool.watchForSilence(),
      onConnectionState: (state) => void this.#updateHandlers.handle(new UpdateConnectionState(state)),
    });
  }

  get mainDcId(): number {
    return this.session.dcId;
  }

  /** Resolves when requests can be sent. Tries until a connection succeeds. */
  async connect(): Promise<void> {
    await this.#initSession();
    if (this.#sender && hasGivenUp(this.#sender)) this.disconnect();
    if (!this.#sender && !this.#isDestroyed) {
      this.#sender = this.#createMainSender();
      await this.#connectMainSender(this.#sender);
    }
    // If another call has made the connection, or has replaced the one made here, this call waits for that.
    await this.#waitUntilReady();
  }

  async #connectMainSender(sender: PVProtoSender): Promise<void> {
    try {
      await sender.connect(this.#makeConnectionFactory(sender.dcId));
      if (sender !== this.#sender) return;
      this.session.setAuthKey(sender.authKey, sender.dcId);
      this.#isSwitchingDc = false;
      // The update loop notices when the connection falls silent, even before the first answer.
      this.#updateLoop.start();
      await this.#initConnection(sender);
      if (sender === this.#sender) this.#becomeReady(sender);
    } catch (error) {
      if (error instanceof SenderDroppedError) return;
      if (sender === this.#sender) this.disconnect();
      throw error;
    }
  }

  /** Closes all connections. Requests without an answer wait for the next `connect`. */
  disconnect(): void {
    if (this.#isReady) {
      this.#isReady = false;
      this.#ready = new ResolvablePromise();
    }
    const sender = this.#sender;
    this.#sender = undefined;
    if (sender) this.#waitingRequests.push(...sender.retire());
    this.#pool.closeAll();
  }

  /** Ends the client for good and deletes the session. */
  destroy(): void {
    this.#isDestroyed = true;
    // A late `disconnected` event could be taken for one of the next client, so no handler gets any more events.
    this.#updateHandlers.clear();
    this.#updateLoop.stop();
    this.#sender?.destroy();
    this.#sender = undefined;
    this.#isReady = false;
    this.#pool.destroy();
    // Pending transfers never continue. The client drops its references to them, so
    // that their files are freed even if other code still holds the client.
    this.#ready = new ResolvablePromise();
    this.#waitingRequests = [];
    this.transferPools = new TransferPools();
    this.session.delete();
  }

  invoke<Request extends TlRequest>(
    request: Request,
    dcId?: number,
    abortSignal?: AbortSignal,
    shouldRetryOnTimeout = false,
  ): Promise<AnswerOf<Request>> {
    checkIsRequest(request);
    this.#updateLoop.noteRequest();
    const options = { dcId, abortSignal, shouldRetryOnTimeout };
    return invokeRequest(this.#invokeHost, request, options) as Promise<AnswerOf<Request>>;
  }

  /** Sends a request without waiting for its answer. It leaves even while the page is closing. */
  invokeBeacon(request: TlRequest, dcId?: number): void {
    checkIsRequest(request);
    const send = async () => {
      const sender = await this.getSender(dcId);
      try {
        await sender.sendBeacon(request);
      } finally {
        this.releaseExportedSender(sender);
      }
    };
    send().catch((error) => this.logger.warn(`Could not send a beacon: ${error}`));
  }

  /**
   * Lets the user sign in if the session is not signed in. Otherwise returns
   * the account's state at the time of connecting.
   */
  async start(parameters: SignInParameters): Promise<FirstState | undefined> {
    const signIn = () => authFlow(this, { apiId: this.apiId, apiHash: this.apiHash }, parameters);
    const connect = () => (this.isConnected() ? undefined : this.connect());
    await this.#initSession();
    // Nobody has signed in without a key, so the user can begin while the client connects.
    if (!parameters.shouldThrowIfUnauthorized && !this.session.getAuthKey(this.mainDcId)?.getKey()) {
      await Promise.all([signIn(), connect()]);
      return undefined;
    }

    // The state is requested before `connect`: the app asks for chats as soon as it hears of the connection, and they
    // must not be older than the state.
    const [firstState] = await Promise.all([checkAuthorization(this, parameters.shouldThrowIfUnauthorized), connect()]);
    if (!firstState) await signIn();
    return firstState;
  }

  updateTwoFaSettings(settings: TwoFaSettings): Promise<void> {
    return updateTwoFaSettings(this, settings, this.surroundings);
  }

  /** Requests a temporary password for payments, which is valid for `period` seconds. */
  getTmpPassword(currentPassword: string, period?: number) {
    return getTmpPassword(this, currentPassword, period, this.surroundings);
  }

  async getMe(): Promise<Api.TypeUser | undefined> {
    try {
      const [user] = await this.invoke(new Api.users.GetUsers({ id: [new Api.InputUserSelf()] }));
      return user;
    } catch (error) {
      this.logger.warn(`error while getting me ${error}`);
      return undefined;
    }
  }

  isConnected(): boolean {
    return Boolean(this.#sender?.isConnected());
  }

  addEventHandler<Event>(callback: (event: Event) => unknown, builder: EventBuilder<Event>): void {
    this.#updateHandlers.add(callback, builder);
  }

  /** Called after half an hour without requests, so that the server keeps sending updates. */
  setPingCallback(callback: () => unknown): void {
    this.#updateLoop.pingCallback = callback;
  }

  async setForceHttpTransport(shouldForceHttpTransport: boolean): Promise<void> {
    this.#options.shouldForceHttpTransport = shouldForceHttpTransport;
    this.disconnect();
    await this.connect();
  }

  async setAllowHttpTransport(shouldAllowHttpTransport: boolean): Promise<void> {
    this.#options.shouldAllowHttpTransport = shouldAllowHttpTransport;
    this.disconnect();
    await this.connect();
  }

  setShouldDebugExportedSenders(shouldDebug: boolean): void {
    this.#options.shouldDebugExportedSenders = shouldDebug;
  }

  getShouldDebugExportedSenders(): boolean {
    return this.#options.shouldDebugExportedSenders;
  }

  setIsPremium(isPremium: boolean): void {
    this.isPremium = isPremium;
  }

  /** Returns a sender for the data centre, or the main one. It has to be returned with `releaseExportedSender`. */
  async getSender(dcId?: number, senderIndex?: number, isPremium?: boolean): Promise<PVProtoSender> {
    if (!dcId) return this.#waitUntilReady();
    if (this.#options.additionalDcsDisabled) throw new Error('Additional connections are disabled');
    return this.#pool.borrow(dcId, senderIndex, isPremium);
  }

  releaseExportedSender(sender: PVProtoSender): void {
    this.#pool.release(sender);
  }

  cleanupExportedSenders(dcId: number): void {
    this.#pool.cleanUp(dcId);
  }

  /** Logs debug lines about transfers and their senders. */
  logTransfer(text: string): void {
    if (this.#options.shouldDebugExportedSenders) console.log(text);
  }

  downloadFile(location: Api.TypeInputFileLocation, options?: DownloadOptions): Promise<DownloadedData> {
    return downloadFile(this, location, options);
  }

  uploadFile(options: UploadOptions): Promise<Api.InputFile | Api.InputFileBig> {
    return uploadFile(this, options);
  }

  downloadMedia(media: TlObject, options?: DownloadMediaOptions): Promise<DownloadedData | undefined> {
    return downloadMedia(this, media, options);
  }

  downloadProfilePhoto(entity: TlObject, isBig = false): Promise<DownloadedData | undefined> {
    return downloadProfilePhoto(this, entity, isBig);
  }

  downloadStickerSetThumb(stickerSet: Api.StickerSet): Promise<DownloadedData | undefined> {
    return downloadStickerSetThumb(this, stickerSet);
  }

  downloadStaticMap(place: StaticMapPlace): Promise<DownloadedData> {
    return downloadStaticMap(this, place);
  }

  /** Moves the client to another data centre and makes a new key there. */
  async _switchDC(dcId: number): Promise<void> {
    this.logger.info(`Reconnecting to new data center ${dcId}`);
    const { id, ipAddress, port } = getDC(dcId);
    const oldKey = this.#sender?.authKey;
    this.#isSwitchingDc = true;
    this.disconnect();
    this.session.setDC(id, ipAddress, port);
    // The session holds the same `AuthKey`, so this also deletes the stored key of the old data centre.
    oldKey?.setKey(undefined);
    this.session.setAuthKey(undefined, dcId);
    await this.connect();
  }

  async #initSession(): Promise<void> {
    await this.session.load();
    const { serverAddress } = this.session;
    if (serverAddress && serverAddress.includes(':') === this.#options.useIPV6) return;
    const { id, ipAddress, port } = getDC(this.defaultDcId);
    this.session.setDC(id, ipAddress, port);
  }

  /** The server has to know the client's layer before any other request. */
  async #initConnection(sender: PVProtoSender): Promise<void> {
    await outlastTemporaryFailures(this.surroundings, () => sender.send(this.#wrapInInit(new Api.help.GetConfig())));
  }

  #waitUntilReady(): Promise<PVProtoSender> {
    return this.#isDestroyed ? new Promise(() => undefined) : this.#ready.promise;
  }

  #becomeReady(sender: PVProtoSender) {
    this.#isReady = true;
    this.#ready.resolve(sender);
    const requests = this.#waitingRequests;
    this.#waitingRequests = [];
    for (const request of requests) sender.addStateToQueue(request);
  }

  #wrapInInit<Answer>(query: TlRequest<Answer>): TlRequest<Answer> {
    const { deviceModel, systemVersion, appVersion, langCode, systemLangCode } = this.#options;
    const { apiId } = this;
    const client = { apiId, deviceModel, systemVersion, appVersion, langCode, langPack: '', systemLangCode };
    const initialised = new Api.InitConnection({ ...client, query });
    return new Api.InvokeWithLayer({ layer: LAYER, query: initialised }) as unknown as TlRequest<Answer>;
  }

  #createMainSender(): PVProtoSender {
    return new PVProtoSender(this.session.getAuthKey(this.mainDcId), {
      ...this.#makeSenderOptions(this.mainDcId),
      isMainSender: true,
      updateCallback: (update) => {
        if (update instanceof UpdateServerTimeOffset) this.#timeOffset = update.timeOffset;
        void this.#updateHandlers.handle(update);
      },
      // Other senders aren't pinged, so they would notice only after a long time that their sessions are lost too.
      onSessionLost: () => this.#pool.closeAll(),
    });
  }

  #makeSenderOptions(dcId: number): SenderOptions {
    const options = this.#options;
    return {
      surroundings: this.surroundings,
      logger: this.logger,
      dcId,
      timeOffset: this.#timeOffset,
      retries: options.connectionRetries,
      retriesToFallback: options.connectionRetriesToFallback,
      delay: options.retryDelay,
      retryMainConnectionDelay: options.retryMainConnectionDelay,
      shouldForceHttpTransport: options.shouldForceHttpTransport,
      shouldAllowHttpTransport: options.shouldAllowHttpTransport,
      autoReconnect: options.autoReconnect,
      getShouldDebugExportedSenders: () => this.getShouldDebugExportedSenders(),
      authKeyCallback: (authKey, ownerDcId) => void this.session.setAuthKey(authKey, ownerDcId),
    };
  }

  #makeConnectionFactory(dcId: number, shouldUseAlternate = false, isPremium = false): ConnectionFactory {
    const { connection: Main, fallbackConnection: Fallback, testServers } = this.#options;
    const { ipAddress, port } = getDC(dcId, shouldUseAlternate);
    const parameters = [ipAddress, port, dcId, this.logger, testServers, isPremium, this.surroundings] as const;
    return () => ({ main: new Main(...parameters), fallback: new Fallback(...parameters) });
  }

  #createPool(): ExportedSenderPool {
    return new ExportedSenderPool({
      surroundings: this.surroundings,
      isMainDc: (dcId) => dcId === this.mainDcId,
      getAuthKey: (dcId) => this.session.getAuthKey(dcId),
      dropAuthKey: (dcId) => void this.session.setAuthKey(undefined, dcId),
      waitUntilReady: () => this.#waitUntilReady(),
      createSender: ({ dcId, senderIndex, onConnectionBreak }) =>
        new PVProtoSender(this.session.getAuthKey(dcId), {
          ...this.#makeSenderOptions(dcId),
          senderIndex,
          // If the network blocks WebSockets for the main sender, it blocks them for this one too.
          shouldForceHttpTransport: this.#sender?.getConnection()?.shouldLongPoll,
          isMainSender: dcId === this.mainDcId,
          isExported: true,
          onConnectionBreak,
        }),
      connectSender: (sender, isPremium) => {
        const hasKey = Boolean(sender.authKey.getKey());
        return sender.connect(this.#makeConnectionFactory(sender.dcId, hasKey, hasKey && isPremium));
      },
      transferAuthorization: async (sender) => {
        const { id, bytes } = await this.invoke(new Api.auth.ExportAuthorization({ dcId: sender.dcId }));
        await sender.send(this.#wrapInInit(new Api.auth.ImportAuthorization({ id, bytes })));
      },
      log: (text) => this.logTransfer(text),
    });
  }

  #createInvokeHost(): InvokeHost {
    return {
      surroundings: this.surroundings,
      logger: this.logger,
      requestRetries: this.#options.requestRetries,
      floodSleepLimit: this.#options.floodSleepLimit,
      sendingOrder: new SendingOrder(),
      queueOnMainSender: (request) => {
        if (this.#isReady) this.#sender!.addStateToQueue(request);
        else if (!this.#isDestroyed) this.#waitingRequests.push(request);
      },
      borrowExportedSender: (dcId) => this.getSender(dcId, 0),
      releaseExportedSender: (sender) => this.releaseExportedSender(sender),
      isAuthorized: async () => Boolean(await checkAuthorization(this)),
      // Several requests may fail at once because the account has moved.
      switchDataCentre: (dcId) => (dcId === this.mainDcId ? Promise.resolve() : this._switchDC(dcId)),
      initialiseAgain: () => {
        this.#initialisation ??= this.#initialiseAgain().finally(() => {
          this.#initialisation = undefined;
        });
        return this.#initialisation;
      },
    };
  }

  async #initialiseAgain(): Promise<void> {
    this.disconnect();
    await pause(this.surroundings, 2000);
    await this.connect();
  }
}

/** Whether the sender's attempts ran out, or its options forbid it to reconnect. */
function hasGivenUp(sender: PVProtoSender) {
  return !sender.isConnected() && !sender.isConnecting && !sender.isReconnecting;
}

function checkIsRequest(request: TlRequest) {
  if (request.classType !== 'request') throw new Error('You can only invoke PVProtoRequests');
}
