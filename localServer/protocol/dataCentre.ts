/*
 * Packets arrive over a lasting link or as a single post, and both ways meet in `process`. A
 * packet with a key id is decrypted, matched to a session, checked for clock and salt, and split
 * into messages that either serve the connection or go to `options.run`. Answers are queued on the
 * session, which is then told to send them. Packets without a key id belong to the key exchange,
 * whose result `addKey` puts on the shelf where later packets look for their key.
 */
import type { ServerClock } from '../clock';
import { Api } from '../schema';
import type { ServerSurroundings } from '../surroundings';
import { type AuthKey, authKeyId } from './authKey';
import { KeyExchanges } from './keyExchange';
import { type ClientMessage, decryptPacket } from './packets';
import type { ServerIdentity } from './serverIdentity';
import { type Link, type Post, Session } from './session';
import { type InnerMessage, readObject, type Serializable, splitContainer } from './wire';

export type Caller = { dc: DataCentre; key: AuthKey; session: Session };

export type KeyShelf = {
  get(dcId: number, keyId: bigint): AuthKey | undefined;
  add(key: AuthKey): void;
};

export type DataCentreOptions = {
  id: number;
  identity: ServerIdentity;
  clock: ServerClock;
  surroundings: ServerSurroundings;
  keys: KeyShelf;
  /** Returns the complete answer, or nothing if the client shall get none. */
  run(caller: Caller, requestId: bigint, body: Buffer): Buffer | undefined;
};

const KEY_UNKNOWN = -404;
const TIME_TOO_LOW = 16;
const TIME_TOO_HIGH = 17;
const WRONG_SALT = 48;
/**
 * A message may be up to 300 seconds behind the server's clock, but only 30 ahead of it.
 */
const OLDEST_SECONDS = 300;
const NEWEST_SECONDS = 30;
/**
 * A soft limit: reaching it makes `findSession` drop the sessions that aren't connected, but
 * connected ones stay, so the map can grow beyond it.
 */
const MAX_SESSIONS = 1000;

/** Turns packets into requests, and takes care of keys, sessions, salts, clocks and acknowledgements. */
export class DataCentre {
  readonly id: number;
  private sessions = new Map<string, Session>();
  /**
   * Leads from a link to its sessions, since `linkClosed` is told nothing but the link. One link
   * can carry several sessions.
   */
  private sessionsByLink = new Map<Link, Set<Session>>();
  private exchanges: KeyExchanges;
  private lastPlainId = 0n;

  constructor(private options: DataCentreOptions) {
    this.id = options.id;
    // The callback runs while the last step is still being answered, so the key is on the shelf
    // before the client hears of the success.
    this.exchanges = new KeyExchanges(options.identity, options.surroundings, (key) => this.addKey(key));
  }

  receive(packet: Uint8Array, link: Link): void {
    const session = this.process(packet, (answer) => link.send(answer), link);
    session?.flush();
  }

  /** Answers a request over HTTP with exactly one packet. */
  receivePost(packet: Uint8Array): Promise<Uint8Array> {
    return new Promise((resolve) => {
      const answer: Post = (bytes) => resolve(bytes);
      // No link is passed, so the session isn't bound to one. The same callback serves the packets
      // that `process` answers itself and those that the session sends.
      const session = this.process(packet, answer);
      session?.answerPost(answer);
    });
  }

  /**
   * The sessions stay in `sessions`, so a client that returns over a new link with the same
   * session id can find its old one.
   */
  linkClosed(link: Link): void {
    for (const session of this.sessionsByLink.get(link) ?? []) session.detach(link);
    this.sessionsByLink.delete(link);
  }

  /** Forgets all sessions but keeps the connections, like a server that restarts behind a gateway. */
  forgetSessions(): void {
    this.sessions.clear();
    this.sessionsByLink.clear();
  }

  liveSessions(): Session[] {
    return [...this.sessions.values()].filter((session) => session.isConnected);
  }

