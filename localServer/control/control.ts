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

/** What happens to a client from outside. Tests play the world with it. */
export type Control = ReturnType<typeof createControl>;

export function createControl(server: Messenger, connections: Set<Connection>) {
  const { world } = server;
  let allowsSockets = true;

  const matching = (dcId?: number) => [...connections].filter((one) => dcId === undefined || one.dcId === dcId);

  return {
    get allowsSockets() {
      return allowsSockets;
    },

    /** Ends open connections without a word, those of one data centre or all. */
    cutConnections({ dcId }: { dcId?: number } = {}): number {
      const cut = matching(dcId);
      for (const connection of cut) connection.cut();
      return cut.length;
    },

    /** The connections stay open, but nothing gets through any more. */
    freezeConnections({ dcId }: { dcId?: number } = {}): number {
      const frozen = matching(dcId);
      for (const connection of frozen) connection.freeze();
      return frozen.length;
    },

    /** Refuses new sockets, as some networks do; HTTP still works. */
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

    /** The next update for the user leaves later, so that others overtake it. */
    delayNextUpdate({ phone, ms }: { phone: string; ms: number }): void {
      server.devices.updateDelays.set(userBy(phone).id, ms);
    },

    /** The next request of the kind gets this error instead of its answer. */
    failNext({ request, code = 400, text }: { request: string; code?: number; text: string }): void {
      server.trap({ className: request, error: { code, text } });
    },

    /** The next request of the kind never gets an answer. */
    ignoreNext({ request }: { request: string }): void {
      server.trap({ className: request, isSilent: true });
    },

    /**
     * The next request of the kind runs or fails as usual, but its answer leaves only with `releaseAnswers`, or after
     * the given time. For several answers it is said several times.
     */
    holdNext({ request, ms }: { request: string; ms?: number }): void {
      server.lateAnswers.order({ className: request, ms });
    },

    /** So that a test knows that its requests have arrived. */
    countHeld({ request }: { request?: string } = {}): number {
      return server.lateAnswers.count(request);
    },

    /** Lets the held answers go, those to one kind of request or all, and holds none from now on. */
    releaseAnswers({ request }: { request?: string } = {}): void {
      server.lateAnswers.release(request);
    },

    forgetKeys({ dcId }: { dcId?: number } = {}): void {
      for (const [name, key] of [...world.keys.entries()]) {
        if (dcId === undefined || key.dcId === dcId) world.keys.delete(name);
      }
    },

    /** Files must be asked for again by their messages. */
    expireFileReferences(): void {
      server.expireFileReferences();
    },

    /** Somebody scans the code that a client shows; without a token, the latest one. */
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

    /** A token by which another program of the user signs this client in. */
    createWebToken({ phone }: { phone: string }): string {
      const { id } = userBy(phone);
      const token = world.randomText(16);
      server.webTokens.set(token, id);
      return token;
    },

    /** Another user does anything that a client could ask for. Only for tests in the server's own process. */
    runAs<Request extends TlRequest>({ phone, request }: { phone: string; request: Request }): AnswerOf<Request> {
      return server.runAs(userBy(phone), request);
    },

    /** Another user writes: to a user given by phone number, or into a group by its title. */
    sendAs({ phone, to, text }: { phone: string; to: string; text: string }): number {
      const draft = { to: chatBy(to), senderId: userBy(phone).id, text };
      let uid = 0;
      server.act((news) => {
        uid = post(world, news, draft).uid;
      });
      return uid;
    },

    /** Puts a file of any size into the user's own chat, for measurements; it takes no room here. */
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

    /** The same with a recording of any length, which can be played. */
    offerRecording({ phone, seconds }: { phone: string; seconds: number }): string {
      const { id } = userBy(phone);
      const title = `${seconds} seconds`;
      const document = offerRecording(server, seconds, { title, fileName: `${seconds}.wav` });
      const media = new Api.MessageMediaDocument({ document });
      server.act((news) => post(world, news, { to: userKey(id), senderId: id, media }));
      return String(document.id);
    },

    /** Gives an account as many chats as a measurement wants, and returns the numbers of people who write there. */
    fillAccount({ phone, ...size }: CrowdSize & { phone: string }): string[] {
      return seedCrowd(server, userBy(phone), size);
    },

    /** Adds as many sticker sets to an account as a measurement wants. */
    addStickerSets({ phone, sets, stickers }: { phone: string; sets: number; stickers: number }): void {
      seedStickerSets(server, userBy(phone), sets, stickers);
    },

    /** A new group with so many topics; returns its title. */
    makeForum({ phone, topics }: { phone: string; topics: number }): string {
      return seedForum(server, userBy(phone), topics);
    },

    /** Spreads the chats of an account over more folders. Before the client signs in: nobody is told. */
    addFolders({ phone, count }: { phone: string; count: number }): void {
      seedFolders(server, userBy(phone), count);
    },

    /** A new group with so many members and shared media, the videos among the photos; returns its title. */
    makeCrowdedGroup({ phone, ...size }: CrowdedGroupSize & { phone: string }): string {
      return seedCrowdedGroup(server, userBy(phone), size);
    },

    /** A new group with a voice chat; returns its title. */
    makeVoiceChat({ phone, ...size }: VoiceChatSize & { phone: string }): string {
      return seedVoiceChat(server, userBy(phone), size);
    },

    /** The first one in a group's voice chat falls silent, or speaks again. */
    muteFirst({ chat, isMuted }: { chat: string; isMuted: boolean }): void {
      muteFirstParticipant(server, world.group(chatBy(chat))!, isMuted);
    },

    /** Exactly so many people in the ribbon of stories. Before the client signs in: nobody is told. */
    fillRibbon({ phone, people }: { phone: string; people: number }): void {
      seedRibbon(server, userBy(phone), people);
    },

    /** Of the features of premium only this one still has a film. */
    keepPremiumFilm({ feature }: { feature: string }): void {
      for (const [other] of [...world.premiumVideos.entries()]) {
        if (other !== feature) world.premiumVideos.delete(other);
      }
    },

    /** Two new groups with as many messages: one with all kinds that the given chat has, one with short texts. */
    makeTwinGroups({ phone, like, count }: { phone: string; like: string; count: number }): [string, string] {
      return seedTwins(server, userBy(phone), world.group(chatBy(like))!, count);
    },

    /** Another user reads everything in the chat with this one. */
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

    /** What a payment provider gives for a good card, for clients without a page. */
    makeCardToken(): string {
      const card = { number: '4242424242424242', month: '12', year: '99', code: '123' };
      return server.payments.makeToken(card, 'stripe').token!;
    },

    /** How often requests of a kind ran since the start. */
    countRuns({ request }: { request: string }): number {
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
