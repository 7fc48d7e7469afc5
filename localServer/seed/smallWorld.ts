import { storePhoto } from '../files/media';
import type { Messenger } from '../messenger';
import { createGroup } from '../methods/groups';
import { addToTopics, createTopic } from '../methods/topics';
import { Api } from '../schema';
import { userKey } from '../world/peers';
import { type Draft, place, post } from '../world/posting';
import { News } from '../world/sequence';
import type { GroupRow, MessageRow, PeerKey, UserRow } from '../world/types';
import { type Attachments, createAttachments } from './attachments';
import { type People, seedPeople } from './people';
import { NEWS, PHRASES } from './phrases';
import { emblem } from './pictures';
import { seedStickers } from './stickers';
import { seedStories } from './stories';

const HOUR = 3600;
const DAY = 86400;

/** A few people who have known each other for a while. */
export function seedSmallWorld(server: Messenger): void {
  const { world } = server;
  const people = seedPeople(server);
  seedStickers(server);
  const media = createAttachments(server);
  const now = world.now();

  seedInvoice(server, people, now);
  seedPrivateChats(server, people, media, now);
  const hikers = seedHikers(server, people, media, now);
  const news = seedHarbourNews(server, people, media, now);
  const garden = seedForum(server, people, now);
  seedBookCircle(server, people, media, now);
  seedStories(server, people, media);

  seedFolders(server, people, [hikers, garden], [news]);
  readMost(server, people);
}

function seedPrivateChats(server: Messenger, people: People, media: Attachments, now: number): void {
  const { ada, ben, clara, dev, echo, farah, gus, hana, ivo, june, kofi, weather } = people;
  talk(server, ada, ben, 240, now - 300, media);
  talk(server, ada, clara, 60, now - 5 * HOUR, media);
  talk(server, ada, dev, 24, now - DAY, media);
  talk(server, ada, hana, 40, now - 2 * DAY, media);
  talk(server, ben, clara, 30, now - 3 * HOUR, media);
  for (const [i, friend] of [farah, gus, ivo, june, kofi].entries())
    talk(server, ada, friend, 5 + i * 3, now - (i + 3) * DAY, media);
  place(server.world, {
    to: userKey(ada.id),
    senderId: echo.id,
    date: now - 2 * HOUR,
    text: 'Hello! Write to me whenever you like, I always answer.',
  });
  place(server.world, {
    to: userKey(ben.id),
    senderId: echo.id,
    date: now - 2 * HOUR,
    text: 'Hello! Write to me whenever you like, I always answer.',
  });

  place(server.world, {
    to: userKey(ada.id),
    senderId: ada.id,
    date: now - 4 * DAY,
    text: 'Things to remember: tickets, keys, the good map',
  });
  place(server.world, { to: userKey(ada.id), senderId: ada.id, date: now - 3 * DAY, media: media.file });
  place(server.world, {
    to: userKey(ada.id),
    senderId: weather.id,
    date: now - 6 * HOUR,
    text: 'Good morning! 14 degrees, light wind, no umbrella needed.',
    markup: new Api.ReplyInlineMarkup({
      rows: [
        new Api.KeyboardButtonRow({
          buttons: [
            new Api.KeyboardButtonCallback({ text: 'Tomorrow', data: Buffer.from('tomorrow') }),
            new Api.KeyboardButtonUrl({ text: 'Map', url: 'https://example.org/weather' }),
          ],
        }),
      ],
    }),
  });
}

function seedInvoice({ world }: Messenger, { ada, weather }: People, now: number): void {
  place(world, {
    to: userKey(ada.id),
    senderId: weather.id,
    date: now - 7 * HOUR,
    media: new Api.MessageMediaInvoice({
      test: true,
      title: 'One sunny day',
      description: 'Delivered to your door, clouds not included.',
      currency: 'USD',
      totalAmount: 1250n,
    }),
    markup: new Api.ReplyInlineMarkup({
      rows: [new Api.KeyboardButtonRow({ buttons: [new Api.KeyboardButtonBuy({ text: 'Pay $12.50' })] })],
    }),
  });
}

