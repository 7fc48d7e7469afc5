/*
 * Builds oversized data for measurements: sticker sets, a forum, a crowded group, a voice chat,
 * stories, folders and a pair of comparable groups. Each exported function works alone on a world
 * that already has the given owner, and some borrow photos, films or stories that were seeded
 * before. Those that create groups return the titles, by which a caller can find them. New people
 * come from one shared helper, which takes their ids from a counter of the world, so the functions
 * can be combined.
 */
import { addParticipant, openGroupCall } from '../calls/groupCall';
import { Speaker } from '../calls/speaker';
import { VOICE } from '../calls/talkativeCall';
import { copyDocument } from '../files/media';
import type { Messenger } from '../messenger';
import { createGroup } from '../methods/chats/creation';
import { addToTopics, createTopic } from '../methods/topics';
import { Api } from '../schema';
import { idOf, isChannel, isUser, userKey } from '../world/peers';
import { place } from '../world/posting';
import { News } from '../world/sequence';
import { addStory } from '../world/stories';
import type { GroupRow, PeerKey, UserRow } from '../world/types';
import type { World } from '../world/world';
import { PHRASES } from './smallTalk';
import { seedSet } from './stickers';
import { FACES, HUNDRED } from './stickers/plans';

const FIRST_SET_ID = 100_000n;
const MOST_FOLDER_CHATS = 100;

/** Adds many sticker sets to an account. */
export function seedStickerSets(server: Messenger, owner: UserRow, sets: number, stickersEach: number): void {
  const { world } = server;
  const account = world.account(owner.id);
  for (let i = 0; i < sets; i++) {
    // The counter belongs to the world, so a second call gets new ids and short names, although
    // its titles start at "Set 1" again.
    const id = FIRST_SET_ID + BigInt(world.nextNumber('measuredSet'));
    // Each set starts FACES.length entries after the previous one, and the remainder wraps around
    // at the end of HUNDRED, so any number of stickers can be filled.
    const stickers = Array.from({ length: stickersEach }, (_, j) => HUNDRED[(i * FACES.length + j) % HUNDRED.length]);
    seedSet(server, { title: `Set ${i + 1}`, shortName: `Set${id}`, stickers }, id);
    account.installedSets.push(id);
  }
  world.accounts.changed(owner.id);
  // One update after the loop covers all the new sets, instead of one for each.
  server.act((news) => news.tell(owner.id, new Api.UpdateStickerSets()));
}

const TOPIC_COLORS = [0x6fb9f0, 0xffd67e, 0xcb86db, 0x8eee98, 0xff93b2, 0xfb6f5f];

/** Creates a forum with many topics, and returns its title. */
export function seedForum({ world }: Messenger, owner: UserRow, count: number): string {
  const group = createGroup(world, { title: 'Many Topics', creatorId: owner.id, isChannel: true });
  group.isForum = true;
  addToTopics(world, group);
  const action = new Api.MessageActionChannelCreate({ title: group.title });
  place(world, { to: group.key, senderId: owner.id, action });
  const author = { world, news: new News(world), userId: owner.id };
  for (let i = 0; i < count; i++) {
    const id = createTopic(author, group, `Topic ${i + 1}`, TOPIC_COLORS[i % TOPIC_COLORS.length]);
    // `createTopic` returns the id of a message in the group. The uid of that message is what ties
    // the following phrase to the topic, so every topic holds a text.
    const threadUid = world.messageAt(group.key, id)!.uid;
    place(world, { to: group.key, senderId: owner.id, text: PHRASES[i % PHRASES.length], threadUid });
  }
  return group.title;
}

export type CrowdedGroupSize = { members: number; photos: number; videos?: number };