  private process(packet: Uint8Array, answerPlainly: Post, link?: Link): Session | undefined {
    const bytes = Buffer.from(packet.buffer, packet.byteOffset, packet.length);
    // An encrypted packet starts with eight bytes of key id and 16 of message key. Anything
    // shorter counts as unencrypted, like a packet whose key id is zero.
    const keyId = bytes.length >= 24 ? bytes.readBigUInt64LE(0) : 0n;
    if (!keyId) {
      this.answerPlainMessage(bytes, answerPlainly);
      return undefined;
    }

    const key = this.options.keys.get(this.id, keyId);
    const message = key && decryptPacket(key.key, bytes);
    // No session is looked up or made before this point, so a packet that can't be decrypted
    // leaves nothing behind in the maps.
    if (!key || !message) {
      refuse(answerPlainly);
      return undefined;
    }

    const session = this.findSession(key, message.sessionId);
    // Comes before the checks, so that the session already has its link when a refusal is queued.
    if (link) this.bind(session, link);
    const refusal = this.checkMessage(key, message);
    if (refusal) {
      session.queueObject(refusal, false);
      return session;
    }
    if (!session.isAnnounced) this.announce(session, message.msgId);
    this.runAll(session, message);
    return session;
  }

  private findSession(key: AuthKey, sessionId: bigint): Session {
    const name = sessionKey(key, sessionId);
    const known = this.sessions.get(name);
    if (known) return known;

    const { clock, surroundings } = this.options;
    const session = new Session(key, sessionId, {
      now: () => clock.now(),
      setTimer: surroundings.setTimer,
      randomBytes: surroundings.randomBytes,
    });
    // Sweeps before adding, since the new session has no link yet and could be swept away itself.
    if (this.sessions.size >= MAX_SESSIONS) this.forgetEndedSessions();
    this.sessions.set(name, session);
    return session;
  }

  private forgetEndedSessions(): void {
    for (const [name, session] of this.sessions) if (!session.isConnected) this.sessions.delete(name);
  }

  private bind(session: Session, link: Link): void {
    session.attach(link);
    const sessions = this.sessionsByLink.get(link) ?? new Set();
    this.sessionsByLink.set(link, sessions.add(session));
  }

  private announce(session: Session, firstMsgId: bigint): void {
    session.isAnnounced = true;
    session.queueObject(
      new Api.NewSessionCreated({
        firstMsgId,
        uniqueId: Buffer.from(this.options.surroundings.randomBytes(8)).readBigInt64LE(0),
        serverSalt: session.key.salt,
      }),
      true,
    );
  }

  /** Checks the clock first, since a client with a wrong one would also reject the answer with the right salt. */
  private checkMessage(key: AuthKey, { msgId, seqNo, salt }: ClientMessage): Serializable | undefined {
    // The upper 32 bits of a message id hold the client's time in seconds. With the server at
    // 1000, an id from 690 gives a lag of 310 and code 16, and one from 1040 gives -40 and code
    // 17.
    const lag = this.options.clock.seconds() - Number(msgId >> 32n);
    if (lag > OLDEST_SECONDS || lag < -NEWEST_SECONDS) {
      const errorCode = lag > 0 ? TIME_TOO_LOW : TIME_TOO_HIGH;
      return new Api.BadMsgNotification({ badMsgId: msgId, badMsgSeqno: seqNo, errorCode });
    }
    // Brings both salts to the same signed form, so that -1 and 2^64 - 1 count as equal.
    if (BigInt.asIntN(64, salt) !== BigInt.asIntN(64, key.salt)) {
      return new Api.BadServerSalt({
        badMsgId: msgId,
        badMsgSeqno: seqNo,
        errorCode: WRONG_SALT,
        newServerSalt: key.salt,
      });
    }
    return undefined;
  }

