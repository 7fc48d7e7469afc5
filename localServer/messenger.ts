import type { GroupCallRow } from './calls/groupCall';
import { CallRelay } from './calls/relay';
import { startTalkativeCall } from './calls/talkativeCall';
import type { ServerClock } from './clock';
import { LateAnswers } from './control/lateAnswers';
import { Devices } from './devices';
import type { FileStore } from './files/fileStore';
import { fileReference } from './files/media';
import { families } from './methods';
import { endAbandonedCalls, type PhoneCallRow } from './methods/calls/phoneCalls';
import { RequestFailure } from './methods/failure';
import { closePollInTime } from './methods/messages/polls';
import { Call, collectHandlers, type Handler } from './methods/registry';
import { endStatusInTime } from './methods/users/emojiStatuses';
import { statusChanged } from './methods/users/profile';
import { PaymentDesk } from './payments/paymentDesk';
import type { AuthKey } from './protocol/authKey';
import type { Caller, DataCentre } from './protocol/dataCentre';
import type { PasswordChallenge } from './protocol/passwordProof';
import type { Session } from './protocol/session';
import { readObject, rpcResult, writeResult } from './protocol/wire';
import { RecentMap } from './recentMap';
import { type AnswerOf, Api, BinaryReader, LAYER, type TlRequest } from './schema';
import type { ServerSurroundings } from './surroundings';
import { AppDesk } from './webApps/appDesk';
import { answerChattily } from './world/chattyContact';
import { isLivePlace } from './world/livePlaces';
import type { Draft } from './world/posting';
import { sendScheduled } from './world/scheduling';
import { News } from './world/sequence';
import type { MessageRow, ScheduledRow, UserRow } from './world/types';
import type { World } from './world/world';

export type MessengerOptions = {
  world: World;
  files: FileStore;
  clock: ServerClock;
  surroundings: ServerSurroundings;
  apiId: number;
  apiHash: string;
  /** Shows a sign-in code to the person who runs the server. A real user would get it by text message. */
  showCode(phone: string, code: string): void;
  log(text: string): void;
  /** Learns of each answer before it leaves. */
  noteAnswer?(className: string, answer: Buffer): void;
};

/** What a test wants to happen to the next request of a kind, in place of its answer. */
type Trap = { className?: string; error?: { code: number; text: string }; isSilent?: boolean };

const REMEMBERED = 1000;
const ABSENCE_MS = 30_000;
/** Answers that already tell the client how far its sequence of updates has come. */
const SHORT_ANSWERS = [Api.messages.AffectedMessages, Api.messages.AffectedHistory, Api.UpdateShortSentMessage];
const LONGEST_TIMER_MS = 24 * 3600_000;

/** Answers the requests of all clients, whichever connection they came by. */
export class Messenger {
  readonly world: World;
  readonly files: FileStore;
  readonly dataCentres = new Map<number, DataCentre>();
  readonly devices: Devices;
  private handlers = collectHandlers(families);
  private traps: Trap[] = [];
  readonly lateAnswers: LateAnswers;
  /** Unfinished sign-ins, by the hash or token that the client got. */
  readonly codes = new RecentMap<string, { phone: string; isEntered?: boolean }>(REMEMBERED);
  readonly exports = new RecentMap<string, { dcId: number; userId: bigint; authorizationId: number }>(REMEMBERED);
  readonly loginTokens = new RecentMap<string, { keyId: bigint; dcId: number; acceptedBy?: bigint }>(REMEMBERED);
  readonly webTokens = new RecentMap<string, bigint>(REMEMBERED);
  readonly challenges = new RecentMap<bigint, PasswordChallenge>(REMEMBERED);
  readonly emailChecks = new Map<bigint, () => void>();
  readonly phoneCalls = new Map<bigint, PhoneCallRow>();
  readonly groupCalls = new Map<bigint, GroupCallRow>();
  readonly callRelay: CallRelay;
  readonly inlineResults = new RecentMap<bigint, { botId: bigint; contents: Map<string, Partial<Draft>> }>(REMEMBERED);
  /** Messages that share a live location, and whether that location is moving at present. */
  readonly livePlaces = new Map<MessageRow, boolean>();
  /** The ids of finished transcripts, by the message of the recording. */
  readonly transcripts = new RecentMap<number, bigint>(REMEMBERED);
  readonly payments: PaymentDesk;
  readonly apps: AppDesk;
  /** How often each request has run, by its name. */
  readonly runs = new Map<string, number>();

