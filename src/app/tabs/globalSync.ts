import { applyGlobalDiff, diffGlobals, NO_CHANGE } from './globalDiff';

type TabRecords = Record<number, { id: number }>;
type SharedState = { byTabId: TabRecords };

type RequestGlobal = {
  type: 'requestGlobal';
  token: number;
  requestId: number;
  appVersion: string;
  /** Only from a tab that has a state already: which one it shares, and the master that it compares it with. */
  stateId?: string;
  masterToken?: number;
};
type GlobalUpdate<State> = {
  type: 'globalUpdate';
  token: number;
  stateId: string;
  /** The tab that asked, and its question. A new tab tells of its state unasked. */
  receiver?: number;
  requestId?: number;
  /** Left out when the asking tab shares the state already. */
  global?: State;
};
type GlobalDiffUpdate = { type: 'globalDiffUpdate'; token: number; stateId: string; diffId: number; diff: unknown };

export type GlobalSyncMessage<State> = RequestGlobal | GlobalUpdate<State> | GlobalDiffUpdate;

export type GlobalSyncSurroundings<State> = {
  token: number;
  appVersion: string;
  /** The tab gets its own changes back, in the order in which all other tabs get them. */
  post(message: GlobalSyncMessage<State>): void;
  setTimer(run: () => void, ms: number): void;
  getGlobal(): State;
  setGlobal(global: State): void;
  isMaster(): boolean;
  /** Whether no other tab is known. */
  isAlone(): boolean;
  sharePasscodeKey(): void;
  /** Tells whether the page goes away, to come back with the version of the other tab. */
  reloadForVersion(): boolean;
  /** Has `removeTab` called once the tab is gone, however it went. */
  watchTab(token: number): void;
};

const START_WAIT_MS = 800;
const MASTER_PATIENCE_MS = 2000;

/**
 * Keeps the state of all tabs the same. Tabs may write at the same moment: every tab applies all changes in the order of
 * the channel, so the last one wins everywhere.
 */