/** Two people alternate in runs, with pictures, answers and reactions in between. */
function talk(
  { world }: Messenger,
  one: UserRow,
  other: UserRow,
  count: number,
  lastDate: number,
  media: Attachments,
): void {
  const special = specialMessages(media);
  let previous: MessageRow | undefined;
  for (let i = 0; i < count; i++) {
    const isFirst = Math.floor(i / 2 + i / 7) % 2 === 0;
    const [sender, receiver] = isFirst ? [one, other] : [other, one];
    const extra = i % 9 === 4 ? special[Math.floor(i / 9) % special.length] : undefined;
    const message = place(world, {
      to: userKey(receiver.id),
      senderId: sender.id,
      date: lastDate - (count - 1 - i) * (i % 5 ? 190 : 5 * HOUR),
      text: PHRASES[(i * 7 + Number(one.id + other.id)) % PHRASES.length],
      replyToUid: i % 11 === 6 ? previous?.uid : undefined,
      ...extra,
    });
    if (i % 8 === 3) {
      const reaction = new Api.ReactionEmoji({ emoticon: ['👍', '❤', '😁', '🔥'][i % 4] });
      message.reactions.push({
        peer: userKey(receiver.id),
        reaction,
        date: message.date + 60,
        isBig: false,
        isUnread: false,
      });
    }
    previous = message;
  }
}

function specialMessages(media: Attachments): Partial<Draft>[] {
  const [first, second, third, fourth] = media.photos;
  const bold = 'This matters: bring the tickets!';
  return [
    { text: 'From the ridge this morning', media: first },
    { text: '', media: media.voice },
    { text: '', media: second },
    {
      text: bold,
      entities: [
        new Api.MessageEntityBold({ offset: 0, length: 13 }),
        new Api.MessageEntitySpoiler({ offset: 14, length: 17 }),
      ],
    },
    { text: 'The boats came in late', media: media.video },
    { text: '', media: media.gif },
    { text: 'The recipe', media: media.file },
    { text: '', media: third },
    { text: '', media: media.round },
    { text: '', media: media.song },
    { text: '', media: media.place },
    {
      text: 'const answer = 6 * 7;',
      entities: [new Api.MessageEntityPre({ offset: 0, length: 21, language: 'typescript' })],
    },
    { text: '❤' },
    { text: 'Last light', media: fourth },
  ];
}

function seedHikers(server: Messenger, people: People, media: Attachments, now: number): GroupRow {
  const { ada, ben, clara, dev, hana, lena } = people;
  const members = [ben, ada, clara, dev, hana, lena];
  const group = makeGroup(server, { title: 'Weekend Hikers', creatorId: ben.id, isChannel: false }, members, 20);
  place(server.world, {
    to: group.key,
    senderId: ben.id,
    date: now - 20 * DAY,
    action: new Api.MessageActionChatCreate({ title: group.title, users: members.map(({ id }) => id) }),
  });
  chatter(server, group, members, 70, now - 40 * 60, media);
  const answers = ['The ridge', 'The lake', 'The old mill'].map(
    (text, i) => new Api.PollAnswer({ text, option: Buffer.of(i) }),
  );
  const poll = new Api.Poll({
    id: server.world.randomLong(),
    question: 'Where to on Saturday?',
    answers,
    publicVoters: true,
  });
  place(server.world, {
    to: group.key,
    senderId: ben.id,
    date: now - 30 * 60,
    media: new Api.MessageMediaPoll({ poll, results: new Api.PollResults() }),
    ballot: {
      correct: [],
      votes: new Map(
        [clara, hana, lena].map(({ id }, i) => [id, { options: [Buffer.of(i % 2)], date: now - 20 * 60 }]),
      ),
    },
  });
  place(server.world, { to: group.key, senderId: clara.id, date: now - 10 * 60, text: '@ada_winter are you in?' });
  return group;
}

