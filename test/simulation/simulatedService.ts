/*
 * Plays the server side of a simulation, with one data centre per id, all on simulated time. A
 * data centre hands a request to #run, where #answer strips the wrappers, checks the key and
 * produces a result, which #run packs for the client, as it does with a refusal. The rights of a
 * key build up in order: InitConnection must introduce it before other requests count, and it must
 * be authorized before it can fetch files. Callers steer the service through refuse, loseNext,
 * changeSalts, shiftClock and pushUpdate, and read the faults from violations.
 */
import { ServerClock } from '../../localServer/clock';
import { paymentServicesAt } from '../../localServer/profile';
import type { AuthKey } from '../../localServer/protocol/authKey';
import { type Caller, DataCentre } from '../../localServer/protocol/dataCentre';
import { createIdentityText, readIdentity } from '../../localServer/protocol/serverIdentity';
import type { Session } from '../../localServer/protocol/session';
import { readObject, rpcResult, type Serializable, writeResult } from '../../localServer/protocol/wire';
import type { ServerProfile } from '../../src/api/kordex/serverProfile';
import { Api } from '../../src/api/kordex/tl';
import { SeededRandom, type SimulatedTime } from './simulatedTime';

/**
 * All data centres share this identity. The profile publishes its public numbers, so both must
 * come from the same value.
 */
const identity = readIdentity(createIdentityText());
/**
 * Data centre 2 gets port 10002. The profile and the constructor use the same sum, which lets a
 * port from the profile lead to its entry in dataCentresByPort.
 */
const FIRST_PORT = 10_000;
const DC_IDS = [1, 2, 3, 4, 5];

export const simulatedProfile: ServerProfile = {
  apiId: 1,
  apiHash: 'hash',
  publicKeys: [{ fingerprint: String(identity.fingerprint), n: identity.modulus, e: identity.exponent }],
  dataCentres: DC_IDS.map((id) => ({ id, host: 'simulated', port: FIRST_PORT + id })),
  paymentServices: paymentServicesAt(FIRST_PORT),
};

/**
 * Marks errors that the client shall receive as an answer. Other errors pass through #run, so that
 * a fault in the simulation isn't mistaken for a refusal.
 */
class Refusal extends Error {}

/** Each byte of a file follows from its position, so that a part in the wrong place is noticed. */
export const byteAt = (offset: number) => (offset * 31 + (offset >> 8)) & 0xff;

/**
 * A service with two requests, which uses the protocol code of the local server. It records which requests have really
 * run.
 */
export class SimulatedService {
  readonly clock: ServerClock;

  readonly dataCentresByPort = new Map<number, DataCentre>();

  readonly keys = new Map<string, AuthKey>();

  /** Descriptions of faults, such as messages that ran twice or in the wrong order. */
  readonly violations: string[] = [];

  /** Returns the error with which a request is refused, or nothing if it runs. */
  refuse: (request: object, dcId: number) => string | undefined = () => undefined;

  /** The next request arrives, but never gets an answer. */
  loseNext = false;

  readonly #random: SeededRandom;

  readonly #introducedKeys = new Set<AuthKey>();

  readonly #authorizedKeys = new Set<AuthKey>();

  /**
   * Ids of requests that ran without a refusal. They are kept by session, so InvokeAfterMsg can't
   * refer to a request of another session.
   */
  readonly #doneMessages = new WeakMap<Session, Set<bigint>>();

  readonly #sentMessages = new Set<string>();

  readonly #arrivedIds = new Set<bigint>();

  #latestId = 0n;

  #lastUpdateId = 0;

  constructor(time: SimulatedTime, seed: number) {
    const random = new SeededRandom(seed);
    this.#random = random;
    this.clock = new ServerClock(time);
    const surroundings = { now: time.now, setTimer: time.setTimer, randomBytes: random.bytes };
    for (const id of DC_IDS) {
      const dataCentre = new DataCentre({
        id,
        identity,
        clock: this.clock,
        surroundings,
        keys: {
          get: (dcId, keyId) => this.keys.get(`${dcId}/${keyId}`),
          add: (key) => this.keys.set(`${key.dcId}/${key.id}`, key),
        },
        run: (caller, requestId, body) => this.#run(caller, requestId, body),
      });
      this.dataCentresByPort.set(FIRST_PORT + id, dataCentre);
    }
  }

