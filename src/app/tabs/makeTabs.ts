import type { LocalDb, LocalDbChange, LocalDbMessage } from '../../api/worker/localDb';
import { GLOBAL_CHANNEL_NAME, RECORDS_CHANNEL_NAME } from '../../shared/constants';
import type { MessageToMaster } from '../apiConnector';
import { type CallRelaySurroundings, type MessageFromMaster, makeCallRelay } from './callRelay';
import { type GlobalSyncMessage, type GlobalSyncSurroundings, makeGlobalSync } from './globalSync';
import { type ElectionMessage, type ElectionSurroundings, makeMasterElection } from './masterElection';

const ESTABLISH_CHANNEL_NAME = 'pv-establish';

export type Channel = {
  onmessage: ((event: { data: unknown }) => void) | null;
  postMessage(message: unknown): void;
  close(): void;
};

type ChannelMessage<State> = GlobalSyncMessage<State> | MessageToMaster | MessageFromMaster;

export type TabsSurroundings<State> = Pick<
  ElectionSurroundings,
  'token' | 'setTimer' | 'now' | 'getSecrets' | 'takeSecrets'
> &
  Pick<GlobalSyncSurroundings<State>, 'appVersion' | 'getGlobal' | 'setGlobal' | 'reloadForVersion'> &
  Pick<CallRelaySurroundings, 'callWorker' | 'cancelProgress' | 'startApi'> & {
    openChannel(name: string): Channel;
    /** Calls back once the tab is gone, however it went. */
    watchTab(token: number, onGone: () => void): void;
    handleWorkerMethodResponse(message: Extract<MessageFromMaster, { type: 'messageResponse' }>): void;
    handleWorkerMethodCallback(message: Extract<MessageFromMaster, { type: 'messageCallback' }>): void;
    applyRecordStoreMirrorUpdate(name: LocalDbChange['name'], prop: string, value: unknown): void;
    replaceRecordStoreMirror(tables: LocalDb): void;
    onMasterChange(masterToken: number | undefined): void;
    onTabClosed(token: number): void;
  };

const EARLY_CALL_LIFETIME_MS = 1000;

