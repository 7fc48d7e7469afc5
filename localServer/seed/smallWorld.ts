import type { Messenger } from '../messenger';
import { SERVICE_USER_ID } from '../methods/signIn/signIn';
import { Api } from '../schema';
import { topicIds } from '../views/dialogViews';
import { ownerRights } from '../views/rights';
import { channelKey, userKey } from '../world/peers';
import { type Draft, place, post } from '../world/posting';
import { News } from '../world/sequence';
import type { GroupRow, MessageRow, UserRow } from '../world/types';
import { seedAnimations, seedEmojiSounds } from './animations';
import { type Attachments, createAttachments, seedWallPapers } from './attachments';
import { planAppBots } from './chats/appBots';
import { planDoorsteps } from './chats/doorsteps';
import { planGarden, UNREAD_TOPIC } from './chats/gardenProject';
import { planHarbourShop } from './chats/harbourShop';
import { planOwnGroups } from './chats/ownGroups';
import { planPhotographer } from './chats/photographer';
import { planPremiumGifts } from './chats/premiumGifts';
import { planShowAndTell } from './chats/showAndTell';
import { planStrictGroups } from './chats/strictGroups';
import { planUnknownChannels } from './chats/unknownChannels';
import { planWaysIn } from './chats/waysIn';
import { seedOwnSettings } from './ownSettings';
import { seedPeople } from './people';
import { NEWS, PHRASES, TIPS } from './phrases';
import { DAY, HOUR, MINUTE, makeGroup, planCreation, type Setting } from './setting';
import { seedStickers } from './stickers';
import { planStories } from './stories';
import { Timeline } from './timeline';

/** A few people who have known each other for a while. */
export function seedSmallWorld(server: Messenger): void {
  const people = seedPeople(server);
  seedStickers(server);
  seedAnimations(server);
  seedEmojiSounds(server);
  seedWallPapers(server);
  const media = createAttachments(server);
  const setting = { server, people, media, timeline: new Timeline(), now: server.world.now() };

  planPrivateChats(setting);
  planWeatherBot(setting);
  planHarbourShop(setting);
  planAppBots(setting);
  const hikers = planHikers(setting);
  const news = planHarbourNews(setting);
  const garden = planGarden(setting);
  planBookCircle(setting);
  planTips(setting);
  planUnknownChannels(setting);
  planShowAndTell(setting);
  planStrictGroups(setting);
  planOwnGroups(setting);
  planPhotographer(setting);
  planWaysIn(setting, { hikers, news, garden });
  planStories(setting, news);
  planDoorsteps(setting, news);
  planPremiumGifts(setting);
  seedOwnSettings(setting);
  setting.timeline.play();

  arrangeFolders(setting, [hikers, garden], [news]);
  readMost(setting);
}

function planPrivateChats(setting: Setting): void {
  const { server, timeline, media, now } = setting;
  const { ada, ben, clara, dev, echo, farah, gus, hana, ivo, june, kofi } = setting.people;
  planTalk(setting, ada, ben, 240, now - 5 * MINUTE);
  planTalk(setting, ada, clara, 60, now - 5 * HOUR);
  planTalk(setting, ada, dev, 24, now - DAY);
  planCalls(setting, ada, dev, now - DAY + 10 * MINUTE);
  planTalk(setting, ada, hana, 40, now - 2 * DAY);
  planTalk(setting, ben, clara, 30, now - 3 * HOUR);
  for (const [i, friend] of [farah, gus, ivo, june, kofi].entries()) {
    // Some chats share a date, which a list must page through all the same.
    planTalk(setting, ada, friend, 5 + i * 3, now - (3 + (i >> 1)) * DAY);
  }
  for (const { id } of [ada, ben, clara, dev]) {
    const text = 'Hello! Write to me whenever you like, I always answer.';
    timeline.at(now - 2 * HOUR, (date) => place(server.world, { to: userKey(id), senderId: echo.id, date, text }));
  }
  const toSelf = { to: userKey(ada.id), senderId: ada.id };
  const text = 'Things to remember: tickets, keys, the good map';
  timeline.at(now - 4 * DAY, (date) => place(server.world, { ...toSelf, date, text }));
  timeline.at(now - 3 * DAY, (date) => place(server.world, { ...toSelf, date, media: media.file }));
}