export function makeGlobalSync<State extends SharedState>(surroundings: GlobalSyncSurroundings<State>) {
  const { token, appVersion, post, getGlobal, setGlobal } = surroundings;
  /** What all tabs know of this tab's state. */
  let base: State | undefined;
  /** Tabs that started at the same moment hold different states, whose changes do not fit each other. */
  let stateId = `${token}`;
  let lonelyChanges = 0;
  let masterToken: number | undefined;
  const closedTabs = new Set<number>();
  let isReady = false;
  let isClosing = false;
  let finishWait: (() => void) | undefined;

  /** Changes of this tab that have not come back yet, so that later ones of others may still go before them. */
  const ownDiffs = new Map<number, unknown>();
  let lastDiffId = 0;
  /** What arrives between a request for the state and its answer, which may not know of it yet. */
  let request: { id: number; diffs: GlobalDiffUpdate[] } | undefined;
  let lastRequestId = 0;

  /** Settles when the tab has the state of the others, or should go on with its own. */
  async function start(shouldWait: boolean) {
    requestGlobal();
    if (shouldWait) {
      await new Promise<void>((resolve) => {
        finishWait = resolve;
        surroundings.setTimer(resolve, START_WAIT_MS);
      });
      finishWait = undefined;
    }
    isReady = true;
    request = undefined;
  }

  function followMaster(newMasterToken: number) {
    masterToken = newMasterToken;
    // The master's state is the one that counts: an answer to an earlier request comes too late.
    if (masterToken === token) request = undefined;
    // The tab may have started beside others without knowing of them.
    else requestGlobal({ stateId, masterToken });
  }

  /** Calls back if the master stays silent. */
  function askMaster(onSilence: () => void) {
    if (masterToken === undefined || masterToken === token) return;
    requestGlobal({ stateId, masterToken });
    const requestId = lastRequestId;
    surroundings.setTimer(() => {
      if (request?.id === requestId) onSilence();
    }, MASTER_PATIENCE_MS);
  }

  function requestGlobal(fields?: Pick<RequestGlobal, 'stateId' | 'masterToken'>) {
    const requestId = ++lastRequestId;
    request = { id: requestId, diffs: [] };
    post({ type: 'requestGlobal', token, requestId, appVersion, ...fields });
  }

  function handleMessage(message: GlobalSyncMessage<State>) {
    if (!closedTabs.has(message.token)) surroundings.watchTab(message.token);
    if (message.type === 'globalDiffUpdate') {
      handleDiff(message);
      return;
    }
    if (message.token === token) return;

    if (message.type === 'requestGlobal') {
      const isLeaving = message.appVersion !== appVersion && surroundings.reloadForVersion();
      if (!isLeaving && isReady && surroundings.isMaster()) answer(message);
      return;
    }

    const isAnswer = message.receiver === token && message.requestId === request?.id;
    if (isAnswer || (finishWait && message.receiver === undefined)) adopt(message);
  }

  function answer({ token: receiver, requestId, stateId: knownStateId }: RequestGlobal) {
    postChanges();
    const global = knownStateId === stateId ? undefined : base;
    post({ type: 'globalUpdate', token, stateId, receiver, requestId, global });
    surroundings.sharePasscodeKey();
  }

  function adopt({ global, stateId: newStateId }: GlobalUpdate<State>) {
    if (global) {
      stateId = newStateId;
      ownDiffs.clear();
      let shared = global;
      for (const { stateId: id, diff } of request?.diffs ?? []) if (id === stateId) shared = applyDiff(shared, diff);

      const current = getGlobal();
      const ownTab = current.byTabId[token];
      const { byTabId } = shared;
      if (ownTab) shared = { ...shared, byTabId: { ...byTabId, [token]: ownTab } };
      // What is equal already stays the same object, so that only the differences render.
      const adopted = applyDiff(current, diffGlobals(current, shared));
      base = { ...adopted, byTabId };
      setGlobal(adopted);
    }
    request = undefined;
    finishWait?.();
  }

  function handleDiff(message: GlobalDiffUpdate) {
    request?.diffs.push(message);
    if (message.token === token) {
      ownDiffs.delete(message.diffId);
      return;
    }
    if (!isReady || isClosing) return;
    if (message.stateId !== stateId) {
      // The master has followed another one for a while.
      if (message.token === masterToken && !request) requestGlobal({ stateId, masterToken });
      return;
    }

    // What this tab has changed meanwhile would else pass for known to the others.
    postChanges();
    base = applyDiff(getGlobal(), message.diff);
    for (const diff of ownDiffs.values()) base = applyDiff(base, diff);
    setGlobal(base);
  }

  /** Runs after each change of the state. */
  function postChanges() {
    const global = getGlobal();
    if (!isReady || isClosing) {
      base = global;
      return;
    }
    if (global === base) return;

    if (surroundings.isAlone()) {
      // To find out what is new takes milliseconds. Should anybody turn up with the old state, they get the whole one.
      stateId = `${token}:${++lonelyChanges}`;
    } else if (!base) {
      post({ type: 'globalUpdate', token, stateId, global });
    } else {
      const diff = diffGlobals(base, global);
      if (diff !== NO_CHANGE) postDiff(diff);
    }
    base = global;
  }

  function postDiff(diff: unknown) {
    const diffId = ++lastDiffId;
    ownDiffs.set(diffId, diff);
    post({ type: 'globalDiffUpdate', token, stateId, diffId, diff });
  }

  function removeTab(closedToken: number) {
    closedTabs.add(closedToken);
    const global = getGlobal();
    if (closedToken === token) {
      postChanges();
      isClosing = true;
      if (global.byTabId[token]) postDiff({ byTabId: { [token]: { __delete: true } } });
    } else if (global.byTabId[closedToken]) {
      setGlobal(applyDiff(global, { byTabId: { [closedToken]: { __delete: true } } }));
    }
  }

  function applyDiff(global: State, diff: unknown): State {
    const result = diff === NO_CHANGE ? global : applyGlobalDiff(global, diff);
    if (result.byTabId === global.byTabId) return result;

    // A change of a tab that has closed meanwhile would leave a record with hardly any fields.
    const tabs = Object.entries(result.byTabId).filter(
      ([id, tab]) => tab.id !== undefined && !closedTabs.has(Number(id)),
    );
    for (const [id] of tabs) surroundings.watchTab(Number(id));
    return { ...result, byTabId: Object.fromEntries(tabs) };
  }

  return { start, followMaster, askMaster, handleMessage, postChanges, removeTab };
}
