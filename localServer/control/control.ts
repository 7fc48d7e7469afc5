import { muteFirstParticipant } from '../calls/groupCall';
import { patternContents } from '../files/fileStore';
import { documentFile, offerRecording, storeDocument } from '../files/media';
import type { Messenger } from '../messenger';
import { type AnswerOf, Api, type TlRequest } from '../schema';
import { type CrowdSize, seedCrowd } from '../seed/crowd';
import {
  type CrowdedGroupSize,
  seedCrowdedGroup,
  seedFolders,
  seedForum,
  seedRibbon,
  seedStickerSets,
  seedTwins,
  seedVoiceChat,
  type VoiceChatSize,
} from '../seed/measurements';
import type { Connection } from '../transport/connection';
import { userKey } from '../world/peers';
import { post, readUpTo } from '../world/posting';
import type { PeerKey, UserRow } from '../world/types';

/** What tests can make the server do: break connections, refuse requests, or let other users act. */
export type Control = ReturnType<typeof createControl>;

export function createControl(server: Messenger, connections: Set<Connection>) {
  const { world } = server;
  let allowsSockets = true;

  const matching = (dcId?: number) => [...connections].filter((one) => dcId === undefined || one.dcId === dcId);

  return {
    get allowsSockets() {
      return allowsSockets;
    },

    /** Ends the open connections of one data centre, or of all, without telling the clients. */
    cutConnections({ dcId }: { dcId?: number } = {}): number {
      const cut = matching(dcId);
      for (const connection of cut) connection.cut();
      return cut.length;
    },

    /** Keeps the connections open, but nothing gets through them any longer. */
    freezeConnections({ dcId }: { dcId?: number } = {}): number {
      const frozen = matching(dcId);
      for (const connection of frozen) connection.freeze();
      return frozen.length;
    },

    /** Refuses new WebSockets, as some networks do. Requests over HTTP still work. */
    refuseSockets({ isRefused }: { isRefused: boolean }): void {
      allowsSockets = !isRefused;
    },

    changeSalts(): void {
      for (const [name, key] of world.keys.entries()) {
        key.salt = world.randomLong();
        world.keys.changed(name);
      }
    },

    shiftClock({ seconds }: { seconds: number }): void {
      server.options.clock.shift(seconds);
      for (const dc of server.dataCentres.values()) for (const session of dc.liveSessions()) session.forgetLastId();
    },

    /** Delays the next update for the user, so that later ones arrive before it. */
    delayNextUpdate({ phone, ms }: { phone: string; ms: number }): void {
      server.devices.updateDelays.set(userBy(phone).id, ms);
    },

    /** The next request, or the next one of this kind, gets an error in place of its answer. */
    failNext({ request, code = 400, text }: { request?: string; code?: number; text: string }): void {
      server.trap({ className: request, error: { code, text } });
    },

    /** The next request of this kind never gets an answer. */
    ignoreNext({ request }: { request: string }): void {
      server.trap({ className: request, isSilent: true });
    },

    /**
     * The next request of this kind runs or fails as usual, but its answer is only sent with `releaseAnswers`, or after
     * the given time. To hold several answers, call this several times. Without a kind, any request is meant. `skip`
     * lets that many answers through before.
     */
    holdNext({ request, ms, skip }: { request?: string; ms?: number; skip?: number }): void {
      server.lateAnswers.order({ className: request, ms, skip });
    },

    /** The number of held answers, which tells a test that its requests have arrived. */
    countHeld({ request }: { request?: string } = {}): number {
      return server.lateAnswers.count(request);
    },

    /** Sends the held answers, to one kind of request or to all, and holds no more from now on. */
    releaseAnswers({ request }: { request?: string } = {}): void {
      server.lateAnswers.release(request);
    },

    forgetKeys({ dcId }: { dcId?: number } = {}): void {
      for (const [name, key] of [...world.keys.entries()]) {
        if (dcId === undefined || key.dcId === dcId) world.keys.delete(name);
      }
    },

    /** Makes all file references invalid, so that clients have to ask for new ones. */
    expireFileReferences(): void {
      server.expireFileReferences();
    },

    /** Loses all files that no message has used yet, as a restart does. */
    forgetUploads(): void {
      server.files.forgetUploads();
    },

    /**
     * Confirms the sign-in of a client that shows a QR code, as if the user had scanned it. Without `token`, the latest
     * code is meant.
     */
    acceptLoginToken({ phone, token }: { phone: string; token?: string }): void {
      const name = token ?? [...server.loginTokens.keys()].at(-1);
      const shown = name === undefined ? undefined : server.loginTokens.get(name);
      if (!shown) throw new Error('No sign-in code is shown.');
      shown.acceptedBy = userBy(phone).id;
      const update = new Api.UpdateShort({ update: new Api.UpdateLoginToken(), date: world.now() });
      for (const session of server.dataCentres.get(shown.dcId)!.liveSessions()) {
        if (session.key.id !== shown.keyId) continue;
        session.queueObject(update, true);
        session.flush();
      }
    },

    /** Creates a token with which another program of the user can sign this client in. */
    createWebToken({ phone }: { phone: string }): string {
      const { id } = userBy(phone);
      const token = world.randomText(16);
      server.webTokens.set(token, id);
      return token;
    },

    /** Runs any request as another user. This works only for tests in the server's own process. */
    runAs<Request extends TlRequest>({ phone, request }: { phone: string; request: Request }): AnswerOf<Request> {
      return server.runAs(userBy(phone), request);
    },

    /** Sends a message as another user: to somebody by their phone number, or to a group by its title. */
    sendAs({ phone, to, text }: { phone: string; to: string; text: string }): number {
      const draft = { to: chatBy(to), senderId: userBy(phone).id, text };
      let uid = 0;
      server.act((news) => {
        uid = post(world, news, draft).uid;
      });
      return uid;
    },

    /**
     * Puts a file of any size into the user's own chat, for measurements. Its bytes are computed, so it needs no space.
     */
    offerFile({ phone, size }: { phone: string; size: number }): string {
      const user = userBy(phone);
      const attributes = [new Api.DocumentAttributeFilename({ fileName: `${size}.bin` })];
      const document = storeDocument(server, {
        bytes: new Uint8Array(),
        mimeType: 'application/octet-stream',
        attributes,
      });
      document.size = BigInt(size);
      server.files.putVirtual(documentFile(document.id), patternContents(size));
      const media = new Api.MessageMediaDocument({ document });
      server.act((news) => post(world, news, { to: userKey(user.id), senderId: user.id, media }));
      return String(document.id);
    },

    /** Puts a recording of any length, which can be played, into the user's own chat. */
    offerRecording({ phone, seconds }: { phone: string; seconds: number }): string {
      const { id } = userBy(phone);
      const title = `${seconds} seconds`;
      const document = offerRecording(server, seconds, { title, fileName: `${seconds}.wav` });
      const media = new Api.MessageMediaDocument({ document });
      server.act((news) => post(world, news, { to: userKey(id), senderId: id, media }));
      return String(document.id);
    },

    /** Fills an account with chats for measurements, and returns the phone numbers of the people who write there. */
    fillAccount({ phone, ...size }: CrowdSize & { phone: string }): string[] {
      return seedCrowd(server, userBy(phone), size);
    },

    /** Adds sticker sets to an account, for measurements. */
    addStickerSets({ phone, sets, stickers }: { phone: string; sets: number; stickers: number }): void {
      seedStickerSets(server, userBy(phone), sets, stickers);
    },

    /** Creates a forum with this number of topics, and returns its title. */
    makeForum({ phone, topics }: { phone: string; topics: number }): string {
      return seedForum(server, userBy(phone), topics);
    },

    /**
     * Puts the chats of an account into more folders. Has to be called before the client signs in, since it gets no
     * update.
     */
    addFolders({ phone, count }: { phone: string; count: number }): void {
      seedFolders(server, userBy(phone), count);
    },

    /**
     * Creates a group with members and shared media, with the videos spread among the photos, and returns its title.
     */
    makeCrowdedGroup({ phone, ...size }: CrowdedGroupSize & { phone: string }): string {
      return seedCrowdedGroup(server, userBy(phone), size);
    },

    /** Creates a group with a voice chat, and returns its title. */
    makeVoiceChat({ phone, ...size }: VoiceChatSize & { phone: string }): string {
      return seedVoiceChat(server, userBy(phone), size);
    },

    /** Mutes or unmutes the first participant of a group's voice chat. */
    muteFirst({ chat, isMuted }: { chat: string; isMuted: boolean }): void {
      muteFirstParticipant(server, world.group(chatBy(chat))!, isMuted);
    },

    /**
     * Leaves exactly this number of people with stories. Has to be called before the client signs in, since it gets no
     * update.
     */
    fillRibbon({ phone, people }: { phone: string; people: number }): void {
      seedRibbon(server, userBy(phone), people);
    },

    /** Removes the videos of all premium features but this one. */
    keepPremiumFilm({ feature }: { feature: string }): void {
      for (const [other] of [...world.premiumVideos.entries()]) {
        if (other !== feature) world.premiumVideos.delete(other);
      }
    },

    /**
     * Creates two groups of the same length: one repeats the messages of the given chat, the other has only short
     * texts. Returns their titles.
     */
    makeTwinGroups({ phone, like, count }: { phone: string; like: string; count: number }): [string, string] {
      return seedTwins(server, userBy(phone), world.group(chatBy(like))!, count);
    },

    /** Marks everything in a chat as read by another user. */
    readAs({ phone, chat }: { phone: string; chat: string }): void {
      const { id } = userBy(phone);
      const peer = chatBy(chat);
      const lastId = world.histories.idsOf(world.boxOf(id, peer), peer).at(-1) ?? 0;
      server.act((news) => readUpTo(world, news, id, peer, lastId));
    },

    typeAs({ phone, to }: { phone: string; to: string }): void {
      const action = new Api.SendMessageTypingAction();
      const update = new Api.UpdateUserTyping({ userId: userBy(phone).id, action });
      server.act((news) => news.tell(userBy(to).id, update));
    },

    /** The token that a payment provider gives for a valid card. Tests without a page pay with it. */
    makeCardToken(): string {
      const card = { number: '4242424242424242', month: '12', year: '99', code: '123' };
      return server.payments.makeToken(card, 'stripe').token!;
    },

    /** The number of requests, or of those of one kind, that the server has run since it started. */
    countRuns({ request }: { request?: string } = {}): number {
      if (request === undefined) return [...server.runs.values()].reduce((sum, count) => sum + count, 0);
      return server.runs.get(request) ?? 0;
    },
  };

  function userBy(phone: string): UserRow {
    const user = world.findByPhone(phone);
    if (!user) throw new Error(`Nobody has the number ${phone}.`);
    return user;
  }

  function chatBy(name: string): PeerKey {
    if (/^\+?\d+$/.test(name)) return userKey(userBy(name).id);
    const group = [...world.groups.values()].find(({ title }) => title === name);
    const chat = group?.key ?? world.findByUsername(name);
    if (!chat) throw new Error(`There is no chat named ${name}.`);
    return chat;
  }
}