/** Answered, missed, busy and with a picture, from either side. */
function planCalls({ server: { world }, timeline }: Setting, one: UserRow, other: UserRow, firstDate: number): void {
  const calls = [
    { duration: 245, reason: new Api.PhoneCallDiscardReasonHangup() },
    { reason: new Api.PhoneCallDiscardReasonMissed() },
    { reason: new Api.PhoneCallDiscardReasonBusy() },
    { duration: 3720, video: true, reason: new Api.PhoneCallDiscardReasonHangup() },
  ];
  for (const [i, call] of [...calls, ...calls].entries()) {
    const [caller, called] = i < calls.length ? [one, other] : [other, one];
    const draft = { to: userKey(called.id), senderId: caller.id, action: new Api.MessageActionPhoneCall(call) };
    timeline.at(firstDate + i * MINUTE, (date) => place(world, { ...draft, date }));
  }
}

/** Two people alternate in runs, with pictures, answers and reactions in between. */
function planTalk(
  { server: { world }, media, timeline }: Setting,
  one: UserRow,
  other: UserRow,
  count: number,
  lastDate: number,
) {
  const special = specialMessages(media);
  let previous: MessageRow | undefined;
  const pause = (i: number) => (i % 9 === 8 ? 7 * HOUR : (1 + (i % 4)) * MINUTE);
  timeline.before(lastDate, count, pause, (i, date) => {
    const isFirst = Math.floor(i / 2 + i / 7) % 2 === 0;
    const [sender, receiver] = isFirst ? [one, other] : [other, one];
    const message = place(world, {
      to: userKey(receiver.id),
      senderId: sender.id,
      date,
      text: PHRASES[(i * 7 + Number(one.id + other.id)) % PHRASES.length],
      replyToUid: i % 11 === 6 ? previous?.uid : undefined,
      ...(i % 9 === 4 ? special[Math.floor(i / 9) % special.length] : undefined),
    });
    if (i % 8 === 3) react(message, receiver, ['👍', '❤', '😁', '🔥'][i % 4]);
    previous = message;
  });
}

function react(message: MessageRow, { id }: UserRow, emoticon: string): void {
  const reaction = new Api.ReactionEmoji({ emoticon });
  message.reactions.push({ peer: userKey(id), reaction, date: message.date + MINUTE, isBig: false, isUnread: false });
}

