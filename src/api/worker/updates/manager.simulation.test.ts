/*
 * Runs the updates manager against a simulated server whose connection delays, repeats and loses
 * messages. The server keeps a list of events for each box, pushes them to the manager and answers
 * its requests for differences. What reaches the mocked queue is then compared with those lists.
 * Time is simulated and chance comes from a seed. The first test demands every event once and in
 * order. The second lets the server forget its state and demands only that no message is lost.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { makeProtocolChannel } from '../../../../test/protocolObjects';
import { SeededRandom, SimulatedTime } from '../../../../test/simulation/simulatedTime';
import type { AppUpdate } from '../../../shared/types';
import { Api, type TlRequest, UpdateConnectionState } from '../../kordex';
import type { invokeRequest } from '../client';
import { addEntitiesToLocalDb, localDb, refillLocalDb } from '../localDb';
import { peerIdOf } from '../peerIds';
import { setWorkerTimers } from '../surroundings';
import { checkChannelPts, handleClientUpdate, resetUpdatesManager, startUpdatesManager } from './manager';

/**
 * `vi.mock` is moved above the imports, so its factory can only use a variable that is hoisted as
 * well.
 */
const queueUpdate = vi.hoisted(() => vi.fn<(update: AppUpdate) => void>());
vi.mock('./queue', () => ({ queueUpdate }));

const CHANNEL_IDS = [1000000001n, 1000000002n, 1000000003n];
const USER_ID = 42n;
const OWN_USER_ID = 7n;
const FIRST_PTS = 5;
/**
 * The most events in one answer. A client that has missed more needs several requests.
 */
const SLICE = 10;
/** In seconds. Events this close to the client's date may have been under way, so the server sends them again. */
const DATE_MARGIN = 3;

/**
 * `pts` is the place after the box's last event. The box without a `channelId` is the common one.
 */
type Box = { channelId?: bigint; chatId: string; pts: number; events: BoxEvent[] };
/**
 * An event takes up `ptsCount` places and ends at `pts`: with 8 and 3, it follows whatever ended
 * at 5.
 */
type BoxEvent = { id: number; isMessage: boolean; pts: number; ptsCount: number; date: number };

/** A server that forgets no event, with a connection that loses messages. */
class SimulatedServer {
  readonly time = new SimulatedTime();

  /**
   * The common box has to come first, because `#getDifference` and `#getState` read it as
   * `boxes[0]`.
   */
  readonly boxes: Box[] = [undefined, ...CHANNEL_IDS].map((channelId) => ({
    channelId,
    chatId: channelId ? peerIdOf(channelId, 'channel') : peerIdOf(USER_ID, 'user'),
    pts: FIRST_PTS,
    events: [],
  }));

  /** Changes that belong to no chat. Only the last one matters. */
  readonly phones: { phone: string; date: number }[] = [{ phone: '0', date: 0 }];

  readonly #random: SeededRandom;

  #seq = 1;

  /**
   * Shared by the events of all boxes and the phones, so an id is never used twice and identifies
   * its event without the chat.
   */
  #lastId = 0;

  /** Messages are lost if the connection they were sent on has been replaced. */
  #connection?: object;

  #pushLoss = 0;

  constructor(
    seed: number,
    /** The probability that the server no longer knows which updates the account has missed. */
    readonly forgetfulness = 0,
  ) {
    // All chance is drawn from this one generator. An additional draw anywhere changes what the
    // existing seeds simulate.
    this.#random = new SeededRandom(seed);
  }

