/*
 * Plans a broadcast channel with a linked discussion group, then fills the channel from a fixed
 * list of items. The index of an item yields the views, forwards and reactions of its post, so
 * these numbers come out the same on every run. Comments go into the discussion group as replies,
 * tied to their post by its discussionUid. A last step, planned for the date now, adds more
 * subscribers from the group titled "Town Meeting", which must be in the world by then.
 */
import type { Api } from '../../schema';
import { ownerRights } from '../../views/rights';
import { place, post } from '../../world/posting';
import { News } from '../../world/sequence';
import type { GroupRow } from '../../world/types';
import type { Attachments } from '../attachments';
import { DAY, HOUR, MINUTE, makeGroup, planCreation, type Setting } from '../setting';
import { react } from './talk';

type Item = {
  text: string;
  /**
   * A function and not a value, because this list is a module constant, while the attachments are
   * handed in only when the plan runs.
   */
  media?(media: Attachments): Api.TypeMessageMedia;
  /** Comments of three people, in this order. */
  comments?: [string, string, string];
};

/**
 * The position in this list feeds the numbers of each post, so an item put in the middle changes
 * the views, forwards and reactions of those after it.
 */
const ITEMS: Item[] = [
  { text: 'Spring cleaning on the beach: 31 volunteers, 40 bags, one message in a bottle. It was a grocery list.' },
  { text: 'The swans are back. They would like their pond back, too.', media: ({ photos }) => photos[4] },
  { text: 'Bus 12 now stops at the beach, and waits if you wave.' },
  {
    text: 'Somebody knits sweaters for the bollards on the north quay. Nobody has seen them do it.',
    comments: [
      'Mine fits perfectly. I mean, the one near my boat.',
      'They missed one!',
      "It's on the needles. I hear.",
    ],
  },
  { text: 'First light on the bay, sent in by Ivo, who had not gone to bed yet.', media: ({ photos }) => photos[3] },
  { text: 'The town clock is four minutes slow. The council has voted to keep it that way.' },
  { text: 'Snow on the upper trail, as of this morning. Take real shoes.', media: ({ photos }) => photos[5] },
  {
    text: 'Lost on the 8:10 ferry: one tuba. Found on the 9:10 ferry: one tuba.',
    comments: ['So nothing happened.', 'I carried it across twice.', 'It has seen more of the bay than I have.'],
  },
  { text: 'Free sailing lessons for beginners, every Tuesday at five. Bring a towel.' },
  { text: 'The hill behind the school, on its best day of the year.', media: ({ photos }) => photos[0] },
  { text: 'The night market moves into the fish hall until the rain is over.' },
  {
    text: 'Record on pier 2: Zita, age nine, skipped a stone seventeen times. We counted twice.',
    comments: ['Eighteen. I was there.', 'The last one was a plop.', 'A plop counts!'],
  },
  { text: 'The ice cream stand has a new flavor. It is called "Fog" and tastes of pear.' },
  { text: 'The old mill at dusk. The choir sings there on Thursdays.', media: ({ photos }) => photos[1] },
  { text: 'Both elevators at the station work. At the same time. Since Monday.' },
  {
    text: 'Forty boats in this year’s regatta, and the smallest one won.',
    comments: ['Smallest boat, biggest cheer.', 'I was second! From the other end.', 'Pickle will be ready next year.'],
  },
  { text: 'The museum is looking for photos of the great flood. Wet ones are fine, too.' },
  { text: 'Clear skies tonight: look north after midnight.', media: ({ photos }) => photos[2] },
  { text: 'Storm warning for the coast: winds of up to 50 mph tonight. Please tie down your flowerpots.' },
  {
    text: 'All is well after the storm. One flowerpot has been found on the roof of the town hall.',
    comments: ["It's mine. Keep it.", 'It looks good up there.', 'The geranium is still in it!'],
  },
  { text: 'The market moves to the north quay for two weeks while the square gets new stones.' },
  { text: 'The boats came in late last night, with full nets and songs.', media: ({ video }) => video },
  { text: 'The ferry to the island runs every hour again from Monday.' },
  {
    text: 'The old lighthouse opens its doors on Sunday. Entry is free, the stairs are steep.',
    media: ({ views }) => views.lighthouse,
    comments: [
      '212 steps. I counted.',
      'I counted 211 on the way down.',
      'Then one of you owes the lighthouse a step.',
    ],
  },
  { text: 'Swimming classes are full. The sea is not.' },
  {
    text: 'A seal has been sleeping on pier 4 since Thursday. Please keep your distance.',
    media: ({ seal }) => seal,
  },
  { text: 'New bicycle lane along the water: from the station to the beach in nine minutes.' },
  {
    text: 'The library now lends out binoculars.',
    comments: ['For the seal?', 'For the owls!', 'For whoever sits in the back row.'],
  },
  { text: 'Tonight at nine: music on the harbor wall. Bring a blanket.', media: ({ photos }) => photos[7] },
  {
    text: 'The fish hall celebrates its hundredth birthday with soup for everybody.',
    comments: ['Which soup?', 'One guess.', 'I bring my own spoon!'],
  },
];

