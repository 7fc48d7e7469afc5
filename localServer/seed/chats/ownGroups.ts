/*
 * Builds the three groups that Ada owns and writes their history through the timeline. Members,
 * rights, bans and invites are set on the group rows at once, while messages are handed to the
 * timeline with dates in the past. Within each group the creation comes first and the other
 * messages are dated after it. The pictures are emblems numbered upwards from PICTURE, so each
 * group has its own.
 */
import { storePhoto } from '../../files/media';
import type { Messenger } from '../../messenger';
import { linkOf } from '../../methods/chats/groupViews';
import { previewOf } from '../../methods/messages/linkPreviews';
import { Api } from '../../schema';
import { ownerRights } from '../../views/rights';
import { userKey } from '../../world/peers';
import { type Draft, place } from '../../world/posting';
import type { GroupRow, InviteRow, MemberRow, UserRow } from '../../world/types';
import { addUser, FIRST_ID } from '../accounts';
import { emblem } from '../pictures';
import { DAY, HOUR, makeGroup, planCreation, type Setting } from '../setting';
import { planLines } from './talk';

/**
 * Counts the known people too: with 13 of them, 287 townsfolk are made up.
 */
const MEETING_SIZE = 300;
/**
 * The meeting uses this number and the next two, the sketchbook the one after them, and the lunch
 * PICTURE + 4.
 */
const PICTURE = 37;
const FIRST_NAMES = 'Alva Bo Cleo Dag Edda Finn Gro Hugo Ida Jon Kaja Leif Mina Nils Oda Per Runa Siv Tor Una'.split(
  ' ',
);
const LAST_NAMES = 'Ash Brook Cliff Dale Elm Ford Grove Hill Isle Lake Marsh North Pine Reed Stone'.split(' ');

/** What Ada owns: a large group with every setting in use, a channel with much media, and a small group. */
export function planOwnGroups(setting: Setting): void {
  planTownMeeting(setting);
  planSketchbook(setting);
  planLunch(setting);
}

function planTownMeeting(setting: Setting): void {
  const { server, people, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, echo, farah, gus, hana, ivo, june, kofi, lena, milo, nora, neighbours } = people;
  // Dev is no member, so that somebody can try the invite links.
  const known = [ada, ben, clara, echo, farah, gus, hana, ivo, june, kofi, lena, milo, nora];
  // The first name changes with each person and the last name after every 20, so i = 25 gives Finn
  // Brook. The 20 first and 15 last names make 300 different pairs, enough for 287 people; a
  // larger meeting would repeat names. The ids start 100 above FIRST_ID and must not meet those of
  // other users.
  const townsfolk = Array.from({ length: MEETING_SIZE - known.length }, (_, i) =>
    addUser(server, {
      id: FIRST_ID + 100n + BigInt(i),
      firstName: FIRST_NAMES[i % FIRST_NAMES.length],
      lastName: LAST_NAMES[Math.floor(i / FIRST_NAMES.length) % LAST_NAMES.length],
      color: i % 7,
      lastSeen: now - i * 2 * HOUR,
    }),
  );
  // harbourNews.ts finds this group by its title, so rename it in both places.
  const plan = { title: 'Town Meeting', creatorId: ada.id, isChannel: true };
  const group = makeGroup(server, plan, [...known, ...townsfolk], PICTURE);
  group.about = 'Everybody may speak, one after the other.';

  // Clara and nine of the townsfolk share this one object, so a change made to it through one
  // member row shows in all of them.
  const guides = new Api.ChatAdminRights({
    deleteMessages: true,
    banUsers: true,
    inviteUsers: true,
    pinMessages: true,
  });
  // Works for members only: for anybody else the lookup gives undefined, and Object.assign throws.
  const promote = ({ id }: UserRow, values: Partial<MemberRow>) =>
    Object.assign(group.members.get(id)!, { promotedBy: ada.id, ...values });
  promote(ben, { adminRights: ownerRights(), rank: 'Treasurer' });
  promote(clara, { adminRights: guides, rank: 'Chair' });
  for (const one of townsfolk.slice(0, 9)) promote(one, { adminRights: guides });

  // A right that is set to true here is one taken away. Losing viewMessages means being out of the
  // group, so that ban is marked hasLeft and the member row goes; with the milder restrictions the
  // person stays a member.
  const restrict = ({ id }: UserRow, rights: ConstructorParameters<typeof Api.ChatBannedRights>[0], by = ada.id) => {
    const peer = userKey(id);
    const hasLeft = Boolean(rights?.viewMessages);
    group.bans.set(peer, { peer, by, date: now - DAY, rights: new Api.ChatBannedRights(rights), hasLeft });
    if (hasLeft) group.members.delete(id);
  };
  restrict(kofi, { sendMedia: true, sendPhotos: true, sendVideos: true, untilDate: 0 });
  // Ben is named as the one who did this, which fits the admin rights he got above.
  restrict(milo, { sendMessages: true, sendPlain: true, untilDate: now + DAY }, ben.id);
  restrict(townsfolk[20], { sendStickers: true, sendGifs: true, untilDate: now + 7 * DAY });
  // These three were not on the member list, so for them only the ban is recorded. planInvites
  // takes its requests from index 4 on, so nobody is both banned and waiting.
  for (const one of neighbours.slice(0, 3)) restrict(one, { viewMessages: true, untilDate: 0 });

  planInvites(group, ada, townsfolk, neighbours, now);
  planCreation(server, timeline, group, now - 16 * DAY);
  // The picture changes 15, 14 and 13 days ago, after the creation and before the talk. The last
  // change returns to the picture from makeGroup, which is looked up and not stored again, so the
  // history ends with the first photo in the group's list.
  for (const [i, number] of [PICTURE + 1, PICTURE + 2, PICTURE].entries()) {
    const photo = number === PICTURE ? world.photos.get(group.photoIds[0])! : storeEmblem(server, number);
    const action = new Api.MessageActionChatEditPhoto({ photo });
    timeline.at(now - (15 - i) * DAY, (date) => place(world, { to: group.key, senderId: ada.id, date, action }));
  }
  planLines(
    setting,
    group,
    [
      [clara, 'Good evening, everybody. First item: the fountain.'],
      [gus, "It's the pump. I can fix it in a day."],
      [ben, 'The treasury has 214 dollars and a button.'],
      [june, 'Is the button for sale?', { answers: 1 }],
      [farah, 'The choir could sing for it, on the steps, on Sunday.', { liked: '❤' }],
      [kofi, 'I ring the ferry bell at the end of each song. Or in the middle, if it is long.'],
      [clara, 'Second item: the geese.'],
      [hana, 'The geese were here first.'],
      [ivo, 'I move that we let the geese stay.'],
      [lena, 'Seconded!'],
      [clara, 'The geese stay. Ada, could you draw us a sign for them?', { liked: '👍' }],
    ],
    now - 12 * DAY,
  );
}