function specialMessages(media: Attachments): Partial<Draft>[] {
  const [first, second, third, fourth] = media.photos;
  return [
    { text: 'From the ridge this morning', media: first },
    { text: '', media: media.voice },
    { text: '', media: second },
    {
      text: 'This matters: bring the tickets!',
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

function planWeatherBot({ server: { world }, people, timeline, now }: Setting): void {
  const chat = { to: userKey(people.ada.id), senderId: people.bots.weather.id };
  const inline = (...buttons: Api.TypeKeyboardButton[]) =>
    new Api.ReplyInlineMarkup({ rows: [new Api.KeyboardButtonRow({ buttons })] });
  const invoice = new Api.MessageMediaInvoice({
    test: true,
    title: 'One sunny day',
    description: 'Delivered to your door, clouds not included.',
    currency: 'USD',
    totalAmount: 1250n,
  });
  timeline.at(now - 7 * HOUR, (date) =>
    place(world, { ...chat, date, media: invoice, markup: inline(new Api.KeyboardButtonBuy({ text: 'Pay $12.50' })) }),
  );
  const markup = inline(
    new Api.KeyboardButtonCallback({ text: 'Tomorrow', data: Buffer.from('tomorrow') }),
    new Api.KeyboardButtonUrl({ text: 'Map', url: 'https://example.org/weather' }),
  );
  const text = 'Good morning! 14 degrees, light wind, no umbrella needed.';
  timeline.at(now - 6 * HOUR, (date) => place(world, { ...chat, date, text, markup }));
}

function planHikers(setting: Setting): GroupRow {
  const { server, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, dev, hana, lena } = setting.people;
  const members = [ben, ada, clara, dev, hana, lena];
  const group = makeGroup(server, { title: 'Weekend Hikers', creatorId: ben.id, isChannel: false }, members, 20);
  const users = members.map(({ id }) => id);
  timeline.at(now - 30 * DAY, (date) => {
    const action = new Api.MessageActionChatCreate({ title: group.title, users });
    place(world, { to: group.key, senderId: ben.id, date, action });
  });
  planChatter(setting, group, members, 70, now - 40 * MINUTE);

  const answers = ['The ridge', 'The lake', 'The old mill'].map(
    (text, i) => new Api.PollAnswer({ text, option: Buffer.of(i) }),
  );
  const poll = new Api.Poll({ id: world.randomLong(), question: 'Where to on Saturday?', answers, publicVoters: true });
  timeline.at(now - 30 * MINUTE, (date) => {
    const votes = new Map(
      [clara, hana, lena].map(({ id }, i) => [id, { options: [Buffer.of(i % 2)], date: date + MINUTE }]),
    );
    const media = new Api.MessageMediaPoll({ poll, results: new Api.PollResults() });
    place(world, { to: group.key, senderId: ben.id, date, media, ballot: { correct: [], votes } });
  });
  timeline.at(now - 10 * MINUTE, (date) =>
    place(world, { to: group.key, senderId: clara.id, date, text: '@ada_winter are you in?' }),
  );
  return group;
}

function planHarbourNews({ server, people, media, timeline, now }: Setting): GroupRow {
  const { world } = server;
  const { ada, ben, clara, june, kofi, lena, milo, neighbours } = people;
  const readers = [ada, ben, clara, june, kofi, lena, milo, ...neighbours];
  const pictures = [...media.photos.slice(0, 7), media.video];
  const mediaOf = (i: number) => {
    if (i % 3 === 1) return pictures[i % pictures.length];
    return i % 15 === 0 ? [media.gif, media.round][(i / 15) % 2] : undefined;
  };
  const channel = makeGroup(
    server,
    { title: 'Harbour News', creatorId: june.id, isChannel: true, isBroadcast: true },
    readers,
    21,
  );
  const talk = makeGroup(
    server,
    { title: 'Harbour Talk', creatorId: june.id, isChannel: true },
    [june, ben, kofi, lena],
    22,
  );
  channel.about = 'What happens between the lighthouse and the fish hall.';
  channel.usernames = [{ name: 'harbour_news', isActive: true, isEditable: true }];
  channel.linkedId = talk.id;
  talk.linkedId = channel.id;
  channel.members.get(ada.id)!.adminRights = ownerRights();
  for (const group of [channel, talk]) planCreation(server, timeline, group, now - 40 * DAY);

  timeline.before(
    now - 3 * HOUR,
    60,
    () => 11 * HOUR,
    (i, date) => {
      const item = post(world, new News(world), {
        to: channel.key,
        from: channel.key,
        senderId: june.id,
        date,
        text: NEWS[i % NEWS.length],
        media: mediaOf(i),
        views: 120 + i * 37,
        forwards: i % 5,
      });
      for (const [j, reader] of readers.slice(0, i % 6).entries()) react(item, reader, ['👍', '❤', '🎉'][(i + j) % 3]);
      if (i % 4 !== 3) return;
      for (const [j, reader] of [ben, kofi, lena].entries()) {
        const text = PHRASES[(i + j * 5) % PHRASES.length];
        const root = { replyToUid: item.discussionUid, threadUid: item.discussionUid };
        place(world, { to: talk.key, senderId: reader.id, date: date + (j + 1) * MINUTE, text, ...root });
      }
    },
  );
  return channel;
}

function planBookCircle(setting: Setting): void {
  const { server, timeline, now } = setting;
  const { ada, ben, clara, farah, gus, hana, ivo, lena, milo, nora } = setting.people;
  const members = [clara, ada, ben, farah, gus, hana, ivo, lena, milo, nora];
  const group = makeGroup(server, { title: 'Book Circle', creatorId: clara.id, isChannel: true }, members, 24);
  group.about = 'One book a month. What is said here stays here.';
  group.protectsContent = true;
  group.usernames = [{ name: 'book_circle', isActive: true, isEditable: true }];
  planCreation(server, timeline, group, now - 60 * DAY);
  planChatter(setting, group, members, 120, now - 26 * HOUR);
  timeline.at(now - 25 * HOUR, (date) => {
    const text = 'This month: The Long Way Down the River. We meet on the 28th.';
    place(server.world, { to: group.key, senderId: clara.id, date, text, isPinned: true });
  });
}

function planChatter(
  { server: { world }, media, timeline }: Setting,
  group: GroupRow,
  members: UserRow[],
  count: number,
  lastDate: number,
) {
  const special = specialMessages(media);
  const said: MessageRow[] = [];
  const pause = (i: number) => (i % 7 === 6 ? 9 * HOUR : (2 + (i % 5)) * MINUTE);
  timeline.before(lastDate, count, pause, (i, date) => {
    const target = i % 6 === 5 ? said[i - 3] : undefined;
    said.push(
      place(world, {
        to: group.key,
        senderId: members[(i * i + i) % members.length].id,
        date,
        text: PHRASES[(i * 13 + group.title.length) % PHRASES.length],
        replyToUid: target?.uid,
        threadUid: group.isChannel ? (target?.threadUid ?? target?.uid) : undefined,
        ...(i % 12 === 7 ? special[Math.floor(i / 12) % special.length] : undefined),
      }),
    );
  });
}

/** Where the help entry of the main menu leads. Nobody has joined it yet. */
function planTips({ server, timeline, now }: Setting): void {
  const { world } = server;
  const plan = { title: 'Parlevox Tips', creatorId: SERVICE_USER_ID, isChannel: true, isBroadcast: true };
  const channel = makeGroup(server, plan, [], 25);
  channel.usernames = [{ name: 'ParlevoxTips', isActive: true, isEditable: false }];
  planCreation(server, timeline, channel, now - 20 * DAY);
  for (const [i, text] of TIPS.entries()) {
    const date = now - (TIPS.length - i) * DAY;
    const item = { to: channel.key, from: channel.key, senderId: SERVICE_USER_ID, date, text };
    timeline.at(date, () => post(world, new News(world), item));
  }
}

function arrangeFolders({ server: { world }, people }: Setting, groups: GroupRow[], channels: GroupRow[]): void {
  const account = world.account(people.ada.id);
  const toInput = ({ isChannel, id, accessHash }: GroupRow) =>
    isChannel ? new Api.InputPeerChannel({ channelId: id, accessHash }) : new Api.InputPeerChat({ chatId: id });
  const friends = [people.ben, people.clara].map(
    ({ id, accessHash }) => new Api.InputPeerUser({ userId: id, accessHash }),
  );
  const includePeers = [...groups.map(toInput), ...friends];
  account.folders = [
    null,
    new Api.DialogFilter({ id: 2, title: 'Outside', emoticon: '🏔', pinnedPeers: [], includePeers, excludePeers: [] }),
    new Api.DialogFilter({
      id: 3,
      title: 'News',
      broadcasts: true,
      pinnedPeers: channels.map(toInput),
      includePeers: [],
      excludePeers: [],
    }),
  ];
  const [stickers, withEffects, emoji] = [...world.stickerSets.values()].filter(({ purpose }) => !purpose);
  for (const { id, isPremium } of world.users.values()) {
    const sets = isPremium ? [stickers, withEffects, emoji] : [stickers, emoji];
    world.account(id).installedSets = sets.map(({ set }) => set.id);
  }
  account.favedStickers = stickers.documentIds.slice(0, 3);
  account.recentStickers = stickers.documentIds.slice(2, 6);
}

/** Almost everything has been read; what has not gives the lists their counters. */
function readMost({ server: { world }, people: { ada, ben, kofi } }: Setting): void {
  const unreadIn: Partial<Record<string, number>> = { 'Weekend Hikers': 3, 'Harbour News': 5, 'Book Circle': 12 };
  for (const dialog of [...world.dialogs.values()]) {
    const { userId, peer } = dialog;
    const ids = world.histories.idsOf(world.boxOf(userId, peer), peer);
    const isFresh = userId === ada.id && peer === userKey(ben.id);
    const unread = unreadIn[world.group(peer)?.title ?? ''] ?? (isFresh ? 2 : 0);
    dialog.readInbox = ids.at(-1 - unread) ?? 0;
    dialog.readOutbox = ids.at(-2) ?? ids.at(-1) ?? 0;
    for (const topic of world.topics.values()) {
      if (channelKey(topic.channelId) !== peer) continue;
      const isFreshTopic = userId === ada.id && topic.title === UNREAD_TOPIC;
      const readId = isFreshTopic ? topicIds(world, topic).at(-4)! : ids.at(-1)!;
      dialog.topicReads.set(topic.id, readId);
      dialog.readInbox = Math.min(dialog.readInbox, readId);
    }
    world.dialogChanged(dialog);
  }
  const first = world.openDialog(ada.id, userKey(ben.id));
  first.isPinned = true;
  first.pinOrder = world.nextNumber('pin');
  world.openDialog(ada.id, userKey(kofi.id)).folderId = 1;
}