  get #now() {
    return Math.floor(this.time.now() / 1000);
  }

  /** Simulates a busy time and a quiet one. In the quiet one, the client has to catch up without further events. */
  async live() {
    // A client notices a lost update only by the next one. In runs without losses it must catch up without that.
    const isLossy = this.#random.happens(0.5);
    this.#pushLoss = isLossy ? 0.1 : 0;
    for (let step = 0; step < 20; step++) {
      this.#happen();
      if (this.#random.happens(0.05)) await this.#cut();
      await this.time.pass(this.#random.between(0, 300));
    }
    // From here on no push is dropped, so the event added next to every box surely reveals what
    // was lost before.
    this.#pushLoss = 0;
    if (isLossy) this.#happen(this.boxes, true);
    // Ten simulated minutes leave room for waits, late deliveries and repeated requests.
    await this.time.pass(600_000);
  }

  connect() {
    // A new object differs from any earlier one, so whatever is still under way on the old
    // connection gets lost.
    this.#connection = {};
    handleClientUpdate(new UpdateConnectionState('connected'));
  }

  async #cut() {
    this.#connection = undefined;
    handleClientUpdate(new UpdateConnectionState('disconnected'));
    // In 30 steps a box gets about 12 events, which is more than `SLICE`, so the client often has
    // to load several slices. Two steps make a short absence.
    const absence = this.#random.happens(0.3) ? 30 : 2;
    for (let step = 0; step < absence; step++) {
      this.#happen();
      await this.time.pass(this.#random.between(0, 3000));
    }
    this.connect();
  }

  /** Adds an event to each given box (a channel, or the user's other chats). Sends all events in one `Updates`. */
  #happen(boxes = this.#pickBoxes(), hasSeq = this.#random.happens(0.4)) {
    // The events are recorded now, even if the push that tells of them is never delivered.
    const events = boxes.map((box) => [box, this.#addEvent(box)] as const);
    const phone = { phone: String(++this.#lastId), date: this.#now };
    if (hasSeq) this.phones.push(phone);
    // Zero marks a container that has no place in the sequence of containers.
    const seq = hasSeq ? ++this.#seq : 0;
    const isTooLong = this.#random.happens(0.1);
    // The container is built on delivery, so a repeated one shares no update objects with the
    // first.
    this.#push(() => {
      // For a channel, the request to load the difference replaces the event. The common box has
      // no such update and sends the event itself.
      const updates = events.map(([box, event]) => (isTooLong && toTooLongUpdate(box)) || toUpdate(box, event));
      if (hasSeq) updates.push(toPhoneUpdate(phone));
      return new Api.Updates({ updates, users: [], chats: [], date: phone.date, seq });
    });
  }

  #pickBoxes() {
    return this.boxes.filter(() => this.#random.happens(0.4));
  }

  #addEvent(box: Box): BoxEvent {
    const isMessage = this.#random.happens(0.7);
    const ptsCount = isMessage ? 1 : Math.ceil(this.#random.between(0, 3));
    // The box moves on first, since an event's `pts` is the place after it.
    box.pts += ptsCount;
    const event = { id: ++this.#lastId, isMessage, pts: box.pts, ptsCount, date: this.#now };
    box.events.push(event);
    return event;
  }

  #push(makeUpdate: () => Api.Updates) {
    const connection = this.#connection;
    const deliver = () => {
      // The first check matters while offline: two missing connections are equal too, and the
      // message would get through.
      if (connection && connection === this.#connection) handleClientUpdate(makeUpdate());
    };
    if (!this.#random.happens(this.#pushLoss)) {
      // One in five may take up to 1.5 seconds. Later messages overtake it, and the manager's wait
      // for a gap can run out.
      this.time.setTimer(deliver, this.#random.between(5, this.#random.happens(0.2) ? 1500 : 60));
    }
    // Drawn separately from the loss, so a message can arrive twice, or only by this second
    // delivery.
    if (this.#random.happens(0.1)) this.time.setTimer(deliver, this.#random.between(5, 1500));
  }

  readonly invoke = (request: TlRequest) => this.ask(() => this.#answer(request));

  /** Like the client library, repeats a request whose answer got lost. */
  async ask<Answer>(answer: () => Answer): Promise<Answer> {
    // The answer is worked out between the two journeys. If the connection changes during either,
    // both are made again and the answer reflects the server's newer state. While offline, the
    // journeys still take simulated time, so the loop waits without blocking.
    for (;;) {
      const connection = this.#connection;
      await this.#travel();
      if (!connection || connection !== this.#connection) continue;
      const result = answer();
      await this.#travel();
      if (connection === this.#connection) return result;
    }
  }

  #travel() {
    return new Promise<void>((resolve) => this.time.setTimer(resolve, this.#random.between(5, 300)));
  }

  #answer(request: TlRequest) {
    if (request instanceof Api.updates.GetState) {
      // Undefined is how a failed request looks to the manager.
      return this.#random.happens(this.forgetfulness) ? undefined : this.#getState();
    }
    if (request instanceof Api.updates.GetDifference) return this.#getDifference(request);
    if (request instanceof Api.updates.GetChannelDifference) {
      return this.#random.happens(0.1) ? undefined : this.#getChannelDifference(request);
    }
    throw new Error(`Unexpected ${request.className}`);
  }

  #getState(pts = this.boxes[0].pts, date = this.#now) {
    return new Api.updates.State({ pts, qts: 0, date, seq: this.#seq });
  }

  #getDifference({ pts, date }: Api.updates.GetDifference) {
    if (this.#random.happens(this.forgetfulness)) return new Api.updates.DifferenceTooLong({ pts });

    // With a request dated 1000, everything from 997 on is told again, so the client must cope
    // with changes it already knows.
    const isMissed = (event: { date: number }) => event.date >= date - DATE_MARGIN;
    const missed = this.boxes[0].events.filter((event) => event.pts > pts);
    const events = missed.slice(0, SLICE);
    if (missed.length > events.length) {
      // A slice leaves out the channels and phones. It keeps the date of the request, so that the
      // next request still asks for them.
      const intermediateState = this.#getState(events.at(-1)!.pts, date);
      return new Api.updates.DifferenceSlice({ ...toContents(this.boxes[0], events), intermediateState });
    }
    const others = [
      ...this.boxes.filter((box) => box.events.some(isMissed)).flatMap((box) => this.#tellOfChannel(box)),
      ...this.phones.filter(isMissed).map(toPhoneUpdate),
    ];
    return events.length || others.length
      ? new Api.updates.Difference({ ...toContents(this.boxes[0], events, others), state: this.#getState() })
      : new Api.updates.DifferenceEmpty({ date: this.#now, seq: this.#seq });
  }

  /**
   * Tells of a change in a channel either by its new place in the sequence
   * or by asking the client to load the difference.
   */
  #tellOfChannel(box: Box): Api.TypeUpdate[] {
    const { channelId, pts } = box;
    // The common box is among the boxes passed here, but its events are already in the answer.
    if (!channelId) return [];
    return this.#random.happens(0.5)
      ? [new Api.UpdateReadChannelInbox({ channelId, maxId: 1, stillUnreadCount: 0, pts })]
      : [toTooLongUpdate(box)!];
  }

  #getChannelDifference({ channel, pts }: Api.updates.GetChannelDifference) {
    const box = this.boxes.find(({ channelId }) => channelId === (channel as Api.InputChannel).channelId)!;
    const missed = box.events.filter((event) => event.pts > pts);
    if (!missed.length) return new Api.updates.ChannelDifferenceEmpty({ final: true, pts: box.pts });
    const events = missed.slice(0, SLICE);
    // With 23 missed events the answers hold 10, 10 and 3, and only the third is final.
    const final = missed.length === events.length;
    return new Api.updates.ChannelDifference({ ...toContents(box, events), final, pts: events.at(-1)!.pts });
  }
}

const toTooLongUpdate = ({ channelId }: Box) => (channelId ? new Api.UpdateChannelTooLong({ channelId }) : undefined);

const toPhoneUpdate = ({ phone }: { phone: string }): Api.TypeUpdate =>
  new Api.UpdateUserPhone({ userId: OWN_USER_ID, phone });

function toMessage({ channelId }: Box, { id, date }: BoxEvent) {
  const peerId = channelId ? new Api.PeerChannel({ channelId }) : new Api.PeerUser({ userId: USER_ID });
  return new Api.Message({ id, peerId, date, message: 'Hello' });
}

function toUpdate(box: Box, event: BoxEvent): Api.TypeUpdate {
  const { channelId } = box;
  const { id, pts, ptsCount } = event;
  if (event.isMessage) {
    const fields = { message: toMessage(box, event), pts, ptsCount };
    return channelId ? new Api.UpdateNewChannelMessage(fields) : new Api.UpdateNewMessage(fields);
  }
  return channelId
    ? new Api.UpdatePinnedChannelMessages({ channelId, messages: [id], pts, ptsCount })
    : new Api.UpdatePinnedMessages({ peer: new Api.PeerUser({ userId: USER_ID }), messages: [id], pts, ptsCount });
}

/**
 * As messages and other updates are in separate lists, their order relative to each other is lost.
 * `readTold` therefore compares them separately.
 */
function toContents(box: Box, events: BoxEvent[], others: Api.TypeUpdate[] = []) {
  return {
    newMessages: events.filter(({ isMessage }) => isMessage).map((event) => toMessage(box, event)),
    otherUpdates: [...events.filter(({ isMessage }) => !isMessage).map((event) => toUpdate(box, event)), ...others],
    users: [],
    chats: [],
  };
}

const toldUpdates = () => queueUpdate.mock.calls.map(([update]) => update);

/** The updates of one chat that the page got, in order. */
function readTold(chatId: string) {
  return {
    messages: toldUpdates().flatMap((update) =>
      update['@type'] === 'newMessage' && update.chatId === chatId ? update.id : [],
    ),
    pins: toldUpdates().flatMap((update) =>
      update['@type'] === 'updatePinnedIds' && update.chatId === chatId ? update.messageIds : [],
    ),
  };
}

const idsOf = ({ events }: Box, isMessage: boolean) =>
  events.filter((event) => event.isMessage === isMessage).map(({ id }) => id);

/**
 * The timers come first, as the manager must run on simulated time from the start. The channels
 * have to be stored and connected before the first request.
 */
async function startWith(server: SimulatedServer) {
  setWorkerTimers(server.time);
  addEntitiesToLocalDb(CHANNEL_IDS.map((id) => makeProtocolChannel({ id })));
  for (const { channelId, chatId, pts } of server.boxes) if (channelId) checkChannelPts(chatId, pts);
  server.connect();
  // Not awaited, because the answers arrive only when simulated time passes, which the next line
  // takes care of.
  void startUpdatesManager(server.invoke as unknown as typeof invokeRequest);
  await server.time.runUntil(() => localDb.commonBoxState.seq !== undefined, 60_000);
}

beforeEach(() => {
  queueUpdate.mockReset();
});
afterEach(() => {
  resetUpdatesManager();
  setWorkerTimers();
  refillLocalDb();
});

const seeds = Array.from({ length: 30 }, (_, index) => index + 1);

test.each(seeds)('the page gets every update once and in order, on any connection (seed %i)', async (seed) => {
  const server = new SimulatedServer(seed);
  await startWith(server);
  for (let day = 0; day < 20; day++) {
    await server.live();
    for (const box of server.boxes) {
      // Nothing is cleared between the days, so the lists hold everything since the start. A
      // missing, repeated or swapped event makes them differ.
      expect(readTold(box.chatId)).toEqual({ messages: idsOf(box, true), pins: idsOf(box, false) });
    }
    const lastPhone = toldUpdates().findLast((update) => update['@type'] === 'updateUser');
    // Only the last phone counts. If the page was told of none, the initial '0' must still be the
    // server's latest.
    expect(lastPhone?.user.phoneNumber ?? '0').toBe(server.phones.at(-1)!.phone);
  }
});

test.each(seeds)('no message is lost when the page has to load everything again (seed %i)', async (seed) => {
  const server = new SimulatedServer(seed, 0.2);
  // A set, since here a message may reach the page both by loading and by an update.
  const known = new Set<number>();
  /** Loads all chats, as the page does after `requestSync`. */
  async function loadPage() {
    for (const box of server.boxes) {
      // Both are read in the same moment. If `pts` were read later, messages added in between
      // would count as loaded and never be sent.
      const { ids, pts } = await server.ask(() => ({ ids: idsOf(box, true), pts: box.pts }));
      for (const id of ids) known.add(id);
      if (box.channelId) checkChannelPts(box.chatId, pts);
    }
  }
  // Installed before the start, during which the manager may already ask for a sync.
  queueUpdate.mockImplementation((update) => {
    // By this time, the client normally knows the server's state again.
    if (update['@type'] === 'requestSync') server.time.setTimer(() => void loadPage(), 1000);
    if (update['@type'] === 'newMessage') known.add(update.id);
  });
  await startWith(server);
  for (let day = 0; day < 20; day++) {
    await server.live();
    expect(server.boxes.flatMap((box) => idsOf(box, true)).filter((id) => !known.has(id))).toEqual([]);
  }
});