function seedHarbourNews(server: Messenger, people: People, media: Attachments, now: number): GroupRow {
  const { world } = server;
  const { ada, ben, clara, june, kofi, lena, milo } = people;
  const readers = [ada, ben, clara, june, kofi, lena, milo];
  const channel = makeGroup(
    server,
    { title: 'Harbour News', creatorId: june.id, isChannel: true, isBroadcast: true },
    readers,
    21,
  );
  const discussion = makeGroup(
    server,
    { title: 'Harbour Talk', creatorId: june.id, isChannel: true },
    [june, ben, kofi, lena],
    22,
  );
  channel.about = 'What happens between the lighthouse and the fish hall.';
  channel.usernames = [{ name: 'harbour_news', isActive: true, isEditable: true }];
  channel.linkedId = discussion.id;
  discussion.linkedId = channel.id;

  place(world, {
    to: channel.key,
    from: channel.key,
    senderId: june.id,
    date: now - 40 * DAY,
    action: new Api.MessageActionChannelCreate({ title: channel.title }),
  });
  place(world, {
    to: discussion.key,
    senderId: june.id,
    date: now - 40 * DAY,
    action: new Api.MessageActionChannelCreate({ title: discussion.title }),
  });
  for (let i = 0; i < 60; i++) {
    const item = post(world, new News(world), {
      to: channel.key,
      from: channel.key,
      senderId: june.id,
      date: now - (60 - i) * 11 * HOUR,
      text: NEWS[i % NEWS.length],
      media: i % 3 === 1 ? media.photos[i % media.photos.length] : undefined,
      views: 120 + i * 37,
      forwards: i % 5,
    });
    for (const [j, reader] of readers.slice(0, i % 6).entries()) {
      const reaction = new Api.ReactionEmoji({ emoticon: ['👍', '❤', '🎉'][(i + j) % 3] });
      item.reactions.push({ peer: userKey(reader.id), reaction, date: item.date + j, isBig: false, isUnread: false });
    }
    if (i % 4 !== 3) continue;
    for (const [j, reader] of [ben, kofi, lena].entries()) {
      const text = PHRASES[(i + j * 5) % PHRASES.length];
      const date = item.date + 900 * (j + 1);
      place(world, {
        to: discussion.key,
        senderId: reader.id,
        date,
        text,
        replyToUid: item.discussionUid,
        threadUid: item.discussionUid,
      });
    }
  }
  return channel;
}

function seedForum(server: Messenger, people: People, now: number): GroupRow {
  const { world } = server;
  const { ada, ben, clara, farah, hana, nora } = people;
  const members = [ada, ben, clara, farah, hana, nora];
  const group = makeGroup(server, { title: 'Garden Project', creatorId: ada.id, isChannel: true }, members, 23);
  group.isForum = true;
  place(world, {
    to: group.key,
    senderId: ada.id,
    date: now - 30 * DAY,
    action: new Api.MessageActionChannelCreate({ title: group.title }),
  });
  addToTopics(world, group);
  for (let i = 0; i < 8; i++) {
    place(world, {
      to: group.key,
      senderId: members[i % 6].id,
      date: now - (25 - i) * DAY,
      text: PHRASES[(i * 3) % PHRASES.length],
    });
  }

  const topics: [string, number][] = [
    ['Seeds and Plants', 0x8eee98],
    ['Tools to Borrow', 0xffd67e],
    ['Summer Party', 0xff93b2],
    ['Watering Plan', 0x6fb9f0],
  ];
  for (const [t, [title, color]] of topics.entries()) {
    const topicId = createTopic({ world, news: new News(world), userId: members[t].id }, group, title, color);
    const opening = world.messageAt(group.key, topicId)!;
    opening.date = now - (12 - t) * DAY;
    for (let i = 0; i < 14; i++) {
      const date = now - (10 - t * 2) * DAY + i * 2 * HOUR;
      place(world, {
        to: group.key,
        senderId: members[(i * 5 + t) % 6].id,
        date,
        text: PHRASES[(i * 11 + t) % PHRASES.length],
        threadUid: opening.uid,
      });
    }
  }
  return group;
}

function seedBookCircle(server: Messenger, people: People, media: Attachments, now: number): GroupRow {
  const { ada, ben, clara, farah, gus, hana, ivo, lena, milo, nora } = people;
  const members = [clara, ada, ben, farah, gus, hana, ivo, lena, milo, nora];
  const group = makeGroup(server, { title: 'Book Circle', creatorId: clara.id, isChannel: true }, members, 24);
  group.about = 'One book a month. Spoilers behind spoilers.';
  place(server.world, {
    to: group.key,
    senderId: clara.id,
    date: now - 60 * DAY,
    action: new Api.MessageActionChannelCreate({ title: group.title }),
  });
  chatter(server, group, members, 120, now - 26 * HOUR, media);
  const pinned = place(server.world, {
    to: group.key,
    senderId: clara.id,
    date: now - 25 * HOUR,
    text: 'This month: The Long Way Down the River. We meet on the 28th.',
  });
  pinned.isPinned = true;
  return group;
}

