/*
 * Builds a demo group whose messages cover many kinds of content, from plain words to polls,
 * invoices and recordings. The helpers return bare pieces without dates, and planShowAndTell joins
 * them into one list whose order decides the date and the default sender of each. The timeline
 * then places them two minutes apart and adds replies and reactions on the way. planSample lets
 * another file add one more message to the same group, which it finds by username, so the group
 * has to exist by the time that message is due.
 */
import { callback, inlineButtons } from '../../bots/bot';
import { storePhoto } from '../../files/media';
import { previewOf } from '../../methods/messages/linkPreviews';
import { Api } from '../../schema';
import { toPeer, userKey } from '../../world/peers';
import { type Draft, place } from '../../world/posting';
import type { BallotRow, GroupRow, MessageRow, UserRow } from '../../world/types';
import type { World } from '../../world/world';
import { FOREIGN_PHRASES } from '../phrases';
import { landscape } from '../pictures';
import { DAY, HOUR, MINUTE, makeGroup, planCreation, type Setting } from '../setting';

const USERNAME = 'show_and_tell';
const ARCHIVE = 1;

/** With `answersBack`, the message replies to the one that stands this many places before it. */
type Piece = Partial<Draft> & { answersBack?: number };

/** Samples from other files stand above the recordings, since those play one after the other. */
const SAMPLES_AGE = 19 * MINUTE;

/**
 * `make` is called only when the message is due, so its text can refer to messages placed before
 * then. Its result is spread last and may override the sender or the date. The six recordings end
 * the list and the last is dated 8 minutes ago, so the first is 18 minutes old and the poll before
 * it 20. An age of 19 minutes falls between the two, and another recording or a different step
 * would move that gap.
 */
export function planSample({ server: { world }, people, timeline, now }: Setting, make: () => Partial<Draft>): void {
  timeline.at(now - SAMPLES_AGE, (date) => {
    const to = world.findByUsername(USERNAME)!;
    place(world, { to, senderId: people.ben.id, date, ...make() });
  });
}

/** A group with every kind of message, for people who work on the client. All members have it in their archive. */
export function planShowAndTell(setting: Setting): void {
  const { server, people, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, dev, echo, hana, june, bots } = people;
  // Ada has two of the seven turns, so a piece that names no sender is hers when i % 7 is 1 or 5.
  const speakers = [ben, ada, clara, june, dev, ada, hana];
  // The desk bot belongs here too, since fromBots names it as the sender of several pieces.
  const members = [ada, ben, clara, dev, echo, hana, june, bots.desk];
  const group = makeGroup(server, { title: 'Show and Tell', creatorId: ada.id, isChannel: true }, members, 29);
  group.about = 'One of everything that a chat can hold, for those who work on the client.';
  group.usernames = [{ name: USERNAME, isActive: true, isEditable: true }];
  planCreation(server, timeline, group, now - 12 * DAY);

  // The order matters: the recordings must stay last for SAMPLES_AGE to fit, and the tail of the
  // list is where Ada gets her unread reactions.
  const pieces = [
    ...words(world),
    ...pictures(setting),
    ...fromBots(setting),
    ...places(),
    ...cards(setting, group),
    ...polls(world, now, [ben, clara, dev, hana]),
    ...sounds(setting),
  ];
  // Holds each message at the index of its piece, which is what lets `answersBack` count in
  // pieces.
  const sent: MessageRow[] = [];
  timeline.at(now - 7 * MINUTE, () => {
    for (const { id } of members) world.openDialog(id, group.key).folderId = ARCHIVE;
  });
  timeline.before(
    now - 8 * MINUTE,
    pieces.length,
    () => 2 * MINUTE,
    (i, date) => {
      const { answersBack, ...piece } = pieces[i];
      // Only earlier messages are in `sent`, so `answersBack` may be at most i. A larger number
      // would find no entry and throw.
      const replyToUid = answersBack && sent[i - answersBack].uid;
      const senderId = speakers[i % speakers.length].id;
      // The piece is spread last, so a sender of its own wins over the rotation. Bots, the album
      // and the recordings need that.
      const message = place(world, { to: group.key, senderId, date, replyToUid, ...piece });
      // This comes before the return for service messages, so that they take up an index as well.
      // Otherwise later replies would point at the wrong message.
      sent.push(message);
      // Ada hasn't seen the reactions to her latest messages, so she can jump from one to the next.
      const isNewToAda = message.senderId === ada.id && i > pieces.length - 16;
      if (message.action) return;
      // Pieces 1, 5, 9 and so on get reactions, and so do all of Ada's among the last 15. As 6
      // cards, 4 polls and 6 recordings end the list, those 15 begin with the second card. Only
      // the reactions to Ada's pieces in that range are unread.
      if (i % 4 === 1 || isNewToAda) addReactions(message, [ben, clara, hana], ['👍', '🔥', '👍'], isNewToAda);
    },
  );
}

