/*
 * Lets two clients talk to a local server over a simulated network and checks that they neither
 * lose nor double messages. Time and chance are simulated from one seed, so a failing run can be
 * repeated, and the clients get on only while a method lets time pass. A round of live disturbs
 * the clients and then calms down. After it, findFaults restarts each client without its store and
 * compares what it held with what it loads now. Last messages that did not come are noted in
 * held.faults on the way and reported there too. Both tests share one neighbourhood, so the second
 * goes on where the first ended.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type LocalServer, startLocalServer } from '../../../localServer';
import { findDifferences } from '../../../test/heldMessages';
import { stubPlatform } from '../../../test/platformStub';
import { SimulatedClient } from '../../../test/simulation/simulatedClient';
import { drawBadWeather, FAIR_WEATHER } from '../../../test/simulation/simulatedNetwork';
import { SeededRandom, SimulatedTime } from '../../../test/simulation/simulatedTime';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import type { AppMessage } from '../../shared/types';
import { Api, type TlRequest } from '../kordex';

// Hoisted code runs before the imports, so no module can pick up the platform's hashing while it
// loads.
vi.hoisted(() => {
  // The platform computes hashes on other threads, so a seed could not repeat the same run.
  Object.defineProperty(globalThis.crypto, 'subtle', { value: undefined });
});

const SECOND = 1000;
const MINUTE = 60 * SECOND;
const HOUR = 60 * MINUTE;
const ADA = '12025550101';
const BEN = '12025550102';
const CLARA = '12025550103';
const GROUP_TITLES = ['Neighbours', 'Street party'];
const TEXT_START = 'Message';
const STEPS = 200;
const MAX_BATCH = 100;
const LAST_WORDS = 10;
/** More than one answer with missing updates can contain. */
const MANY_WORDS = 300;
/** Far more messages than the server keeps updates for. */
const MAX_NIGHT_MESSAGES = 30_000;

