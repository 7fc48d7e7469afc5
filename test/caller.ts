import type { BrowserContext, CDPSession, Locator, Page } from 'playwright-core';
import { findChat, openChat } from './e2e/chats';
import { type Client, signInByLink } from './e2e/client';

type State = {
  currentUserId: string;
  byTabId: Record<string, { multitabNextAction?: object }>;
  phoneCall?: { id: string; isConnected?: boolean; isHangingUp?: boolean };
  groupCalls: {
    activeGroupCallId?: string;
    byId: Record<string, { connectionState: string; participants: Record<string, object> }>;
  };
};
export type Watched = typeof window & { connections: RTCPeerConnection[]; devices: MediaStreamTrack[] };
/** Builds for tests give the console access to the state. */
declare const getGlobal: () => State;

export type Look = Awaited<ReturnType<Caller['look']>>;

/** How long people try to click something that may be missing or covered. */
const CLICK_MS = 15_000;
/** For buttons that disappear with their call. */
const SHORT_MS = 1000;
const GROUP = 'Weekend Hikers';

/** Somebody who makes calls, with one or two windows. The latest one is in front. */
export class Caller {
  private windows: { page: Page; network: CDPSession }[] = [];
  private isOffline = false;

  private constructor(
    private client: Client,
    private context: BrowserContext,
    readonly name: string,
    private note: (event: string) => void,
  ) {}

  static async start(client: Client, name: string, phone: string, note: (event: string) => void) {
    const page = await signInByLink(client, phone);
    const caller = new Caller(client, page.context(), name, note);
    await caller.context.addInitScript(watchCalls);
    await page.reload();
    await caller.addWindow(page);
    return caller;
  }

  private get page() {
    return this.windows.at(-1)!.page;
  }

  private async addWindow(page: Page) {
    const network = await this.context.newCDPSession(page);
    await network.send('Network.enable');
    this.windows.push({ page, network });
    await this.setOffline(this.isOffline);
    await findChat(page, GROUP).waitFor();
  }

  async openWindow() {
    this.note(`${this.name} opens a window`);
    await this.addWindow(await this.client.openWindow(this.context));
  }

  /** The browser runs what the page does at its end, as when a user closes it. */
  async closeOldestWindow() {
    this.note(`${this.name} closes a window`);
    const { page } = this.windows.shift()!;
    await Promise.all([page.waitForEvent('close'), page.close({ runBeforeUnload: true })]);
  }

  async reload() {
    this.note(`${this.name} reloads`);
    await this.page.reload();
    await findChat(this.page, GROUP).waitFor();
  }

  async breakLine(ms: number) {
    this.note(`${this.name} is offline for ${Math.round(ms)} ms`);
    await this.setOffline(true);
    await this.page.waitForTimeout(ms);
    await this.setOffline(false);
  }

  private async setOffline(offline: boolean) {
    this.isOffline = offline;
    // This breaks the worker's line, and what follows that of the page and its calls.
    await this.context.setOffline(offline);
    for (const { network } of this.windows) {
      await network.send('Network.emulateNetworkConditions', {
        offline,
        // The browser only holds back packets of calls that had a delay from their beginning.
        latency: 1,
        downloadThroughput: -1,
        uploadThroughput: -1,
      });
    }
  }

  private async tryTo(wish: string, click: Promise<void>) {
    const isDone = await click.then(
      () => true,
      () => false,
    );
    this.note(`${this.name} ${wish}${isDone ? '' : ', in vain'}`);
    return isDone;
  }

  async openChat(name: string) {
    const close = this.page.getByRole('dialog').getByRole('button', { name: 'Close', exact: true });
    // The window of a call can open at any moment, and then covers the chats.
    const minimize = () => this.tryTo('minimizes a call', close.click({ timeout: SHORT_MS }));
    await this.page.addLocatorHandler(close, minimize, { noWaitAfter: true });
    await openChat(this.page, name);
    await this.page.removeLocatorHandler(close);
    this.note(`${this.name} opens the chat ${name}`);
  }

  async call({ name }: Caller) {
    await this.openChat(name);
    await this.dial();
  }

  /** Calls the person whose chat is open. */
  async dial(timeout = CLICK_MS) {
    await this.tryTo('calls', this.page.getByRole('button', { name: 'Call', exact: true }).click({ timeout }));
  }

  /** Only the window with the connection to the server shows calls, even if another one is in front. */
  private clickInCall(find: (page: Page) => Locator, timeout = SHORT_MS) {
    return Promise.any(this.windows.map(({ page }) => find(page).click({ timeout })));
  }

  async accept(timeout?: number) {
    const click = this.clickInCall((page) => page.getByRole('button', { name: 'Accept' }), timeout);
    await this.tryTo('accepts', click);
  }

  private async returnToCall() {
    const click = this.clickInCall((page) => page.locator('.ActiveCallHeader.open'));
    await this.tryTo('returns to a call', click);
  }

  /** Accepts a call if there is one, or if it begins in this moment. */
  async answer() {
    // Whoever calls back has minimized the window of the call.
    await this.returnToCall();
    await this.accept();
  }

  async join() {
    await this.openChat(GROUP);
    await this.tryTo('joins', this.page.locator('.GroupCallTopPane .join').click({ timeout: CLICK_MS }));
  }

  async endCall() {
    const { phoneCall, groupCall } = await this.look();
    if (!phoneCall && !groupCall) return;
    // Administrators are asked whether they are sure. The answer is the last of these buttons.
    const click = this.clickInCall((page) => page.getByRole('button', { name: /^(End Call|Decline|Leave)$/ }).last());
    if (!(await this.tryTo('leaves', click))) await this.returnToCall();
  }

  async look() {
    const windows = await Promise.all(this.windows.map(({ page }) => page.evaluate(lookAround)));
    const { state } = windows.at(-1)!;
    return { name: this.name, ...state, windows: windows.map(({ devices, packets }) => ({ devices, packets })) };
  }

  async leave() {
    await this.context.close();
  }
}

/** Remembers the connections and the opened devices of a page. Runs in that page. */
export function watchCalls() {
  const watched = window as Watched;
  watched.connections = [];
  watched.devices = [];
  window.RTCPeerConnection = class extends RTCPeerConnection {
    constructor(configuration?: RTCConfiguration) {
      super(configuration);
      watched.connections.push(this);
    }
  };
  const { mediaDevices } = navigator;
  const getUserMedia = mediaDevices.getUserMedia.bind(mediaDevices);
  mediaDevices.getUserMedia = async (constraints) => {
    const stream = await getUserMedia(constraints);
    watched.devices.push(...stream.getTracks());
    return stream;
  };
}

async function lookAround() {
  const { currentUserId: id, byTabId, phoneCall, groupCalls } = getGlobal();
  const groupCall = groupCalls.activeGroupCallId ? groupCalls.byId[groupCalls.activeGroupCallId] : undefined;
  const { connections, devices } = window as Watched;
  let packets = 0;
  for (const connection of connections) {
    for (const report of (await connection.getStats()).values()) packets += report.packetsReceived ?? 0;
  }
  return {
    state: {
      id,
      isWindowWaiting: Object.values(byTabId).some(({ multitabNextAction }) => multitabNextAction),
      phoneCall:
        phoneCall && !phoneCall.isHangingUp ? { id: phoneCall.id, isConnected: phoneCall.isConnected } : undefined,
      groupCall: groupCall && {
        isConnected: groupCall.connectionState === 'connected',
        people: Object.keys(groupCall.participants),
      },
    },
    devices: devices.filter(({ readyState }) => readyState === 'live').length,
    packets,
  };
}