  constructor(readonly options: MessengerOptions) {
    this.world = options.world;
    this.files = options.files;
    this.devices = new Devices(this.world, this.dataCentres, options.surroundings);
    this.lateAnswers = new LateAnswers(options.surroundings);
    this.payments = new PaymentDesk(options.surroundings);
    this.apps = new AppDesk(this);
    this.callRelay = new CallRelay((bytes) => this.world.randomText(bytes));
  }

  /** Runs a request and returns its answer, or nothing if a test holds or drops the answer. */
  run(caller: Caller, requestId: bigint, body: Buffer): Buffer | undefined {
    let className = '';
    let answer: Buffer;
    try {
      const request = this.unwrap(caller, readRequest(body));
      className = (request as { className?: string }).className ?? typeof request;
      const trap = this.springTrap(className);
      if (trap?.isSilent) return undefined;
      if (trap?.error) throw new RequestFailure(trap.error.code, trap.error.text);
      this.runs.set(className, (this.runs.get(className) ?? 0) + 1);

      const result = this.answer(caller, className, request);
      caller.session.noteSuccess(requestId);
      answer = rpcResult(requestId, result, className !== 'upload.GetFile');
    } catch (error) {
      answer = rpcResult(requestId, this.describe(error).getBytes(), false);
    }
    this.options.noteAnswer?.(className, answer);
    return this.lateAnswers.holdBack(className, caller.session, answer) ? undefined : answer;
  }

  /** Runs a request for a user without any client. */
  runAs<Request extends TlRequest>(user: UserRow, request: Request): AnswerOf<Request> {
    const key: AuthKey = { id: 0n, dcId: user.dcId, key: new Uint8Array(), salt: 0n, createdAt: 0 };
    const news = new News(this.world);
    const call = new Call(this, { dc: this.dataCentres.get(user.dcId)!, key }, news, user.id);
    // Request and answer are written and read again, as between a client and the server: unset numbers become zero.
    const result = writeResult(this.handlerOf(request.className)(readObject(request.getBytes()) as never, call));
    this.publish(news);
    return request.readResult(new BinaryReader(result)) as AnswerOf<Request>;
  }

  /** Publishes changes that no request has caused, such as the answer of a contact or the end of a timer. */
  act(change: (news: News) => void): void {
    const news = new News(this.world);
    change(news);
    this.publish(news);
  }

  /** Sets the timers of messages, polls and statuses that were stored before a restart. */
  start(): void {
    for (const row of this.world.scheduled.values()) this.armScheduled(row);
    for (const user of this.world.users.values()) endStatusInTime(this, user);
    for (const message of this.world.messages.values()) {
      closePollInTime(this, message);
      if (isLivePlace(message)) this.livePlaces.set(message, false);
    }
    // Calls end with the process that has carried them.
    for (const group of this.world.groups.values()) {
      group.callId = undefined;
      group.hasCallers = undefined;
    }
    startTalkativeCall(this);
  }

  stop(): void {
    for (const { room } of this.groupCalls.values()) room.end();
    this.callRelay.stop();
  }

  /** Shows users as offline if they have no connection and don't return soon, and ends the calls that they began. */
  noteDisconnect(): void {
    this.options.surroundings.setTimer(() => {
      const gone = [...this.world.users.values()].filter(
        (user) => !user.lastSeen && !user.isAlwaysOnline && !this.devices.sessionsOf(user.id).length,
      );
      const isConnected = ({ adminId, adminKey }: PhoneCallRow) =>
        this.devices.sessionsOf(adminId).some(({ key }) => key === adminKey);
      this.act((news) => {
        endAbandonedCalls(this, news, (row) => !isConnected(row));
        for (const user of gone) {
          user.lastSeen = this.world.now();
          this.world.users.changed(user.id);
          statusChanged(this.world, news, user);
        }
      });
    }, ABSENCE_MS);
  }

  armScheduled(row: ScheduledRow): void {
    this.runAt(row.sendAt, () => {
      if (!this.world.scheduled.has(`${row.userId}/${row.id}`)) return;
      if (row.sendAt > this.world.now()) this.armScheduled(row);
      else this.act((news) => this.sendScheduled(news, [row]));
    });
  }

  /** Runs a function at a date, which is given in seconds. */
  runAt(date: number, run: () => void): void {
    const wait = Math.max(0, date - this.world.now()) * 1000;
    this.options.surroundings.setTimer(
      () => (date > this.world.now() ? this.runAt(date, run) : run()),
      Math.min(wait, LONGEST_TIMER_MS),
    );
  }