/**
 * Replaces whatever reactions the message had. The sender is filtered out before the emoticons are
 * handed out, so these go by the place among the remaining readers: if Ben wrote the message,
 * Clara gives 👍 and Hana 🔥. There must be at least as many emoticons as readers.
 */
function addReactions(message: MessageRow, readers: UserRow[], emoticons: string[], isUnread: boolean): void {
  message.reactions = readers
    .filter(({ id }) => id !== message.senderId)
    .map(({ id }, i) => ({
      peer: userKey(id),
      reaction: new Api.ReactionEmoji({ emoticon: emoticons[i] }),
      date: message.date + MINUTE,
      isBig: false,
      isUnread,
    }));
}

function words(world: World): Piece[] {
  const link = 'Everything about it stands at https://example.org/show';
  // If the set is missing, the list is empty and the two messages below simply keep their ordinary
  // emoji.
  const signs = [...world.stickerSets.values()].find(({ set }) => set.shortName === 'TinySigns')?.documentIds ?? [];
  // Offsets and lengths count UTF-16 units, of which each of these emoji takes two. 'Two of our
  // own ' has 15, so the entities in that line start at 15 and 17.
  const emoji = (documentId: bigint, offset: number) =>
    new Api.MessageEntityCustomEmoji({ offset, length: 2, documentId });
  return [
    {
      text: 'This chat is for those who work on the client. It has one of everything, and links of every kind.',
      isPinned: true,
    },
    ...FOREIGN_PHRASES.map(({ original }) => ({ text: original })),
    { text: 'I second that.', answersBack: 3 },
    { text: link, media: previewOf(world, link) },
    { text: 'Two of our own 😀😢 in one line', entities: signs.slice(0, 2).map((id, i) => emoji(id, 15 + i * 2)) },
    { text: '😀', entities: signs.slice(0, 1).map((id) => emoji(id, 0)) },
    { text: '🎉' },
    { text: '❤' },
    { text: '👍🔥' },
    { text: '🍞🧀🍇' },
  ];
}

function pictures({ server: { world }, people, media }: Setting): Piece[] {
  // The three photos share one grouped id, drawn once, and a fixed sender. The rotation would give
  // them to three different people.
  const album = { groupedId: world.randomLong(), senderId: people.clara.id };
  return [
    sticker(world, 'RoundFriends', 1),
    sticker(world, 'EveningCrew', 0),
    { media: media.gif },
    { media: media.photos[5], text: 'Where the path ends' },
    ...media.photos.slice(6, 9).map((photo) => ({ media: photo, ...album })),
    { media: media.video, text: 'The boats again' },
    { media: media.round },
    { media: media.file },
  ];
}

function sticker(world: World, shortName: string, number: number): Piece {
  const set = [...world.stickerSets.values()].find((row) => row.set.shortName === shortName);
  // An unknown set or a number past its end leads to a lookup of 0n instead of an exception here.
  const document = world.documents.get(set?.documentIds[number] ?? 0n);
  return { media: new Api.MessageMediaDocument({ document }) };
}

function sounds({ people, media }: Setting): Piece[] {
  const { ada, ben, clara, dev, june } = people;
  // Every recording names its sender, so Ada's two are hers however many pieces stand before them,
  // and both are recent enough for unread reactions.
  return [
    { senderId: ben.id, media: media.recording },
    { senderId: ada.id, media: media.song },
    { senderId: clara.id, media: media.hello },
    { senderId: june.id, media: media.story },
    { senderId: dev.id, media: media.voice },
    { senderId: ada.id, media: media.hello },
  ];
}