/** Invite links in every state, and requests to join that came by some of them. */
function planInvites(group: GroupRow, ada: UserRow, users: UserRow[], guests: UserRow[], now: number): void {
  // Takes people from index 30 on, past the guides and the restricted one. usedBy(3) gives users
  // 30, 31 and 32, who joined one, two and three hours ago. Each call starts at the same person,
  // so the links share their first users.
  const usedBy = (count: number) => new Map(users.slice(30, 30 + count).map(({ id }, i) => [id, now - (i + 1) * HOUR]));
  const add = (hash: string, values: Partial<InviteRow>) => {
    // The values come last, so they replace the defaults, such as the empty map of users.
    const invite = { hash, adminId: ada.id, date: now - 10 * DAY, users: new Map(), ...values };
    group.invites.push(invite);
    return linkOf(invite);
  };
  // The link that makeGroup is expected to have created; without it this line throws.
  group.invites[0].users = usedBy(24);
  // One of two uses is taken, so a single person can still join. The next link has three of three
  // and is full.
  add('MeetTwo', { title: 'Two until tomorrow', usageLimit: 2, expireDate: now + DAY, users: usedBy(1) });
  add('MeetFull', { title: 'For the bakers', usageLimit: 3, users: usedBy(3) });
  add('MeetOver', { title: 'Summer fair', expireDate: now - 20 * DAY, users: usedBy(5) });
  add('MeetGone', { title: 'On the old posters', isRevoked: true, users: usedBy(8) });
  const link = add('MeetAsk', { title: 'New in town', needsRequest: true, users: usedBy(2) });
  for (const [i, { id }] of guests.slice(4, 9).entries()) {
    // The first four asked through the link, the fifth without one, so that both kinds of request
    // exist.
    group.requests.set(id, { date: now - (i + 1) * HOUR, link: i < 4 ? link : undefined });
  }
}

function storeEmblem(server: Messenger, number: number): Api.Photo {
  const { variants, stripped } = emblem(number);
  return storePhoto(server, variants, { stripped });
}

function planSketchbook({ server, people, media, timeline, now }: Setting): void {
  const { world } = server;
  const { ada, ben, clara, dev, hana } = people;
  const plan = { title: 'Winter Sketchbook', creatorId: ada.id, isChannel: true, isBroadcast: true };
  const channel = makeGroup(server, plan, [ada, ben, clara, dev, hana], PICTURE + 3);
  channel.about = 'One picture a day, whatever the weather.';
  channel.usernames = [{ name: 'winter_sketchbook', isActive: true, isEditable: true }];
  channel.hasSignatures = true;
  planCreation(server, timeline, channel, now - 40 * DAY);

  const others: Partial<Draft>[] = [
    { media: media.file },
    { media: media.song },
    { media: media.voice },
    { media: media.story },
    { media: media.video },
  ];
  // 300 posts at one hour each make 12.5 days, which ends 17 days ago and fits after the creation.
  timeline.before(
    now - 17 * DAY,
    300,
    () => HOUR,
    (i, date) => {
      const link = `https://example.org/sketch/${i}`;
      // Two posts of three are photos. Each third one goes round six kinds: i = 2 gives the file,
      // i = 5 the song, i = 14 the video. At i = 17 the kind is 5, one past the end of others, so
      // the draft is undefined on purpose.
      const kind = i % 3 === 2 ? Math.floor(i / 3) % (others.length + 1) : undefined;
      const draft = kind === undefined ? { media: media.photos[i % media.photos.length] } : others[kind];
      // The missing draft becomes a link with its preview. previewOf runs for these posts only, as
      // ?? skips its right side otherwise.
      const post = draft ?? { text: link, media: previewOf(world, link) };
      place(world, { to: channel.key, from: channel.key, senderId: ada.id, postAuthor: 'Ada Winter', date, ...post });
    },
  );
}

function planLunch({ server, people, timeline, now }: Setting): void {
  const { ada, ben, clara, hana } = people;
  const members = [ada, ben, clara, hana];
  const group = makeGroup(server, { title: 'Sunday Lunch', creatorId: ada.id, isChannel: false }, members, PICTURE + 4);
  // With isChannel false, this group gets its creation message here and not from planCreation.
  const action = new Api.MessageActionChatCreate({ title: group.title, users: members.map(({ id }) => id) });
  const chat = { to: group.key, senderId: ada.id };
  timeline.at(now - 19 * DAY, (date) => place(server.world, { ...chat, date, action }));
  timeline.at(now - 18 * DAY, (date) =>
    place(server.world, { ...chat, date, text: 'Soup at one. Who brings the bread?' }),
  );
}
