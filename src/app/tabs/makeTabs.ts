import type { LocalDb, LocalDbChange, LocalDbMessage } from '../../api/worker/localDb';
import { GLOBAL_CHANNEL_NAME, RECORDS_CHANNEL_NAME, TAB_CHANNEL_PREFIX } from '../../shared/constants';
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
    /** Calls back when the tab is gone, even after a crash. */
    watchTab(token: number, onGone: () => void): void;
    handleWorkerMethodResponse(message: Extract<MessageFromMaster, { type: 'messageResponse' }>): void;
    handleWorkerMethodCallback(message: Extract<MessageFromMaster, { type: 'messageCallback' }>): void;
    applyRecordStoreMirrorUpdate(name: LocalDbChange['name'], prop: string, value: unknown): void;
    replaceRecordStoreMirror(tables: LocalDb): void;
    onMasterChange(masterToken: number | undefined): void;
    onTabClosed(token: number): void;
  };

const EARLY_CALL_LIFETIME_MS = 1000;

/**
 * The connection of one tab with all others: they elect a master,
 * share one state, and send their calls to the master's worker.
 */
export function makeTabs<State extends { byTabId: Record<number, { id: number }> }>(
  surroundings: TabsSurroundings<State>,
) {
  const { token, openChannel } = surroundings;
  const electionChannel = openChannel(ESTABLISH_CHANNEL_NAME);
  const inbox = openChannel(GLOBAL_CHANNEL_NAME);
  // A separate channel object, so that the inbox also receives this
  // tab's own messages, in their place among those of other tabs.
  const outbox = openChannel(GLOBAL_CHANNEL_NAME);
  // A separate channel, because the master doesn't need the many
  // records of the worker, and would be blocked while receiving them.
  const records = openChannel(RECORDS_CHANNEL_NAME);
  // The whole state and all records are large, so they are only sent to the tab that has asked for them.
  const ownChannel = openChannel(`${TAB_CHANNEL_PREFIX}${token}`);

  const otherTabs = new Set<number>();
  /** After leaving, the page still exists for a moment, but must not send anything. */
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
    post(message) {
      if (message.type !== 'globalUpdate') {
        outbox.postMessage(message);
      } else if (message.receiver === undefined) {
        // A `BroadcastChannel` doesn't receive its own messages. So the inbox itself sends the whole state, and this
        // tab doesn't get the large message back. Browsers keep the order of messages from a page, whichever channel
        // object sends them.
        inbox.postMessage(message);
      } else {
        const channel = openChannel(`${TAB_CHANNEL_PREFIX}${message.receiver}`);
        channel.postMessage(message);
        channel.close();
      }
    },
    isMaster,
    isAlone: () => !otherTabs.size,
    shareSecrets: election.shareSecrets,
  });
  // The browser closes the channels of a page that has left, so an answer would cause an error. The
  // other tabs stop waiting for it when the master leaves.
  const relay = makeCallRelay({ ...surroundings, post: (message) => hasLeft || outbox.postMessage(message) });

  /** Requests that arrived before this tab was the master, or before it knew that it is. */
  const earlyMessages = new Set<() => void>();

  function runAsMaster({ masterToken }: { masterToken?: number }, run: () => void, refuse?: () => void) {
    if (masterToken !== token) return;
    if (isMaster()) {
      run();
      return;
    }

    earlyMessages.add(run);
    election.postState();
    // By then, the sender has stopped waiting, or has another master.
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
    /** Resolves when the state of the other tabs has arrived, or if there is nothing to wait for. */
    async startSync(shouldWait: boolean) {
      // The master sends its secrets together with its state, even before this tab takes part in the election.
      let masterToken: number | undefined;
      electionChannel.onmessage = ({ data }) => {
        const message = data as ElectionMessage;
        surroundings.takeSecrets(message);
        // A new master is asked again, since the previous one may have closed without an answer.
        if (message.masterToken === undefined || message.masterToken === masterToken) return;
        masterToken = message.masterToken;
        sync.followMaster(masterToken);
      };
      inbox.onmessage = ({ data }) => handleMessage(data as ChannelMessage<State>);
      ownChannel.onmessage = ({ data }) => {
        const message = data as GlobalSyncMessage<State> | LocalDbMessage;
        if (message.type !== 'localDbUpdateFull') handleMessage(message as GlobalSyncMessage<State>);
        else if (!isMaster()) followRecords(message);
      };
      await sync.start(shouldWait);
    },
    /** Has to be called after each change of the state. */
    postChanges: sync.postChanges,
    startMasterElection() {
      electionChannel.onmessage = ({ data }) => election.handleMessage(data as ElectionMessage);
      election.start();
    },
    /** Phones suspend pages in the background, including the master tab. Then the visible tab takes over the role. */
    replaceSleepingMaster() {
      sync.askMaster(election.requestMasterRole);
    },
    leave() {
      inbox.onmessage = null;
      ownChannel.onmessage = null;
      election.leave();
      hasLeft = true;
      electionChannel.close();
    },
  };
}
