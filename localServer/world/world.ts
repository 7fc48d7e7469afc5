import type { ServerClock } from '../clock';
import type { AuthKey } from '../protocol/authKey';
import type { Api } from '../schema';
import type { ServerSurroundings } from '../surroundings';
import { Histories, peerInBox } from './histories';
import type { Journal } from './journal';
import { idOf, isChannel, isUser, userKey } from './peers';
import { Store } from './table';
import type {
  AccountRow,
  AuthorizationRow,
  BoxKey,
  BoxRow,
  ChatlistRow,
  DialogRow,
  EventRow,
  GiftCodeRow,
  GroupRow,
  MessagePlaces,
  MessageRow,
  PeerKey,
  ScheduledRow,
  StickerSetRow,
  StoryRow,
  TopicRow,
  UserRow,
} from './types';

const REMEMBERED_UPDATES = 200;

/** All data of the server, with the look-ups that many topics need. */
export class World {
  private store: Store;
  readonly users;
  readonly accounts;
  readonly groups;
  readonly messages;
  /** Places of deleted messages, since replies still refer to them. */
  readonly formerPlaces;
  readonly dialogs;
  readonly topics;
  readonly boxes;
  readonly events;
  readonly authorizations;
  readonly keys;
  readonly photos;
  readonly documents;
  readonly stickerSets;
  readonly scheduled;
  /** Answers to sent messages, for clients that send a message again because they have lost the answer. */
  readonly sentAnswers;
  readonly stories;
  /** The documents of the wallpapers that everybody can choose, by name. */
  readonly wallPapers;
  /** GIFs with the words by which a search finds them. */
  readonly animations;
  /** Documents with a computed sound, with its length in seconds. */
  readonly recordings;
  /** The documents of sounds that animated emoji play. */
  readonly emojiSounds;
  readonly chatlists;
  readonly joinedChatlists;
  /** The keys are made of the user and the number of the boost. */
  readonly boosts;
  /** Documents of the videos that show premium features, by feature. */
  readonly premiumVideos;
  /** Premium subscriptions that were given away by links. */
  readonly giftCodes;
  readonly settings;
  readonly histories = new Histories();
  private recent = new Map<bigint, { date: number; update: Api.TypeUpdate }[]>();
  private dialogsByUser = new Map<bigint, Map<PeerKey, DialogRow>>();

  constructor(
    journal: Journal,
    readonly clock: ServerClock,
    readonly surroundings: ServerSurroundings,
  ) {
    this.store = new Store(journal, surroundings.setTimer);
    this.users = this.store.table<bigint, UserRow>('users');
    this.accounts = this.store.table<bigint, AccountRow>('accounts');
    this.groups = this.store.table<PeerKey, GroupRow>('groups');
    this.messages = this.store.table<number, MessageRow>('messages');
    this.formerPlaces = this.store.table<number, MessagePlaces>('formerPlaces');
    this.dialogs = this.store.table<string, DialogRow>('dialogs');
    this.topics = this.store.table<string, TopicRow>('topics');
    this.boxes = this.store.table<BoxKey, BoxRow>('boxes');
    this.events = this.store.table<string, EventRow>('events');
    this.authorizations = this.store.table<number, AuthorizationRow>('authorizations');
    this.keys = this.store.table<string, AuthKey>('keys');
    this.photos = this.store.table<bigint, Api.Photo>('photos');
    this.documents = this.store.table<bigint, Api.Document>('documents');
    this.stickerSets = this.store.table<bigint, StickerSetRow>('stickerSets');
    this.scheduled = this.store.table<string, ScheduledRow>('scheduled');
    this.sentAnswers = this.store.table<string, Api.TypeUpdates>('sentAnswers');
    this.stories = this.store.table<string, StoryRow>('stories');
    this.wallPapers = this.store.table<string, bigint>('wallPapers');
    this.animations = this.store.table<string, bigint>('animations');
    this.emojiSounds = this.store.table<string, bigint>('emojiSounds');
    this.recordings = this.store.table<bigint, number>('recordings');
    this.chatlists = this.store.table<string, ChatlistRow>('chatlists');
    this.joinedChatlists = this.store.table<string, string>('joinedChatlists');
    this.boosts = this.store.table<string, { peer: PeerKey; date: number }>('boosts');
    this.premiumVideos = this.store.table<string, bigint>('premiumVideos');
    this.giftCodes = this.store.table<string, GiftCodeRow>('giftCodes');
    this.settings = this.store.table<string, number>('settings');
  }

  load(): void {
    this.store.load();
    for (const message of this.messages.values()) {
      this.histories.add(message);
      // A poll and its copy in the discussion group share their votes, so they have to share these objects again after
      // loading.
      const post = message.ballot && this.messages.get(message.postUid ?? 0);
      if (post) Object.assign(message, { media: post.media, ballot: post.ballot });
    }
    for (const dialog of this.dialogs.values()) this.indexDialog(dialog);
  }

  save(): void {
    this.store.save();
  }

  get revision(): number {
    return this.store.revision;
  }

  now(): number {
    return this.clock.seconds();
  }

  randomLong(): bigint {
    // A random number that is never zero, since clients would take that as missing.
    return Buffer.from(this.surroundings.randomBytes(8)).readBigInt64LE(0) | 1n;
  }

  randomText(bytes: number): string {
    return Buffer.from(this.surroundings.randomBytes(bytes)).toString('base64url');
  }

  nextNumber(name: string): number {
    const next = (this.settings.get(name) ?? 0) + 1;
    this.settings.set(name, next);
    return next;
  }

  user(id: bigint): UserRow | undefined {
    return this.users.get(id);
  }

  group(key: PeerKey): GroupRow | undefined {
    return this.groups.get(key);
  }

