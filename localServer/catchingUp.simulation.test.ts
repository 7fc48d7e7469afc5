/*
 * Checks that a client which learns only from differences ends up with the messages that the
 * server holds. Three users act at random in a supergroup, a basic group and private chats, on a
 * server with simulated time and seeded randomness. Now and then a `Reader` catches up from its
 * stored positions, and at the end its texts must equal those in the full histories. `start` has
 * to set the positions before the first `catchUp`.
 */
import { expect, test } from 'vitest';
import { SeededRandom, SimulatedTime } from '../test/simulation/simulatedTime';
import { type LocalServer, startLocalServer } from '.';
import { Api, type TlRequest } from './schema';

const PHONES = ['12025550101', '12025550102', '12025550103'];
const STEPS = 400;

/** A client that learns everything from the differences it asks for, as one does that is offline most of the time. */
class Reader {
  readonly texts = new Map<string, string>();
  /**
   * The positions up to which changes are known: under an empty key for the account's common box,
   * and under `channel` for the supergroup, which counts its own.
   */
  private pts = new Map<string, number>();

  constructor(
    private server: LocalServer,
    readonly phone: string,
  ) {}

  ask<Request extends TlRequest>(request: Request) {
    return this.server.control.runAs({ phone: this.phone, request });
  }

  start(channel: Api.InputChannel): void {
    this.pts.set('', this.ask(new Api.updates.GetState()).pts);
    const { fullChat } = this.ask(new Api.channels.GetFullChannel({ channel }));
    this.pts.set('channel', (fullChat as Api.ChannelFull).pts);
  }

  catchUp(channel: Api.InputChannel): void {
    for (let isDone = false; !isDone; ) {
      const answer = this.ask(new Api.updates.GetDifference({ pts: this.pts.get(''), date: 2 ** 31 - 1, qts: 0 }));
      // The skipped changes could not be replayed, so the comparison at the end would mean
      // nothing.
      if (answer instanceof Api.updates.DifferenceTooLong) throw new Error('More was forgotten than was missed.');
      // A slice is only a part of what was missed, so the loop asks again from its intermediate
      // state. Any other answer is the last.
      isDone = !(answer instanceof Api.updates.DifferenceSlice);
      if (answer instanceof Api.updates.DifferenceEmpty) break;
      this.take('', answer);
      this.pts.set('', ('state' in answer ? answer.state : answer.intermediateState).pts);
    }
    for (let isDone = false; !isDone; ) {
      const filter = new Api.ChannelMessagesFilterEmpty();
      const pts = this.pts.get('channel');
      const answer = this.ask(new Api.updates.GetChannelDifference({ channel, filter, pts, limit: 100 }));
      if (answer instanceof Api.updates.ChannelDifferenceTooLong)
        throw new Error('More was forgotten than was missed.');
      // An empty channel difference has no messages, but its `pts` and `final` still count.
      if ('newMessages' in answer) this.take('channel', answer);
      this.pts.set('channel', answer.pts);
      isDone = Boolean(answer.final);
    }
  }

  /** Reads the same texts from the whole history of each chat. */
  load(peers: Api.TypeInputPeer[]): Map<string, string> {
    const texts = new Map<string, string>();
    for (const peer of peers) {
      // Pages run from the newest message to older ones. The last id of a page is the offset of
      // the next, until a page is empty.
      for (let offsetId = 0; ; ) {
        const page = this.ask(new Api.messages.GetHistory({ peer, offsetId, limit: 100 }));
        if (!('messages' in page) || !page.messages.length) break;
        for (const message of page.messages) texts.set(...describe(message));
        offsetId = page.messages.at(-1)!.id;
      }
    }
    return texts;
  }

  private take(
    box: string,
    { newMessages, otherUpdates }: Pick<Api.updates.Difference, 'newMessages' | 'otherUpdates'>,
  ) {
    // New messages go in first, since an edit or deletion in the same answer may concern one of
    // them. In the other order, a deleted message could come back.
    for (const message of newMessages) this.texts.set(...describe(message));
    for (const update of otherUpdates) {
      if (update instanceof Api.UpdateEditMessage || update instanceof Api.UpdateEditChannelMessage) {
        this.texts.set(...describe(update.message));
      }
      if (update instanceof Api.UpdateDeleteMessages || update instanceof Api.UpdateDeleteChannelMessages) {
        // A deletion names only ids, so the box has to complete the key.
        for (const id of update.messages) this.texts.delete(`${box} ${id}`);
      }
    }
  }
}