/** Creates a group with many members, photos and videos, and returns its title. */
export function seedCrowdedGroup({ world }: Messenger, owner: UserRow, size: CrowdedGroupSize): string {
  const { members, photos, videos = 0 } = size;
  const group = createGroup(world, { title: 'Crowded Square', creatorId: owner.id, isChannel: true });
  // Emblems are stored with the sizes "a" and "c", while landscapes and views have an "x", so this
  // filter leaves out profile pictures. If photos are asked for, at least one such picture must
  // exist.
  const pictures = [...world.photos.values()].filter(({ sizes }) => sizes.some(({ type }) => type === 'x'));
  const film = [...world.documents.values()].find(({ attributes }) =>
    attributes.some((one) => one instanceof Api.DocumentAttributeFilename && one.fileName === 'along-the-quay.mp4'),
  );
  const count = photos + videos;
  // The messages are added before the members, since each message takes longer with more members.
  for (let i = 0; i < count; i++) {
    // Spreads the videos evenly: a film is placed wherever the running share of videos reaches the
    // next whole number. With 6 photos and 2 videos, 2 * (i + 1) / 8 reaches 1 at i = 3 and 2 at i
    // = 7, so the fourth and the eighth message are films. Without videos both sides stay 0 and
    // each message is a photo.
    const isFilm = Math.floor(((i + 1) * videos) / count) > Math.floor((i * videos) / count);
    const media = isFilm
      ? new Api.MessageMediaDocument({ document: film })
      : new Api.MessageMediaPhoto({ photo: pictures[i % pictures.length] });
    // The messages are ten minutes apart, from the oldest to one that is ten minutes old.
    place(world, { to: group.key, senderId: owner.id, media, date: world.now() - (count - i) * 600 });
  }
  // Counts from 1, which leaves one of the places to the owner: for 1000 members it adds "Member
  // 1" to "Member 999".
  for (let i = 1; i < members; i++) {
    const user = addStranger(world, owner, `Member ${i}`);
    group.members.set(user.id, { userId: user.id, date: group.date });
  }
  return group.title;
}

export type VoiceChatSize = { participants: number; speakers: number };

/**
 * Creates a group whose voice chat has many listeners, while some participants begin or stop to speak every second.
 * Returns its title.
 */
export function seedVoiceChat(server: Messenger, owner: UserRow, { participants, speakers }: VoiceChatSize): string {
  const { world } = server;
  const group = createGroup(world, { title: 'Market Hall', creatorId: owner.id, isChannel: true });
  place(world, { to: group.key, senderId: owner.id, text: PHRASES[0] });
  // Speaker numbers run from 1, like the `source` of the participants below. With 100 participants
  // and 5 speakers, sources 1 to 5 have a voice and join unmuted, and 6 to 100 join muted. Both
  // numberings have to change together.
  const voices = Array.from({ length: speakers }, (_, i) => new Speaker(i + 1, VOICE, { spoken: 50, pause: 50 }));
  const call = openGroupCall(server, group, voices);
  for (let i = 0; i < participants; i++) {
    const { id: userId } = addStranger(world, owner, `Visitor ${i + 1}`);
    addParticipant(server, call, { userId, source: i + 1, isMuted: i >= speakers });
  }
  group.hasCallers = true;
  return group.title;
}

/** Gives the user contacts with a video story and a photo story each. All former stories are hidden. */
export function seedRibbon(server: Messenger, owner: UserRow, count: number): void {
  const { world } = server;
  const { contacts, hiddenStories } = world.account(owner.id);
  // This array is copied before any story is added, so the loop below hides only the authors of
  // former stories and not the new ones.
  const samples = [...world.stories.values()];
  for (const { peer } of samples) hiddenStories.add(peer);
  const photo = samples.find(({ media }) => media instanceof Api.MessageMediaPhoto)!.media;
  // Takes the first video story whose media has no `altDocument`. The world must already contain
  // one, and a photo story as well, because both serve as templates.
  const [film] = samples.flatMap(({ media }) =>
    media instanceof Api.MessageMediaDocument && !media.altDocument ? (media.document as Api.Document) : [],
  );
  for (let i = 0; i < count; i++) {
    const { id, firstName } = addStranger(world, owner, `Teller ${i + 1}`);
    contacts.set(id, { firstName, lastName: '' });
    // Each teller gets a separate copy of the film, whereas the photo is the same object in all
    // the photo stories.
    const video = new Api.MessageMediaDocument({ document: copyDocument(server, film) });
    for (const media of [video, photo]) addStory(world, userKey(id), { media });
  }
  world.accounts.changed(owner.id);
}

