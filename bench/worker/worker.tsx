/*
 * Puts four functions on the worker's global object, which the benchmark calls by name: signIn,
 * loadChats, loadHistory and receive. The worker's name decides whether they drive the client's
 * whole worker or the bare library, and both subjects offer the same methods, so the same steps
 * can be compared. Signing in comes first, then the chats, because loading them remembers the long
 * chat whose history is read later. Both subjects count incoming messages in one shared counter,
 * which receive waits for.
 */
import { Api, CallbackSession, getServerProfile, ParlevoxClient } from '../../src/api/kordex';
import * as methods from '../../src/api/worker/methods';
import { connectOrigin } from '../../src/api/worker/origin';
import { startClient } from '../../src/api/worker/startUp';
import { CHAT_LIST_LOAD_SLICE, CHAT_MAIN_THREAD_ID } from '../../src/shared/constants';
import type { AppChat, AppUpdate } from '../../src/shared/types';

const HISTORY_SLICE = 60;
/** This chat has a fifth of all messages. */
const LONG_CHAT = 'Group 2';

let messageCount = 0;

/** The client's whole worker, which turns everything into records for the page. */
const whole = {
  group: undefined as AppChat | undefined,

  signIn: (webAuthToken: string) =>
    new Promise<void>((resolve) => {
      const follow = (update: AppUpdate) => {
        if (update['@type'] === 'newMessage') messageCount++;
        if (update['@type'] === 'updateCurrentUser') resolve();
      };
      // The origin is connected before the client starts, so that follow sees the update that
      // completes the sign-in.
      connectOrigin({
        postMessage(message) {
          // This calls the worker's global postMessage, not the method around it, so the cost of
          // copying each message for the page is part of the measurement.
          postMessage(message);
          if (message.type === 'updates') message.updates.forEach(follow);
        },
      });
      startClient({ webAuthToken });
    }),

  async loadChats(offsetDate: number) {
    const page = (await methods.fetchChats({ limit: CHAT_LIST_LOAD_SLICE, offsetDate }))!;
    postMessage(page);
    // The long chat can be on any page, and once found it is kept.
    this.group ??= page.chats.find(({ title }) => title === LONG_CHAT);
    return page.chats.at(-1)!.lastMessage!.date;
  },

  async loadHistory() {
    const chat = this.group!;
    postMessage(await methods.fetchMessages({ chat, threadId: CHAT_MAIN_THREAD_ID, limit: HISTORY_SLICE }));
  },
};

/** The protocol library alone, which handles the same requests and updates. */
const library = {
  client: undefined as unknown as ParlevoxClient,

  group: undefined as Api.Channel | undefined,

  async signIn(webAuthToken: string) {
    const { apiId, apiHash } = getServerProfile();
    this.client = new ParlevoxClient(new CallbackSession(undefined, () => undefined), apiId, apiHash, {
      baseLogger: 'warn',
    });
    this.client.addEventHandler<Api.Updates>(
      ({ updates }) => {
        // One container can hold many updates: with three, two of which have a message, the
        // counter grows by two.
        messageCount += updates.filter((update) => 'message' in update).length;
      },
      { build: (update) => (update instanceof Api.Updates ? update : undefined) },
    );
    // The token alone must be enough to sign in. If the library asks for anything else, the
    // rejection ends the attempt instead of leaving it waiting.
    const refuse = () => Promise.reject(new Error('Nobody should be asked.'));
    const asked = {
      phoneNumber: refuse,
      phoneCode: refuse,
      password: refuse,
      firstAndLastNames: refuse,
      qrCode: refuse,
    };
    await this.client.start({ ...asked, webAuthToken, onError: refuse });
    await this.client.invoke(new Api.updates.GetState());
  },

  async loadChats(offsetDate: number) {
    const offsetPeer = new Api.InputPeerEmpty();
    const request = new Api.messages.GetDialogs({ offsetPeer, offsetDate, limit: CHAT_LIST_LOAD_SLICE });
    const { chats, messages } = (await this.client.invoke(request)) as Api.messages.DialogsSlice;
    this.group ??= chats.find((chat) => chat instanceof Api.Channel && chat.title === LONG_CHAT) as Api.Channel;
    // The oldest message of this page is where the next page starts.
    return Math.min(...messages.map((message) => (message as Api.Message).date));
  },

  async loadHistory() {
    const { id: channelId, accessHash } = this.group!;
    const peer = new Api.InputPeerChannel({ channelId, accessHash });
    await this.client.invoke(new Api.messages.GetHistory({ peer, limit: HISTORY_SLICE }));
  },
};

const subject = self.name === 'whole' ? whole : library;

Object.assign(globalThis, {
  signIn: (token: string) => subject.signIn(token),

  async loadChats(pageCount: number) {
    let offsetDate = 0;
    // Pages can't load in parallel, as each offset comes from the page before. The first starts at
    // 0.
    for (let page = 0; page < pageCount; page++) offsetDate = await subject.loadChats(offsetDate);
  },

  loadHistory: () => subject.loadHistory(),

  async receive(count: number) {
    // Messages that arrived before this call count too, since the server starts writing at the
    // same time. The reset afterwards lets the next call count from zero.
    while (messageCount < count) await new Promise((resolve) => setTimeout(resolve, 10));
    messageCount = 0;
  },
});