  private runAll(session: Session, packet: ClientMessage): void {
    const unanswered: bigint[] = [];
    for (const message of splitContainer(packet)) {
      // A message that `remember` turns down isn't run, so a repeated request has no second
      // effect, but it is still acknowledged.
      if (!session.remember(message.msgId)) {
        unanswered.push(message.msgId);
        continue;
      }
      if (!this.runService(session, message)) this.runRequest(session, message, unanswered);
    }
    if (unanswered.length) session.queueObject(new Api.MsgsAck({ msgIds: unanswered }), false);
  }

  /** Handles messages that only serve the connection itself, such as pings. Returns false for all others. */
  private runService(session: Session, { msgId, body }: InnerMessage): boolean {
    const service = readService(body);
    if (service instanceof Api.Ping || service instanceof Api.PingDelayDisconnect) {
      session.queueObject(new Api.Pong({ msgId, pingId: service.pingId }), false);
    } else if (service instanceof Api.MsgsAck) {
      for (const id of service.msgIds) session.unacknowledged.delete(id);
    } else if (service instanceof Api.HttpWait) {
      session.allowHold(service.maxWait);
    } else if (!(service instanceof Api.MsgsStateInfo)) {
      // State info needs no reaction but counts as handled, or it would reach `run` as a request.
      return false;
    }
    return true;
  }

  private runRequest(session: Session, { msgId, body }: InnerMessage, unanswered: bigint[]): void {
    const answer = this.options.run({ dc: this, key: session.key, session }, msgId, body);
    if (answer) session.queueBody(answer, true);
    else unanswered.push(msgId);
  }

  private answerPlainMessage(bytes: Buffer, answer: Post): void {
    const length = bytes.length >= 20 ? bytes.readInt32LE(16) : -1;
    if (length < 4 || 20 + length > bytes.length) return;

    let reply: Serializable | undefined;
    try {
      reply = this.exchanges.answer(readObject(bytes.subarray(20, 20 + length)));
    } catch {
      // The data was damaged or made up. The sender gets the refusal below.
    }
    if (!reply) {
      refuse(answer);
      return;
    }

    const body = reply.getBytes();
    // The first eight bytes stay zero, which marks the packet as unencrypted.
    const head = Buffer.alloc(20);
    const now = (BigInt(this.options.clock.seconds()) << 32n) + 1n;
    // Keeps the ids rising within one second: the lower half is 1 for the first answer, then 5,
    // then 9, so the remainder by four stays 1.
    this.lastPlainId = now > this.lastPlainId ? now : this.lastPlainId + 4n;
    head.writeBigInt64LE(this.lastPlainId, 8);
    head.writeInt32LE(body.length, 16);
    answer(Buffer.concat([head, body]));
  }

  private addKey(key: Uint8Array): void {
    const { surroundings, clock, keys } = this.options;
    keys.add({
      id: authKeyId(key),
      dcId: this.id,
      key,
      salt: Buffer.from(surroundings.randomBytes(8)).readBigInt64LE(0) | 1n,
      createdAt: clock.seconds(),
    });
  }
}

/**
 * The first four bytes of a body name its type, so `readService` can pass over requests without
 * parsing them.
 */
const SERVICE_IDS = new Set(
  [Api.Ping, Api.PingDelayDisconnect, Api.MsgsAck, Api.HttpWait, Api.MsgsStateInfo].map((kind) => kind.CONSTRUCTOR_ID),
);

/** Returns nothing for requests, and for damaged messages. */
function readService(body: Buffer): unknown {
  if (body.length < 4 || !SERVICE_IDS.has(body.readUInt32LE(0))) return undefined;
  try {
    return readObject(body);
  } catch {
    return undefined;
  }
}

/** Sends a bare number, since nothing can be encrypted without a shared key. */
function refuse(answer: Post): void {
  const refusal = Buffer.alloc(4);
  refusal.writeInt32LE(KEY_UNKNOWN);
  answer(refusal);
}

/**
 * Clients choose their session ids, so two keys may use the same one. The key id keeps them apart.
 */
function sessionKey(key: AuthKey, sessionId: bigint): string {
  return `${key.id}:${sessionId}`;
}