/** One tab's part in the life of all: they elect a master, share one state and let the master's worker answer their calls. */
export function makeTabs<State extends { byTabId: Record<number, { id: number }> }>(
  surroundings: TabsSurroundings<State>,
) {
  const { token, openChannel } = surroundings;
  const electionChannel = openChannel(ESTABLISH_CHANNEL_NAME);
  const inbox = openChannel(GLOBAL_CHANNEL_NAME);
  // An object of its own: what is posted here comes back to the inbox and shows its place among the others' messages.
  const outbox = openChannel(GLOBAL_CHANNEL_NAME);
  // The worker's records are many, and the master, which has no use for them, would stand still while it reads them.
  const records = openChannel(RECORDS_CHANNEL_NAME);

  const otherTabs = new Set<number>();
  /** The page lives on for a moment, and must take no part any more. */
  let hasLeft = false;

  function watchTab(otherToken: number) {
    if (otherToken === token || otherTabs.has(otherToken)) return;
    otherTabs.add(otherToken);
    surroundings.watchTab(otherToken, () => hasLeft || election.forgetTab(otherToken));
  }

  const election = makeMasterElection({
    ...surroundings,
    watchTab,
    setTimer: (run, ms) => surroundings.setTimer(() => hasLeft || run(), ms),
    post: (message) => hasLeft || electionChannel.postMessage(message),
    onMasterChange: handleMasterChange,
    onTabClosed: handleTabClosed,
  });
  const { isMaster } = election;
  const sync = makeGlobalSync<State>({
    ...surroundings,
    watchTab,
    // The whole state is as large, and need not come back. It keeps its place among the changes: browsers deliver in order
    // what a page posts, whichever object it uses.
    post: (message) => (message.type === 'globalUpdate' ? inbox : outbox).postMessage(message),
    isMaster,
    isAlone: () => !otherTabs.size,
    sharePasscodeKey: election.sharePasscodeKey,
  });
  // The browser closes the channels of a page that has left, and the next master is asked again.
  const relay = makeCallRelay({ ...surroundings, post: (message) => hasLeft || outbox.postMessage(message) });

  /** Asked of this tab while it is not the master, or does not know yet that it is. */
  const earlyMessages = new Set<() => void>();

  function runAsMaster({ masterToken }: { masterToken?: number }, run: () => void, refuse?: () => void) {
    if (masterToken !== token) return;
    if (isMaster()) {
      run();
      return;
    }

    earlyMessages.add(run);
    election.postState();
    // The sender has given up by then, or its master has changed.
    if (refuse) surroundings.setTimer(() => earlyMessages.delete(run) && refuse(), EARLY_CALL_LIFETIME_MS);
  }

  function handleMasterChange(masterToken: number | undefined) {
    records.onmessage = masterToken === token ? null : ({ data }) => followRecords(data as LocalDbMessage);
    surroundings.onMasterChange(masterToken);
    if (masterToken === undefined) return;

    sync.followMaster(masterToken);
    if (masterToken !== token) return;
    const messages = Array.from(earlyMessages);
    earlyMessages.clear();
    for (const run of messages) run();
  }

  function handleTabClosed(closedToken: number) {
    otherTabs.delete(closedToken);
    sync.removeTab(closedToken);
    surroundings.onTabClosed(closedToken);
  }

  function handleMessage(message: ChannelMessage<State>) {
    switch (message.type) {
      case 'requestGlobal':
        if (message.masterToken === undefined) sync.handleMessage(message);
        else runAsMaster(message, () => sync.handleMessage(message));
        break;
      case 'globalUpdate':
      case 'globalDiffUpdate':
        sync.handleMessage(message);
        break;
      case 'initApi':
      case 'callApi':
      case 'cancelApiProgress':
        runAsMaster(
          message,
          () => relay.serve(message),
          () => relay.refuse(message),
        );
        break;
      case 'messageResponse':
        surroundings.handleWorkerMethodResponse(message);
        break;
      case 'messageCallback':
        surroundings.handleWorkerMethodCallback(message);
        break;
    }
  }

  function followRecords(message: LocalDbMessage) {
    if (message.type === 'localDbUpdateFull') {
      surroundings.replaceRecordStoreMirror(message.localDb);
      return;
    }
    for (const { name, prop, value } of message.batchedUpdates) {
      surroundings.applyRecordStoreMirrorUpdate(name, prop, value);
    }
  }

  return {
    ...election,
    /** Settles when the state of the other tabs has arrived, or when there is none to wait for. */
    async startSync(shouldWait: boolean) {
      // The master sends its secrets along with its state, before this tab has joined the election.
      let masterToken: number | undefined;
      electionChannel.onmessage = ({ data }) => {
        const message = data as ElectionMessage;
        surroundings.takeSecrets(message);
        // The master that was there before may have left without an answer.
        if (message.masterToken === undefined || message.masterToken === masterToken) return;
        masterToken = message.masterToken;
        sync.followMaster(masterToken);
      };
      inbox.onmessage = ({ data }) => handleMessage(data as ChannelMessage<State>);
      await sync.start(shouldWait);
    },
    /** For after each change of the state. */
    postChanges: sync.postChanges,
    startMasterElection() {
      electionChannel.onmessage = ({ data }) => election.handleMessage(data as ElectionMessage);
      election.start();
    },
    /** Phones put pages in the background to sleep, the master as well, and then nobody answers the one that is used. */
    replaceSleepingMaster() {
      sync.askMaster(election.requestMasterRole);
    },
    leave() {
      inbox.onmessage = null;
      election.leave();
      hasLeft = true;
      electionChannel.close();
    },
  };
}