function fromBots({ server, people }: Setting): Piece[] {
  const { desk, shelf } = people.bots;
  const { variants, stripped } = landscape(2);
  // The stripped bytes serve twice: they are stored with the game's photo, and they are the
  // thumbnail of the locked media in the paid message below.
  const photo = storePhoto(server, variants, { stripped });
  const game = new Api.Game({
    id: 1n,
    accessHash: 1n,
    shortName: 'ferry',
    title: 'Catch the Ferry',
    description: 'Run, and mind the gulls.',
    photo,
  });
  // Amounts are in cents, so 900n is the €9.00 on the button and 150n the €1.50 on the other one.
  // The labels are plain text, and a new price has to be entered in both places.
  const invoice = new Api.MessageMediaInvoice({
    test: true,
    title: 'A seat in the front row',
    description: 'With a blanket and a cup of tea.',
    currency: 'EUR',
    totalAmount: 900n,
  });
  // The book has `viaBotId` but no sender, so a person from the rotation sends it with the help of
  // the bot.
  return [
    {
      senderId: desk.id,
      text: 'Pick a key, any key.',
      markup: inlineButtons(
        [callback('Ring the bell', 'bell'), callback('Warn me', 'alert')],
        [new Api.KeyboardButtonUrl({ text: 'The harbor', url: 'https://example.org' })],
        [new Api.KeyboardButtonSwitchInline({ text: 'Books here', query: 'river', samePeer: true })],
        [new Api.KeyboardButtonUserProfile({ text: 'Who is June?', userId: people.june.id })],
      ),
    },
    {
      text: 'The Long Way Down the River\nTwo sisters, one canoe and no map.',
      viaBotId: shelf.id,
      markup: inlineButtons([callback('Add to my list', 'book-0')]),
    },
    {
      senderId: desk.id,
      media: new Api.MessageMediaGame({ game }),
      markup: inlineButtons([new Api.KeyboardButtonGame({ text: 'Play Catch the Ferry' })]),
    },
    {
      senderId: desk.id,
      text: 'A page with everything that the pages of bots can ask for.',
      markup: inlineButtons([new Api.KeyboardButtonWebView({ text: 'Open the page', url: 'https://deskbot.example' })]),
    },
    {
      senderId: desk.id,
      media: new Api.MessageMediaInvoice({
        title: 'The view from the tower',
        description: 'For those who would rather not climb.',
        currency: 'EUR',
        totalAmount: 150n,
        extendedMedia: new Api.MessageExtendedMediaPreview({
          w: 640,
          h: 480,
          thumb: new Api.PhotoStrippedSize({ type: 'i', bytes: stripped }),
        }),
      }),
      markup: inlineButtons([new Api.KeyboardButtonBuy({ text: 'Unlock for €1.50' })]),
    },
    {
      senderId: desk.id,
      media: invoice,
      markup: inlineButtons([new Api.KeyboardButtonBuy({ text: 'Pay €9.00' })]),
    },
  ];
}

function places(): Piece[] {
  const at = (lat: number, long: number) => new Api.GeoPoint({ lat, long, accessHash: 1n });
  // 17 pieces follow the first live location, so it is sent 8 + 17 * 2 = 42 minutes ago and its 5
  // minutes are over. The second is sent 40 minutes ago and runs for 8 hours, so it is still live.
  return [
    { media: new Api.MessageMediaGeo({ geo: at(59.9139, 10.7522) }) },
    {
      media: new Api.MessageMediaVenue({
        geo: at(59.9075, 10.7531),
        title: 'The Old Boathouse',
        address: '4 Quay Street',
        provider: 'local',
        venueId: '1',
        venueType: 'food/cafe',
      }),
    },
    // This live location has already ended.
    { media: new Api.MessageMediaGeoLive({ geo: at(59.92, 10.76), period: 5 * MINUTE }) },
    { media: new Api.MessageMediaGeoLive({ geo: at(59.91, 10.74), heading: 90, period: 8 * HOUR }) },
  ];
}

