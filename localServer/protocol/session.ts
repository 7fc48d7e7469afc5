import { Api } from '../schema';
import type { AuthKey } from './authKey';
import { encryptPacket } from './packets';
import { type InnerMessage, joinContainer, type Serializable } from './wire';

/** An open connection, such as a WebSocket. */
export type Link = {
  send(packet: Uint8Array): void;
};

/** Answers a request over HTTP, which must get exactly one packet. */
export type Post = (packet: Uint8Array) => void;

type Outgoing = { body: Buffer; isContent: boolean; answers?: bigint };

export type SessionTools = {
  now(): number;
  setTimer(run: () => void, ms: number): () => void;
  randomBytes(count: number): Uint8Array;
};

/**
 * Answers beyond this size are sent in a packet of their own, so that the client can use the first one while the next
 * arrives. On a slow line, a small picture would otherwise take as long as the large ones beside it.
 */
const PACKET_BYTES = 16 * 1024;
/**
 * Over HTTP, each packet costs a round trip, so these are larger. They still have a limit, since clients refuse very
 * large packets.
 */
const POST_BYTES = 1024 * 1024;
const PACKET_MESSAGES = 100;
const REMEMBERED_IDS = 2000;
const SILENT_POLLER_MS = 30_000;

/** The server's side of a session. Clients begin a new one with every connection that they make. */
export class Session {
  private link?: Link;
  private heldPosts: { answer: Post; cancelTimer: () => void }[] = [];
  private lastPostAt = Number.NEGATIVE_INFINITY;
  private queue: Outgoing[] = [];
  private lastMsgId = 0n;
  private sequence = 0;
  private received = new Set<bigint>();
  private succeeded = new Set<bigint>();
  private holdMs = 0;
  /** Whether the client was told that this session is new. */
  isAnnounced = false;
  /** Ids of messages whose arrival the client hasn't confirmed. */
  readonly unacknowledged = new Set<bigint>();

  constructor(
    readonly key: AuthKey,
    readonly id: bigint,
    private tools: SessionTools,
  ) {}

  get isConnected(): boolean {
    return Boolean(this.link) || this.tools.now() - this.lastPostAt < SILENT_POLLER_MS;
  }

  attach(link: Link): void {
    this.link = link;
  }

  detach(link: Link): void {
    if (this.link === link) this.link = undefined;
  }

  /** Returns false for a message that has arrived before, and must not run again. */
  remember(msgId: bigint): boolean {
    if (this.received.has(msgId)) return false;
    addRecent(this.received, msgId);
    return true;
  }

  /** Remembers that a request has succeeded, since clients can make later requests depend on it. */
  noteSuccess(msgId: bigint): void {
    addRecent(this.succeeded, msgId);
  }

  hasSucceeded(msgId: bigint): boolean {
    return this.succeeded.has(msgId);
  }

  queueObject(object: Serializable, isContent: boolean): void {
    this.queueBody(Buffer.from(object.getBytes()), isContent);
  }

  queueBody(body: Buffer, isContent: boolean): void {
    this.queue.push({ body, isContent });
  }

  /** Sends all waiting messages over the open connection, or as the answer to a held HTTP request. */
  flush(): void {
    if (!this.queue.length) return;
    if (this.link) {
      // The link can turn out to be closed while a packet is sent.
      while (this.link && this.queue.length) this.link.send(this.packNext(PACKET_BYTES));
      return;
    }
    const held = this.heldPosts.shift();
    if (!held) return;
    held.cancelTimer();
    held.answer(this.packNext(POST_BYTES));
  }

  /**
   * Answers an HTTP request. An empty body would make the client connect again, so it gets an empty acknowledgement if
   * there is nothing to send.
   */
  answerPost(answer: Post): void {
    const holdMs = this.holdMs;
    this.holdMs = 0;
    this.lastPostAt = this.tools.now();
    if (this.queue.length) {
      answer(this.packNext(POST_BYTES));
      return;
    }
    const answerEmpty = () => {
      this.heldPosts = this.heldPosts.filter((post) => post !== held);
      this.queueObject(new Api.MsgsAck({ msgIds: [] }), false);
      answer(this.packNext(POST_BYTES));
    };
    const held = { answer, cancelTimer: () => {} };
    if (!holdMs) {
      answerEmpty();
      return;
    }
    held.cancelTimer = this.tools.setTimer(answerEmpty, holdMs);
    this.heldPosts.push(held);
  }

  /** Lets the current HTTP request wait for this long if there is nothing to send yet. */
  allowHold(ms: number): void {
    this.holdMs = Math.max(this.holdMs, ms);
  }

  /** After the clock was shifted, new ids have to follow it, even back to an earlier time. */
  forgetLastId(): void {
    this.lastMsgId = 0n;
  }

  private packNext(maxBytes: number): Uint8Array {
    const messages: InnerMessage[] = [];
    let size = 0;
    while (this.queue.length && messages.length < PACKET_MESSAGES) {
      const next = this.queue[0];
      if (messages.length && size + next.body.length > maxBytes) break;
      this.queue.shift();
      size += next.body.length;
      const msgId = this.nextMsgId();
      if (next.isContent) this.unacknowledged.add(msgId);
      messages.push({ msgId, seqNo: this.nextSeqNo(next.isContent), body: next.body });
    }
    const outer =
      messages.length === 1
        ? messages[0]
        : { msgId: this.nextMsgId(), seqNo: this.nextSeqNo(false), body: joinContainer(messages) };
    return encryptPacket(
      this.key.key,
      this.key.id,
      { salt: this.key.salt, sessionId: this.id, ...outer },
      this.tools.randomBytes,
    );
  }

  private nextSeqNo(isContent: boolean): number {
    const seqNo = this.sequence * 2 + (isContent ? 1 : 0);
    if (isContent) this.sequence++;
    return seqNo;
  }

  /** Ids rise, are odd, and contain the server's time, from which clients set their own clock. */
  private nextMsgId(): bigint {
    const now = this.tools.now();
    const fraction = Math.floor((now % 1000) * 1_000_000) * 4;
    const id = (BigInt(Math.floor(now / 1000)) << 32n) + BigInt(fraction) + 1n;
    this.lastMsgId = id > this.lastMsgId ? id : this.lastMsgId + 4n;
    return this.lastMsgId;
  }
}

function addRecent(ids: Set<bigint>, id: bigint): void {
  ids.add(id);
  if (ids.size > REMEMBERED_IDS) ids.delete(ids.values().next().value!);
}