function chatter(
  { world }: Messenger,
  group: GroupRow,
  members: UserRow[],
  count: number,
  lastDate: number,
  media: Attachments,
): void {
  const special = specialMessages(media);
  const said: MessageRow[] = [];
  for (let i = 0; i < count; i++) {
    const target = i % 6 === 5 ? said[i - 3] : undefined;
    const threadUid = group.isChannel ? (target?.threadUid ?? target?.uid) : undefined;
    const extra = i % 12 === 7 ? special[Math.floor(i / 12) % special.length] : undefined;
    said.push(
      place(world, {
        to: group.key,
        senderId: members[(i * i + i) % members.length].id,
        date: lastDate - (count - 1 - i) * (i % 6 ? 420 : 7 * HOUR),
        text: PHRASES[(i * 13 + group.title.length) % PHRASES.length],
        replyToUid: target?.uid,
        threadUid,
        ...extra,
      }),
    );
  }
}

function makeGroup(
  server: Messenger,
  plan: Parameters<typeof createGroup>[1],
  members: UserRow[],
  picture: number,
): GroupRow {
  const { world } = server;
  const group = createGroup(world, plan);
  const { variants, stripped } = emblem(picture);
  group.photoIds = [storePhoto(server, variants, { stripped }).id];
  for (const { id } of members)
    if (!group.members.has(id)) group.members.set(id, { userId: id, date: group.date, inviterId: plan.creatorId });
  return group;
}

function seedFolders(
  { world }: Messenger,
  { ada, ben, clara }: People,
  groups: GroupRow[],
  channels: GroupRow[],
): void {
  const account = world.account(ada.id);
  const toInput = ({ isChannel, id, accessHash }: GroupRow) =>
    isChannel ? new Api.InputPeerChannel({ channelId: id, accessHash }) : new Api.InputPeerChat({ chatId: id });
  const friends = [ben, clara].map(({ id, accessHash }) => new Api.InputPeerUser({ userId: id, accessHash }));
  account.folders = [
    null,
    new Api.DialogFilter({
      id: 2,
      title: 'Outside',
      emoticon: '🏔',
      pinnedPeers: [],
      includePeers: [...groups.map(toInput), ...friends],
      excludePeers: [],
    }),
    new Api.DialogFilter({
      id: 3,
      title: 'News',
      broadcasts: true,
      pinnedPeers: channels.map(toInput),
      includePeers: [],
      excludePeers: [],
    }),
  ];
  const sets = [...world.stickerSets.values()].filter(({ purpose }) => !purpose);
  for (const { id } of world.users.values()) world.account(id).installedSets = [sets[0].set.id, sets[2].set.id];
  account.favedStickers = sets[0].documentIds.slice(0, 3);
  account.recentStickers = sets[0].documentIds.slice(2, 6);
}

/** Almost everything has been read; what has not gives the lists their counters. */
function readMost({ world }: Messenger, people: People): void {
  const unreadAt: Partial<Record<string, number>> = { 'Weekend Hikers': 3, 'Harbour News': 5, 'Book Circle': 12 };
  for (const dialog of [...world.dialogs.values()]) {
    const ids = world.histories.idsOf(world.boxOf(dialog.userId, dialog.peer), dialog.peer);
    const title = world.group(dialog.peer)?.title ?? '';
    const unread =
      unreadAt[title] ?? (dialog.userId === people.ada.id && dialog.peer === userKey(people.ben.id) ? 2 : 0);
    dialog.readInbox = ids.at(-1 - unread) ?? ids.at(-1) ?? 0;
    dialog.readOutbox = ids.at(-2) ?? ids.at(-1) ?? 0;
    for (const topic of world.topics.values())
      if (`channel:${topic.channelId}` === dialog.peer) dialog.topicReads.set(topic.id, dialog.readInbox);
    world.dialogChanged(dialog);
  }
  const pin = (peer: PeerKey) => {
    const dialog = world.openDialog(people.ada.id, peer);
    dialog.isPinned = true;
    dialog.pinOrder = world.nextNumber('pin');
    world.dialogChanged(dialog);
  };
  pin(userKey(people.ben.id));
  const archived = world.dialog(people.ada.id, userKey(people.kofi.id));
  if (archived) archived.folderId = 1;
}