export function planHarbourNews({ server, people, media, timeline, now }: Setting): GroupRow {
  const { world } = server;
  const { ada, ben, clara, june, kofi, lena, milo, neighbours } = people;
  // The order matters: reactions are taken from the front of this list. At most five readers react
  // to a post, so Ada comes first and the neighbours, who start at index 7, never do.
  const readers = [ada, ben, clara, june, kofi, lena, milo, ...neighbours];
  const channel = makeGroup(
    server,
    { title: 'Harbour News', creatorId: june.id, isChannel: true, isBroadcast: true },
    readers,
    'news',
  );
  const talk = makeGroup(
    server,
    { title: 'Harbour Talk', creatorId: june.id, isChannel: true },
    [june, ben, kofi, lena],
    'newsTalk',
  );
  channel.about = 'What happens between the lighthouse and the fish hall.';
  channel.usernames = [{ name: 'harbour_news', isActive: true, isEditable: true }];
  // Each row holds the id of the other. Change both sides together, or the two groups disagree
  // about whom they belong to.
  channel.linkedId = talk.id;
  talk.linkedId = channel.id;
  // June is the creator, but Ada gets owner rights as well. The lookup relies on her being among
  // the readers given to makeGroup.
  channel.members.get(ada.id)!.adminRights = ownerRights();
  // Forty days leave room for the news: 30 items at 22 hours each come to 27.5 days.
  for (const group of [channel, talk]) planCreation(server, timeline, group, now - 40 * DAY);

  timeline.before(
    now - 3 * HOUR,
    ITEMS.length,
    () => 22 * HOUR,
    (i, date) => {
      const { text, media: choose, comments = [] } = ITEMS[i];
      // Views fall with the index, with a small wobble: 262 for i = 0, 262 - 30 - 15 = 217 for i =
      // 10, and 262 - 87 - 8 = 167 for i = 29. The result is sure to stay positive up to i = 81,
      // so a much longer list needs another formula.
      const item = post(world, new News(world), {
        to: channel.key,
        from: channel.key,
        senderId: june.id,
        date,
        text,
        media: choose?.(media),
        views: 262 - i * 3 - ((i * i) % 17),
        forwards: i % 5,
      });
      // The number of reactions goes round from 0 to 5. For i = 5 five readers react, starting
      // with the third emoji, as (5 + 0) % 3 = 2; for i = 6 nobody does.
      for (const [j, reader] of readers.slice(0, i % 6).entries()) react(item, reader, ['👍', '❤', '🎉'][(i + j) % 3]);
      for (const [j, comment] of comments.entries()) {
        // A comment is a direct reply to the post's counterpart in the discussion group, so the
        // reply and the thread have the same uid.
        const root = { replyToUid: item.discussionUid, threadUid: item.discussionUid };
        // One sender for each place in the comments tuple. A fourth comment would find no sender
        // here and throw.
        const senderId = [ben, kofi, lena][j].id;
        place(world, { to: talk.key, senderId, date: date + (j + 1) * MINUTE, text: comment, ...root });
      }
    },
  );

  // These subscribers never sign in, so they are added without a chat in their list.
  timeline.at(now, () => {
    // Looked up inside the callback, so the group has to exist when this runs, not when it is
    // planned. The title must match the one in ownGroups.ts.
    const townsfolk = [...world.groups.values()].find(({ title }) => title === 'Town Meeting')!.members;
    // Readers who are members already keep their rows, and Ada with hers the admin rights. The
    // others get a new row with the date at which they joined the meeting.
    for (const [userId, { date }] of townsfolk)
      if (!channel.members.has(userId)) channel.members.set(userId, { userId, date });
  });
  return channel;
}