beforeAll(() => {
  for (const name of ['log', 'warn', 'error'] as const) vi.spyOn(console, name).mockReturnValue();
});
afterAll(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

/** Two accounts that write to each other and a third that fills their groups, with connections that keep failing. */
class Neighbourhood {
  readonly #time = new SimulatedTime();

  readonly #random: SeededRandom;

  #server!: LocalServer;

  #clients: SimulatedClient[] = [];

  #groups: Api.TypeInputPeer[] = [];

  #groupIds: string[] = [];

  messageCount = 0;

  constructor(readonly seed: number) {
    this.#random = new SeededRandom(seed);
  }

  async open() {
    const time = this.#time;
    // The platform, the server and the scenario each draw from their own generator. With a shared
    // one, a single additional draw in the client would change all later steps of the run.
    stubPlatform(time, new SeededRandom(this.seed + 1));
    const { bytes: randomBytes } = new SeededRandom(this.seed + 2);
    const surroundings = { now: time.now, setTimer: time.setTimer, randomBytes };
    this.#server = await startLocalServer({ ports: 'none', surroundings, log: () => undefined });
    vi.stubGlobal('__SERVER_PROFILE__', this.#server.profile);

    const [ada, ben, clara] = ['ada_winter', 'ben_harbor', 'clara_moss'].map(
      (username) => this.#runAs(ADA, new Api.contacts.ResolveUsername({ username })).users[0] as Api.User,
    );
    this.#openGroups([ben, clara]);
    await this.#signIn(ADA, [String(ben.id), ...this.#groupIds]);
    await this.#signIn(BEN, [String(ada.id), ...this.#groupIds]);
  }

  async #signIn(phone: string, chatIds: string[]) {
    const client = new SimulatedClient(this.#server, this.#time, this.#random.next() * 2 ** 31, chatIds);
    this.#clients.push(client);
    await client.signIn(phone);
    await this.#time.runUntil(() => client.isLoaded, MINUTE);
  }

  async close() {
    for (const { methods } of this.#clients) void methods.destroy(true, true);
    await this.#server.stop();
  }

  #openGroups(members: Api.User[]) {
    const users = members.map(({ id, accessHash }) => new Api.InputUser({ userId: id, accessHash }));
    const makeSupergroup = new Api.channels.CreateChannel({ title: GROUP_TITLES[1], about: '', megagroup: true });
    // Index 0 is the basic group and index 1 the supergroup, as in GROUP_TITLES. The groups and
    // their ids must keep this order, because the last words use one index for both title and id.
    const made = [new Api.messages.CreateChat({ title: GROUP_TITLES[0], users }), makeSupergroup].map(
      (request) => (this.#runAs(ADA, request) as Api.Updates).chats[0],
    ) as [Api.Chat, Api.Channel];
    const [{ id: chatId }, { id: channelId, accessHash }] = made;
    const channel = new Api.InputChannel({ channelId, accessHash });
    this.#runAs(ADA, new Api.channels.InviteToChannel({ channel, users }));
    this.#groups = [new Api.InputPeerChat({ chatId }), new Api.InputPeerChannel({ channelId, accessHash })];
    // These are the ids that the clients use: a basic group 12 becomes -12, a channel 12 becomes
    // -10012.
    this.#groupIds = [`-${chatId}`, `-100${channelId}`];
  }

  #runAs<Request extends TlRequest>(phone: string, request: Request) {
    return this.#server.control.runAs({ phone, request });
  }

  /**
   * Simulates a long absence, a busy time with bad connections, and a
   * quiet time in which both clients have to catch up.
   */
  async live() {
    const random = this.#random;
    for (const client of this.#clients) client.network.toggle();
    this.#writeToGroups(random.between(1, MAX_NIGHT_MESSAGES));
    await this.#time.pass(random.between(0, HOUR));
    for (const { network } of this.#clients) network.weather = drawBadWeather(this.#random);
    // With 200 steps, a round has on average about 8 connection changes, 2 restarts and 10 bulk
    // forwards. These restarts keep the store, so the client has to go on from what it had saved.
    for (let step = 0; step < STEPS; step++) {
      const client = random.pick(this.#clients);
      if (random.happens(0.04)) client.network.toggle();
      if (random.happens(0.01)) await client.restart({ hasStore: true });
      if (random.happens(0.05)) this.#forwardToGroup();
      this.#act(client);
      // About nine in ten pauses last half a second at most, so new actions start while earlier
      // ones are still unanswered. The others can take up to 10 seconds, which leaves room for the
      // client's retry after 5.
      await this.#time.pass(random.between(0, random.happens(0.1) ? 10 * SECOND : SECOND / 2));
    }
    await this.#calmDown();
  }

  async #calmDown() {
    // Some delay and disorder remain even now, so the updates of the last words can still overtake
    // each other.
    for (const { network } of this.#clients) network.weather = { ...FAIR_WEATHER, maxDelayMs: SECOND, reorder: 0.5 };
    await this.#time.pass(MINUTE);
    for (let round = 0; round < LAST_WORDS; round++) await this.#sayLastWords();
  }

  /** Writes last messages while some clients are offline or catching up. No later message shows them what they lack. */
  async #sayLastWords() {
    const random = this.#random;
    const index = random.below(GROUP_TITLES.length);
    // This happens only in some rounds, because a new connection would also repair other faults.
    const areAway = random.happens(0.3);
    // Either both clients lose their connections, or each one, with a chance of 0.7, gets an
    // update an hour late. In the first case they catch up after connecting again. In the second,
    // only a later update or the answer to a read request shows them the gap.
    for (const { network, phone } of this.#clients) {
      if (areAway) for (const wire of network.openWires) wire.cut();
      // After an hour, the update comes too late for the check.
      else if (random.happens(0.7)) this.#server.control.delayNextUpdate({ phone, ms: HOUR });
    }
    const known = this.#countDifferences();
    // The count covers both clients, so the loop below ends as soon as either one asks for missing
    // updates. The last word is then written while that answer is probably still on its way.
    const isCatchingUp = () => this.#countDifferences() > known;
    for (let words = random.between(1, areAway ? MANY_WORDS : 10); words > 0 && !isCatchingUp(); words--) {
      this.#writeTo(GROUP_TITLES[index]);
      // No time passes in this case, so all words are written before a client can connect again.
      if (areAway) continue;
      if (random.happens(0.1)) this.#read(random.pick(this.#clients), this.#groupIds[index]);
      await this.#time.runUntil(isCatchingUp, random.between(0, SECOND));
    }
    const lastWord = this.#writeTo(GROUP_TITLES[index]);
    // Half a minute is far less than the hour of a delayed update. The client holds back a last
    // word that follows a gap, so it must have loaded the missing updates by now to show it.
    await this.#time.pass(MINUTE / 2);
    this.#noteIfMissing(lastWord, index);
  }

  #noteIfMissing(text: string, groupIndex: number) {
    for (const { held } of this.#clients) {
      const isHeld = held.of(this.#groupIds[groupIndex]).some(({ content }) => content.text?.text === text);
      if (!isHeld) held.faults.push(`"${text}" has not come`);
    }
  }

  /** Lets the clients miss many messages. With a good connection, they then have a second to load them. */
  async returnAfter(messageCount: number) {
    for (const { network } of this.#clients) network.goOffline();
    await this.#time.pass(HOUR);
    this.#writeToGroups(messageCount);
    // Each group gets its own last word, since a client could catch up in one group and not in the
    // other.
    const lastWords = GROUP_TITLES.map((title) => this.#writeTo(title));
    for (const { network } of this.#clients) {
      network.weather = { ...FAIR_WEATHER, minDelayMs: 1, maxDelayMs: 5 };
      network.comeOnline();
    }
    await this.#time.pass(SECOND);
    for (const [index, text] of lastWords.entries()) this.#noteIfMissing(text, index);
  }

  /** The answer contains the account's place in the sequence, even if the client hasn't got all updates before it. */
  #read({ methods, held, chats }: SimulatedClient, chatId: string) {
    const chat = chats.find(({ id }) => id === chatId)!;
    const maxId = held.of(chatId).at(-1)!.id;
    void methods.markMessageListRead({ chat, threadId: CHAT_MAIN_THREAD_ID, maxId });
  }

  #countDifferences() {
    const { countRuns } = this.#server.control;
    return countRuns({ request: 'updates.GetDifference' }) + countRuns({ request: 'updates.GetChannelDifference' });
  }

  /** Returns the differences between what the clients hold and what a fresh start loads. */
  async findFaults(): Promise<string[]> {
    const faults: string[] = [];
    for (const client of this.#clients) {
      const { held, chats, isLoaded } = client;
      if (!isLoaded) faults.push('Nothing was loaded');
      // Taken before the restart, after which the client loads everything again.
      const heldLists = chats.map(({ id }) => held.of(id));
      client.network.weather = FAIR_WEATHER;
      await client.restart({ hasStore: false });
      await this.#time.runUntil(() => client.isLoaded, MINUTE);
      for (const [index, messages] of heldLists.entries()) {
        // Compares from the oldest held message on, or from 0 if none is held. Older history that
        // the client had not loaded is therefore no difference.
        const loaded = await this.#finish(client.fetchSince(chats[index], messages[0]?.id ?? 0));
        faults.push(...findDifferences(messages, loaded), ...findDoubled(loaded));
      }
      faults.push(...held.faults);
    }
    return faults;
  }

  async #finish<Result>(task: Promise<Result>): Promise<Result> {
    // The answer needs simulated time to arrive, so awaiting the task alone would never end. The
    // flag lets the clock run until the task has settled, for at most a simulated minute.
    let isOver = false;
    void task.finally(() => {
      isOver = true;
    });
    await this.#time.runUntil(() => isOver, MINUTE);
    if (!isOver) throw new Error('The server has not answered');
    return task;
  }

  #writeToGroups(count: number) {
    for (let index = 0; index < count; index++) this.#writeTo(this.#random.pick(GROUP_TITLES));
  }

  #writeTo(title: string) {
    const text = this.#makeText();
    this.#server.control.sendAs({ phone: CLARA, to: title, text });
    return text;
  }

  /** Forwards many messages at once, which arrive in one update. */
  #forwardToGroup() {
    const [fromPeer, toPeer] = [this.#random.pick(this.#groups), this.#random.pick(this.#groups)];
    const page = this.#runAs(CLARA, new Api.messages.GetHistory({ peer: fromPeer, limit: MAX_BATCH }));
    const messages = 'messages' in page ? page.messages.filter((message) => message instanceof Api.Message) : [];
    // History comes newest first, so the ids are reversed to forward the messages in their
    // original order.
    const id = messages.map((message) => message.id).reverse();
    // Each copy takes its own number from the count. This keeps the random ids distinct and also
    // brings the run closer to its wanted total.
    const randomId = id.map(() => BigInt(this.messageCount++));
    this.#runAs(CLARA, new Api.messages.ForwardMessages({ fromPeer, toPeer, id, randomId }));
  }

  #makeText() {
    return `${TEXT_START} ${this.messageCount++}`;
  }

  /**
   * Starts one random action and does not wait for its answer, so several can be under way when a
   * connection fails or a client restarts.
   */
  #act({ methods, held, chats }: SimulatedClient) {
    if (!chats.length) return;
    const random = this.#random;
    const chat = random.pick(chats);
    const messages = held.of(chat.id).filter(({ id, content }) => Number.isInteger(id) && !content.action);
    const own = messages.filter(({ isOutgoing }) => isOutgoing).slice(-20);
    const chance = random.next();
    // Sending has a chance of 0.4, forwarding 0.3, editing 0.1, deleting 0.05 and reading 0.15.
    // Without a message of its own, the client sends in any case, so the picks below never draw
    // from an empty list.
    if (chance < 0.4 || !own.length) {
      const answered = random.happens(0.5) ? own.at(-1) : undefined;
      const replyInfo = answered && { type: 'message' as const, replyToMsgId: answered.id };
      void methods.sendMessage({ chat, text: this.#makeText(), replyInfo });
    } else if (chance < 0.7) {
      const batch = messages.slice(-random.between(1, MAX_BATCH));
      this.messageCount += batch.length;
      void methods.forwardMessages({ fromChat: chat, toChat: random.pick(chats), messages: batch });
    } else if (chance < 0.8) {
      // The new text does not begin like the generated ones, so findDoubled passes over edited
      // messages, even if two were edited at the same moment.
      void methods.editMessage({ chat, message: random.pick(own), text: `Edit ${this.#time.now()}` });
    } else if (chance < 0.85) {
      const messageIds = own.slice(-random.between(1, 5)).map(({ id }) => id);
      void methods.deleteMessages({ chat, messageIds, shouldDeleteForAll: random.happens(0.8) });
    } else {
      const maxId = random.pick(messages).id;
      void methods.markMessageListRead({ chat, threadId: CHAT_MAIN_THREAD_ID, maxId });
    }
  }
}

/** All texts are unique, so a repeated one is a message that was doubled. */
function findDoubled(messages: readonly AppMessage[]): string[] {
  const known = new Set<string>();
  return messages.flatMap(({ content, forwardInfo }) => {
    const text = content.text?.text;
    // Forwards repeat a text on purpose and don't count. Of the rest, a second "Message 7" in the
    // same chat is reported.
    if (forwardInfo || !text?.startsWith(TEXT_START)) return [];
    if (known.has(text)) return `"${text}" came twice`;
    known.add(text);
    return [];
  });
}

const seed = Number(process.env.SEED ?? 1);
const wantedCount = Number(process.env.MESSAGES ?? 100_000);
const neighbourhood = new Neighbourhood(seed);
beforeAll(() => neighbourhood.open(), 300_000);
afterAll(() => neighbourhood.close());

test('a client that missed 5,000 messages has them a second after the network is back', async () => {
  await neighbourhood.returnAfter(5000);
  expect((await neighbourhood.findFaults()).slice(0, 5)).toEqual([]);
});

test(`two clients hold what a fresh start loads, whatever happens (SEED=${seed})`, { timeout: 300_000 }, async () => {
  // If the first test has run, it has written 5000 messages and two last words, so the count
  // starts at 5002. With a MESSAGES value up to that, no round would run here.
  while (neighbourhood.messageCount < wantedCount) {
    await neighbourhood.live();
    expect((await neighbourhood.findFaults()).slice(0, 5)).toEqual([]);
  }
});