/**
 * Message 5 gets the key `channel 5` in the supergroup and ` 5` elsewhere, because the supergroup
 * numbers its messages separately. This is enough for a single channel only. Messages without text
 * are compared by their class name.
 */
function describe(message: Api.TypeMessage): [string, string] {
  const { peerId, id } = message;
  const text = message instanceof Api.Message ? message.message : message.className;
  return [`${peerId instanceof Api.PeerChannel ? 'channel' : ''} ${id}`, text];
}

/**
 * Setting `SEED` runs just that one seed, to repeat a failure.
 */
const seeds = process.env.SEED ? [Number(process.env.SEED)] : [1, 2, 3, 4, 5];

test.each(seeds)('a client that is mostly offline ends with the state of the server (SEED=%i)', async (seed) => {
  const time = new SimulatedTime();
  const random = new SeededRandom(seed);
  const surroundings = { now: time.now, setTimer: time.setTimer, randomBytes: random.bytes };
  const server = await startLocalServer({ ports: 'none', surroundings, log: () => undefined });
  const pick = <Item>(items: Item[]) => items[Math.floor(random.between(0, items.length))];
  const readers = PHONES.map((phone) => new Reader(server, phone));
  const [ada] = readers;

  const names = ['ada_winter', 'ben_harbor', 'clara_moss'];
  const users = names.map((username) => ada.ask(new Api.contacts.ResolveUsername({ username })).users[0] as Api.User);
  const inputs = users.map(({ id, accessHash }) => new Api.InputUser({ userId: id, accessHash }));
  const made = ada.ask(new Api.channels.CreateChannel({ title: 'Three', about: '', megagroup: true })) as Api.Updates;
  const { id: channelId, accessHash } = made.chats[0] as Api.Channel;
  const channel = new Api.InputChannel({ channelId, accessHash });
  ada.ask(new Api.channels.InviteToChannel({ channel, users: inputs.slice(1) }));
  const chat = (ada.ask(new Api.messages.CreateChat({ title: 'Three', users: inputs.slice(1) })) as Api.Updates)
    .chats[0];
  const groups = [new Api.InputPeerChannel({ channelId, accessHash }), new Api.InputPeerChat({ chatId: chat.id })];
  const people = users.map(({ id, accessHash }) => new Api.InputPeerUser({ userId: id, accessHash }));

  const known = readers.map((reader) => {
    reader.start(channel);
    return reader.load([...groups, ...people]);
  });
  readers.forEach((reader, i) => {
    // Differences only tell what happened after `start`, so older messages have to be filled in
    // from the histories.
    for (const [id, text] of known[i]) reader.texts.set(id, text);
  });

  for (let step = 0; step < STEPS; step++) {
    const reader = pick(readers);
    const peer = pick([...groups, ...people]);
    // The target comes from the acting user's own history, since outside the supergroup message
    // ids differ between users.
    const page = reader.ask(new Api.messages.GetHistory({ peer, limit: 10 }));
    const target = 'messages' in page && page.messages.length ? pick(page.messages) : undefined;
    const isOwn = target instanceof Api.Message && target.out;
    const chance = random.between(0, 1);
    // Half of the steps send a message, and so does any step in an empty chat. From 0.5 an own
    // message is edited, and from 0.65 deleted. The rest marks the chat as read, for example 0.6
    // with somebody else's message, but does nothing in the supergroup.
    if (chance < 0.5 || !target) {
      reader.ask(new Api.messages.SendMessage({ peer, message: `Step ${step}`, randomId: BigInt(step + 1) }));
    } else if (chance < 0.65 && isOwn) {
      reader.ask(new Api.messages.EditMessage({ peer, id: target.id, message: `Edited ${step}` }));
    } else if (chance < 0.8 && isOwn) {
      const isInChannel = peer instanceof Api.InputPeerChannel;
      const id = [target.id];
      const revoke = random.happens(0.5);
      reader.ask(
        isInChannel
          ? new Api.channels.DeleteMessages({ channel, id })
          : new Api.messages.DeleteMessages({ id, revoke }),
      );
    } else if (!(peer instanceof Api.InputPeerChannel)) {
      reader.ask(new Api.messages.ReadHistory({ peer, maxId: target.id }));
    }
    // With 400 steps this makes about 20 catch-ups, shared by three readers, so the gaps between
    // them are long and uneven.
    if (random.happens(0.05)) reader.catchUp(channel);
    await time.pass(random.between(0, 60_000));
  }

  for (const reader of readers) {
    reader.catchUp(channel);
    // Sorted, because the two maps were filled in different orders.
    expect([...reader.texts].sort()).toEqual([...reader.load([...groups, ...people])].sort());
  }
  await server.stop();
});