  changeSalts() {
    // The key objects are changed in place, since the data centres get these same objects from the
    // map.
    for (const key of this.keys.values()) key.salt = Buffer.from(this.#random.bytes(8)).readBigInt64LE(0);
  }

  shiftClock(seconds: number) {
    this.clock.shift(seconds);
    for (const session of this.liveSessions) session.forgetLastId();
  }

  get liveSessions(): Session[] {
    return [...this.dataCentresByPort.values()].flatMap((dataCentre) => dataCentre.liveSessions());
  }

  pushUpdate() {
    this.#lastUpdateId += 1;
    const update = new Api.UpdateMessageID({ id: this.#lastUpdateId });
    for (const session of this.liveSessions) {
      session.queueObject(new Api.UpdateShort({ update, date: this.clock.seconds() }), true);
      session.flush();
    }
  }

  #run(caller: Caller, requestId: bigint, body: Buffer): Buffer | undefined {
    if (this.loseNext) {
      // Reset before the body is read, so exactly one request is lost. It is neither carried out
      // nor noted as done.
      this.loseNext = false;
      return undefined;
    }
    try {
      const answer = this.#answer(caller, readObject(body));
      // Not reached if #answer throws. A refused request never counts as done, and a later
      // InvokeAfterMsg that names it is refused too.
      const done = this.#doneMessages.get(caller.session) ?? new Set();
      this.#doneMessages.set(caller.session, done.add(requestId));
      return rpcResult(requestId, writeResult(answer), !(answer instanceof Api.upload.File));
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      const refusal = new Api.RpcError({ errorCode: 400, errorMessage: error.message });
      return rpcResult(requestId, refusal.getBytes(), false);
    }
  }

  /**
   * Unwraps from the outside in: InvokeWithLayer(InitConnection(GetConfig)) passes here three
   * times, introduces the key on the second pass and authorizes it on the third. The wrappers must
   * come before the check for introduced keys, or no key could ever introduce itself.
   */
  #answer(caller: Caller, request: unknown): Serializable | boolean {
    const { key, session, dc } = caller;
    if (request instanceof Api.InvokeAfterMsg) {
      if (!this.#doneMessages.get(session)?.has(request.msgId)) throw new Refusal('MSG_WAIT_FAILED');
      return this.#answer(caller, request.query);
    }
    if (request instanceof Api.InvokeWithLayer) return this.#answer(caller, request.query);
    if (request instanceof Api.InitConnection) {
      this.#introducedKeys.add(key);
      return this.#answer(caller, request.query);
    }
    if (!this.#introducedKeys.has(key)) throw new Refusal('CONNECTION_NOT_INITED');

    // Gets the request without its wrappers. InitConnection has been noted by then, so the key
    // stays introduced even if the request is refused.
    const refusal = this.refuse(request as object, dc.id);
    if (refusal) throw new Refusal(refusal);
    // Only the main connection sends this request, and there the user is signed in.
    if (request instanceof Api.help.GetConfig) this.#authorizedKeys.add(key);
    if (request instanceof Api.messages.SendMessage) return this.#sendMessage(session, request);
    if (request instanceof Api.upload.GetFile) return this.#getFile(key, request);
    // The exported bytes hold just the id of the target. An export for data centre 4 gives [4],
    // which data centre 4 accepts and data centre 2 refuses with DC_ID_INVALID.
    if (request instanceof Api.auth.ExportAuthorization) {
      return new Api.auth.ExportedAuthorization({ id: 1n, bytes: Uint8Array.of(request.dcId) });
    }
    if (request instanceof Api.auth.ImportAuthorization) {
      if (request.bytes[0] !== dc.id) throw new Refusal('DC_ID_INVALID');
      this.#authorizedKeys.add(key);
    }
    return true;
  }

  /**
   * Relies on clients that give later messages a higher randomId. If 1, 3 and 2 arrive, then 2 is
   * new but below 3, and is reported as overtaken. If 1 then comes again in another session,
   * nothing is reported, but in the same session it counts as run twice.
   */
  #sendMessage(session: Session, { randomId }: Api.messages.SendMessage) {
    const run = `${session.id}/${randomId}`;
    if (this.#sentMessages.has(run)) this.violations.push(`Message ${randomId} ran twice in one session`);
    this.#sentMessages.add(run);
    // Sending a message again in another session is no fault, since the message has already arrived.
    if (!this.#arrivedIds.has(randomId) && randomId < this.#latestId) {
      this.violations.push(`Message ${randomId} was overtaken by ${this.#latestId}`);
    }
    this.#arrivedIds.add(randomId);
    if (randomId > this.#latestId) this.#latestId = randomId;
    return new Api.UpdateShortSentMessage({ id: Number(randomId), date: this.clock.seconds() });
  }

  /**
   * The file has no end: the answer holds exactly as many bytes as the limit asks for. Offset 1024
   * with limit 4 gives 4, 35, 66 and 97.
   */
  #getFile(key: AuthKey, { offset, limit }: Api.upload.GetFile) {
    if (!this.#authorizedKeys.has(key)) throw new Refusal('AUTH_KEY_UNREGISTERED');
    const start = Number(offset);
    const bytes = Uint8Array.from({ length: limit }, (_, i) => byteAt(start + i));
    return new Api.upload.File({ bytes });
  }
}