  account(userId: bigint): AccountRow {
    const known = this.accounts.get(userId);
    if (known) return known;
    // New accounts are not stored before something in them changes.
    const account = createAccount(userId);
    this.accounts.restore(userId, account);
    return account;
  }

  box(key: BoxKey): BoxRow {
    return this.boxes.get(key) ?? this.boxes.set(key, { lastId: 0, pts: 1 });
  }

  nextMessageId(key: BoxKey): number {
    const box = this.box(key);
    box.lastId++;
    this.boxes.changed(key);
    return box.lastId;
  }

  /** The box in which a user has the messages of a chat. */
  boxOf(userId: bigint, peer: PeerKey): BoxKey {
    return isChannel(peer) ? peer : userKey(userId);
  }

  messageAt(box: BoxKey, id: number): MessageRow | undefined {
    const uid = this.histories.uidOf(box, id);
    return uid === undefined ? undefined : this.messages.get(uid);
  }

  /** Finds messages by their ids, and leaves out deleted ones. */
  messagesAt(box: BoxKey, ids: readonly number[]): MessageRow[] {
    return ids.flatMap((id) => this.messageAt(box, id) ?? []);
  }

  addMessage(message: MessageRow): MessageRow {
    this.messages.set(message.uid, message);
    this.histories.add(message);
    return message;
  }

  /** Finds where a message is or was. This also works for deleted messages. */
  placesOf(uid: number): MessagePlaces | undefined {
    return this.formerPlaces.get(uid) ?? this.messages.get(uid);
  }

  removeCopy(message: MessageRow, box: BoxKey): void {
    const { uid, to, ids } = message;
    if (!this.formerPlaces.has(uid)) this.formerPlaces.set(uid, { to, ids: new Map(ids) });
    this.histories.remove(message, box);
    message.ids.delete(box);
    if (message.ids.size) this.messages.changed(message.uid);
    else this.messages.delete(message.uid);
  }

  dialog(userId: bigint, peer: PeerKey): DialogRow | undefined {
    return this.dialogsByUser.get(userId)?.get(peer);
  }

  openDialog(userId: bigint, peer: PeerKey): DialogRow {
    const known = this.dialog(userId, peer);
    if (known) return known;
    const dialog = createDialog(userId, peer);
    this.dialogs.set(`${userId}/${peer}`, dialog);
    this.indexDialog(dialog);
    return dialog;
  }

  dialogChanged({ userId, peer }: DialogRow): void {
    this.dialogs.changed(`${userId}/${peer}`);
  }

  closeDialog(userId: bigint, peer: PeerKey): void {
    this.dialogs.delete(`${userId}/${peer}`);
    this.dialogsByUser.get(userId)?.delete(peer);
  }

  dialogsOf(userId: bigint): DialogRow[] {
    return [...(this.dialogsByUser.get(userId)?.values() ?? [])];
  }

  topMessage({ userId, peer }: DialogRow): MessageRow | undefined {
    const box = this.boxOf(userId, peer);
    const id = this.histories.idsOf(box, peer).at(-1);
    return id === undefined ? undefined : this.messageAt(box, id);
  }

  /** Everybody who can see what happens in a chat. */
  audience(peer: PeerKey, userId: bigint): bigint[] {
    if (isUser(peer)) return [...new Set([userId, idOf(peer)])];
    return [...(this.groups.get(peer)?.members.keys() ?? [])];
  }

  findByUsername(name: string): PeerKey | undefined {
    const wanted = name.toLowerCase();
    const isIt = (username: { name: string }) => username.name.toLowerCase() === wanted;
    for (const user of this.users.values()) if (user.usernames.some(isIt)) return userKey(user.id);
    for (const group of this.groups.values()) if (group.usernames.some(isIt)) return group.key;
    return undefined;
  }

  findByPhone(phone: string): UserRow | undefined {
    const digits = phone.replace(/\D/g, '');
    for (const user of this.users.values()) if (digits && user.phone === digits) return user;
    return undefined;
  }

  peerOf(message: MessageRow, box: BoxKey): PeerKey {
    return peerInBox(message, box);
  }

  remember(userId: bigint, update: Api.TypeUpdate): void {
    const list = this.recent.get(userId) ?? [];
    list.push({ date: this.now(), update });
    this.recent.set(userId, list.slice(-REMEMBERED_UPDATES));
  }

  rememberedSince(userId: bigint, date: number): Api.TypeUpdate[] {
    return (this.recent.get(userId) ?? []).filter((entry) => entry.date >= date).map(({ update }) => update);
  }

  private indexDialog(dialog: DialogRow): void {
    const own = this.dialogsByUser.get(dialog.userId) ?? new Map<PeerKey, DialogRow>();
    this.dialogsByUser.set(dialog.userId, own.set(dialog.peer, dialog));
  }
}

export function createDialog(userId: bigint, peer: PeerKey): DialogRow {
  return { userId, peer, readInbox: 0, readOutbox: 0, folderId: 0, topicDrafts: new Map(), topicReads: new Map() };
}

function createAccount(userId: bigint): AccountRow {
  return {
    userId,
    contacts: new Map(),
    closeFriends: new Set(),
    blocked: new Map(),
    blockedFromStories: new Map(),
    privacy: new Map(),
    notify: new Map(),
    folders: [],
    installedSets: [],
    favedStickers: [],
    recentStickers: [],
    savedGifs: [],
    recentReactions: [],
    defaultReaction: '👍',
    archivesNewChats: false,
    showsSensitive: false,
    isSilentOnSignUp: false,
    authorizationDays: 180,
    hiddenSettingsBars: new Set(),
    untranslated: new Set(),
    hiddenStories: new Set(),
    readStories: new Map(),
    stealth: {},
  };
}