  sendScheduled(news: News, rows: ScheduledRow[]): void {
    this.noteSent(rows.flatMap((row) => sendScheduled(this.world, news, row) ?? []));
  }

  noteSent(messages: MessageRow[]): void {
    for (const message of messages) {
      closePollInTime(this, message);
      answerChattily(this, message);
    }
  }

  expireFileReferences(): void {
    const { settings, photos, documents, messages } = this.world;
    settings.set('referenceEdition', (settings.get('referenceEdition') ?? 1) + 1);
    const reference = fileReference(this.world);
    const renew = (file: unknown) => {
      const isKept = file instanceof Api.Photo || (file instanceof Api.Document && file.fileReference.length > 0);
      if (isKept) file.fileReference = reference;
    };
    for (const photo of photos.values()) renew(photo);
    for (const document of documents.values()) renew(document);
    for (const { media } of messages.values()) {
      if (media instanceof Api.MessageMediaPhoto) renew(media.photo);
      if (media instanceof Api.MessageMediaDocument) renew(media.document);
    }
  }

  trap(trap: Trap): void {
    this.traps.push(trap);
  }

  private answer(caller: Caller, className: string, request: unknown): Uint8Array {
    const news = new News(this.world);
    const call = new Call(this, caller, news);
    const answer = this.handlerOf(className)(request as never, call);
    const result = writeResult(answer);
    const isTold = news.isAnswered || SHORT_ANSWERS.some((Kind) => answer instanceof Kind);
    const missing = isTold || !call.possibleUserId ? undefined : news.findMissing(call.possibleUserId);
    // The answer tells this session of the changes. If the answer is lost, the client's next session gets them.
    this.publish(news, caller.session);
    if (missing) {
      caller.session.queueObject(missing, true);
      caller.session.flush();
    }
    return result;
  }

  /** Stores all changes before any client hears of them, so that a crash can't undo what a client already knows. */
  publish(news: News, caller?: Session): void {
    this.world.save();
    news.deliver(this.devices.deliver, caller);
  }

  private handlerOf(className: string): Handler {
    const handler = this.handlers.get(className);
    if (!handler) throw new RequestFailure(400, `METHOD_UNKNOWN_${className}`);
    return handler;
  }

  /** Unwraps the first request of a connection, and remembers what the client says about itself there. */
  private unwrap(caller: Caller, request: unknown): unknown {
    if (request instanceof Api.InvokeAfterMsg) {
      if (!caller.session.hasSucceeded(request.msgId)) throw new RequestFailure(400, 'MSG_WAIT_FAILED');
      return this.unwrap(caller, request.query);
    }
    if (request instanceof Api.InvokeWithLayer) {
      if (request.layer !== LAYER) throw new RequestFailure(400, 'CONNECTION_LAYER_INVALID');
      return this.unwrap(caller, request.query);
    }
    if (request instanceof Api.InitConnection) {
      const { apiId, deviceModel, systemVersion, appVersion, query } = request;
      if (apiId !== this.options.apiId) throw new RequestFailure(400, 'API_ID_INVALID');
      caller.key.device = { layer: LAYER, apiId, deviceModel, systemVersion, appVersion };
      this.world.keys.changed(`${caller.dc.id}/${caller.key.id}`);
      // A client that starts anew, such as a reloaded page, no longer knows its calls.
      this.act((news) => endAbandonedCalls(this, news, ({ adminKey }) => adminKey === caller.key));
      return this.unwrap(caller, query);
    }
    if (!caller.key.device) throw new RequestFailure(400, 'CONNECTION_NOT_INITED');
    return request;
  }

  private springTrap(className: string): Trap | undefined {
    const index = this.traps.findIndex((trap) => (trap.className ?? className) === className);
    return index < 0 ? undefined : this.traps.splice(index, 1)[0];
  }

  private describe(error: unknown): Api.RpcError {
    if (error instanceof RequestFailure) {
      return new Api.RpcError({ errorCode: error.code, errorMessage: error.text });
    }
    this.options.log(`A request failed inside the server: ${error instanceof Error ? error.stack : String(error)}`);
    return new Api.RpcError({ errorCode: 500, errorMessage: 'SERVER_FAULT' });
  }
}

function readRequest(body: Buffer): unknown {
  try {
    return readObject(body);
  } catch (error) {
    const isUnknown = error instanceof Error && 'invalidConstructorId' in error;
    const id = body.length >= 4 ? body.readUInt32LE(0).toString(16) : '';
    throw new RequestFailure(400, isUnknown ? `METHOD_UNKNOWN_0x${id}` : 'INPUT_REQUEST_INVALID');
  }
}