/** Adds folders of different kinds. Each contains as many single chats as are allowed. */
export function seedFolders({ world }: Messenger, owner: UserRow, count: number): void {
  const account = world.account(owner.id);
  const peers = world.dialogsOf(owner.id).map(({ peer }) => peer);
  // Continues after the highest folder id in use. An entry that is null counts as 0, and an
  // account without folders starts at 2. With the ids 2 and 5, the first new folder gets 6.
  const firstId = Math.max(1, ...account.folders.map((folder) => folder?.id ?? 0)) + 1;
  const added = Array.from({ length: count }, (_, i) => {
    // Deals the chats out like cards: with 3 folders, the first gets the chats at 0, 3, 6 and so
    // on, so no chat is in two of the new folders. `place` is the position in the list here and
    // hides the imported function of that name.
    const chosen = peers.filter((_peer, place) => place % count === i).slice(0, MOST_FOLDER_CHATS);
    return new Api.DialogFilter({
      id: firstId + i,
      title: `Folder ${i + 1}`,
      groups: i % 3 === 0,
      contacts: i % 3 === 1,
      pinnedPeers: [],
      includePeers: chosen.map((peer) => inputPeerOf(world, peer)),
      excludePeers: [],
    });
  });
  // The list has to contain a null entry. It is put in front if there is none yet, and kept where
  // it is otherwise, so that repeated calls don't add a second one.
  account.folders = [...(account.folders.includes(null) ? account.folders : [null, ...account.folders]), ...added];
  world.accounts.changed(owner.id);
}

/**
 * Copies the fields of an existing user, so that the row is complete, and replaces those that
 * identify a person. The copy is shallow: nested values that aren't replaced are shared with
 * `like`. Ids start at 300,000,000, above the range that `seedLargeWorld` uses. Unlike that of a
 * Map, `set` of this table returns the row.
 */
function addStranger(world: World, like: UserRow, firstName: string): UserRow {
  const id = 300_000_000n + BigInt(world.nextNumber('stranger'));
  return world.users.set(id, { ...like, id, phone: '', firstName, lastName: '', usernames: [], photoIds: [] });
}

/**
 * Turns a stored key into the form that requests use. Users and channels need their access hash,
 * so their rows must exist. A group that is not a channel is named by its id alone.
 */
function inputPeerOf(world: World, key: PeerKey): Api.TypeInputPeer {
  const id = idOf(key);
  if (isUser(key)) return new Api.InputPeerUser({ userId: id, accessHash: world.user(id)!.accessHash });
  if (!isChannel(key)) return new Api.InputPeerChat({ chatId: id });
  return new Api.InputPeerChannel({ channelId: id, accessHash: world.group(key)!.accessHash });
}

/**
 * Creates two groups of the same length. The first repeats the messages and reactions of another group, the second has
 * only short texts.
 */
export function seedTwins({ world }: Messenger, owner: UserRow, source: GroupRow, count: number): [string, string] {
  const sources = world.messagesAt(source.key, world.histories.idsOf(source.key, source.key));
  // Service messages are dropped, since they report events of the source group. At least one
  // ordinary message has to remain if `count` is above 0.
  const pieces = sources.filter(({ action }) => !action);
  const makeTwin = (title: string) => {
    const group = createGroup(world, { title, creatorId: owner.id, isChannel: true, date: source.date });
    // Member rows are copied, so that a later change in a twin doesn't reach the source group.
    for (const [id, member] of source.members) group.members.set(id, { ...member });
    return group;
  };
  const [varied, plain] = [makeTwin('All Kinds'), makeTwin('Short Texts')];
  for (let i = 0; i < count; i++) {
    // Removes what ties a message to its old place: the uid and ids, which the copy must not
    // share, and the reply and album, which refer to messages of the source. When `count` exceeds
    // the number of pieces, they are used again from the start.
    const {
      uid: _uid,
      ids: _ids,
      replyToUid: _reply,
      groupedId: _group,
      reactions,
      ...piece
    } = pieces[i % pieces.length];
    const date = world.now() - count + i;
    const copy = place(world, { ...piece, to: varied.key, date });
    // Reactions are attached after placing, as fresh rows, because the same piece can be repeated
    // and its copies must not share them.
    copy.reactions = reactions.map((row) => ({ ...row }));
    const from = userKey(piece.senderId);
    // The plain twin gets the same sender and date for each message, so the two groups differ in
    // content and not in length or order.
    place(world, { to: plain.key, senderId: piece.senderId, from, date, text: PHRASES[i % PHRASES.length] });
  }
  return [varied.title, plain.title];
}