/**
 * Answers are plain strings here, and `poll` gives each of them its option bytes.
 */
type PollPlan = Partial<Omit<Api.Poll, 'answers'>> & { question: string; answers: string[] };

/**
 * Voters choose option (i * i) % 3, which gives 0, 1, 1, 0 for the four of them, so no answer
 * after the second gets a vote. In the quiz, where '1' is correct, Clara and Dev are right while
 * Ben and Hana are wrong. Ada isn't among the voters.
 */
function polls(world: World, now: number, voters: UserRow[]): Piece[] {
  // An option is the index of its answer written as text, and votes and correct answers must use
  // the same bytes to match it. Only the four flags named here are taken over from the plan.
  // Fields of `ballot` replace the defaults, including the votes.
  const poll = ({ answers, question, ...more }: PollPlan, ballot: Partial<BallotRow> = {}): Piece => ({
    media: new Api.MessageMediaPoll({
      poll: new Api.Poll({
        id: world.randomLong(),
        question,
        answers: answers.map((text, i) => new Api.PollAnswer({ text, option: Buffer.from(String(i)) })),
        publicVoters: more.publicVoters,
        multipleChoice: more.multipleChoice,
        quiz: more.quiz,
        closed: more.closed,
      }),
      results: new Api.PollResults(),
    }),
    ballot: {
      correct: [],
      votes: new Map(
        voters.map(({ id }, i) => [id, { options: [Buffer.from(String((i * i) % 3))], date: now - HOUR }]),
      ),
      ...ballot,
    },
  });
  return [
    poll({ question: 'Tea or coffee?', answers: ['Tea', 'Coffee', 'Water, thank you'] }),
    poll({
      question: 'What shall we bring to the lake?',
      answers: ['Bread', 'Cheese', 'A boat', 'Patience'],
      multipleChoice: true,
      publicVoters: true,
    }),
    poll(
      { question: 'How many arms has an octopus?', answers: ['Six', 'Eight', 'Ten'], quiz: true, publicVoters: true },
      {
        correct: [Buffer.from('1')],
        solution: 'Eight, and a brain for each of them.',
        solutionEntities: [new Api.MessageEntityBold({ offset: 0, length: 5 })],
      },
    ),
    poll({ question: 'Was it worth the climb?', answers: ['Yes', 'Of course', 'Ask my knees'], closed: true }),
  ];
}

function cards({ people, now }: Setting, group: GroupRow): Piece[] {
  const { clara, hana, ben } = people;
  // Takes a partial row so that a card can also show someone without an account: the plumber has
  // no id and gets 0n.
  const contact = (user: Partial<UserRow>) =>
    new Api.MessageMediaContact({
      phoneNumber: user.phone ?? '',
      firstName: user.firstName ?? '',
      lastName: user.lastName ?? '',
      vcard: '',
      userId: user.id ?? 0n,
    });
  const prize = { channels: [group.id], months: 3 };
  // One giveaway is open for three more days and the other ended yesterday. `winnersCount` has to
  // agree with the list of winners. The title action repeats the title that the group already has,
  // so it adds a service message without renaming anything.
  return [
    { media: contact(clara) },
    { media: contact({ phone: '4930123456', firstName: 'The', lastName: 'Plumber' }) },
    {
      media: new Api.MessageMediaGiveaway({
        ...prize,
        quantity: 5,
        untilDate: now + 3 * DAY,
        countries: ['NO', 'DE'],
        prizeDescription: 'jars of honey',
      }),
    },
    {
      media: new Api.MessageMediaGiveawayResults({
        channelId: group.id,
        launchMsgId: 1,
        winnersCount: 2,
        unclaimedCount: 0,
        winners: [hana.id, ben.id],
        months: 3,
        untilDate: now - DAY,
      }),
    },
    { action: new Api.MessageActionChatEditTitle({ title: group.title }) },
    {
      text: 'Sent on from the channel.',
      forward: new Api.MessageFwdHeader({ fromId: toPeer(userKey(clara.id)), date: now - DAY }),
    },
  ];
}
