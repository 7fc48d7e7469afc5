import { applyGlobalDiff, diffGlobals, NO_CHANGE } from './globalDiff';

type TabRecords = Record<number, { id: number }>;
type SharedState = { byTabId: TabRecords };

type RequestGlobal = {
  type: 'requestGlobal';
  token: number;
  requestId: number;
  appVersion: string;
  /** Only set if the tab already has a state: the id of that state, and the master with which the tab compares it. */
  stateId?: string;
  masterToken?: number;
};
type GlobalUpdate<State> = {
  type: 'globalUpdate';
  token: number;
  stateId: string;
  /** The tab that has sent the request. Unset if a new tab sends its state without a request. */
  receiver?: number;
  requestId?: number;
  /** Left out if the requesting tab already has the same state. */
  global?: State;
};
type GlobalDiffUpdate = { type: 'globalDiffUpdate'; token: number; stateId: string; diffId: number; diff: unknown };

export type GlobalSyncMessage<State> = RequestGlobal | GlobalUpdate<State> | GlobalDiffUpdate;

export type GlobalSyncSurroundings<State> = {
  token: number;
  appVersion: string;
  /** The tab also receives its own changes, in the same order as all other tabs. */
  post(message: GlobalSyncMessage<State>): void;
  setTimer(run: () => void, ms: number): void;
  getGlobal(): State;
  setGlobal(global: State): void;
  isMaster(): boolean;
  /** Tells whether there are no other tabs. */
  isAlone(): boolean;
  shareSecrets(): void;
  /** Reloads the page to get the version of the other tab. Returns false if it stays. */
  reloadForVersion(): boolean;
  /** Calls `removeTab` when the tab is gone, even after a crash. */
  watchTab(token: number): void;
};

const START_WAIT_MS = 800;
const MASTER_PATIENCE_MS = 2000;

/**
 * Keeps the state of all tabs equal. If tabs make changes at the same time, every tab
 * applies them in the order of the channel, so that the last one wins everywhere.
 */
export function makeGlobalSync<State extends SharedState>(surroundings: GlobalSyncSurroundings<State>) {
  const { token, appVersion, post, getGlobal, setGlobal } = surroundings;
  /** The state of this tab as the other tabs know it. */
  let base: State | undefined;
  /** Tabs that start at the same time have different states. A change only applies to the state with the same id. */
  let stateId = `${token}`;
  let lonelyChanges = 0;
  let masterToken: number | undefined;
  const closedTabs = new Set<number>();
  let isReady = false;
  let isClosing = false;
  let finishWait: (() => void) | undefined;

  /** Changes of this tab that it has not received back yet. Changes of other tabs may still come before them. */
  const ownDiffs = new Map<number, unknown>();
  let lastDiffId = 0;
  /** Changes that arrive while a request for the state is running. The answer may not include them. */
  let request: { id: number; diffs: GlobalDiffUpdate[] } | undefined;
  let lastRequestId = 0;

  /** Resolves when the tab has received the state of the others, or should continue with its own. */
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
    // The master's own state counts, so the answer to an earlier request is ignored.
    if (masterToken === token) request = undefined;
    // The tab may have started without noticing the other tabs.
    else requestGlobal({ stateId, masterToken });
  }

  /** Calls back if the master doesn't answer. */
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
    surroundings.shareSecrets();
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
      // Equal values stay the same objects, so that only differences cause a render.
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
      // The master has got another state in the meantime.
      if (message.token === masterToken && !request) requestGlobal({ stateId, masterToken });
      return;
    }

    // Sends this tab's own changes first. Otherwise, they would count as known to the others.
    postChanges();
    base = applyDiff(getGlobal(), message.diff);
    for (const diff of ownDiffs.values()) base = applyDiff(base, diff);
    setGlobal(base);
  }

  /** Called after each change of the state. */
  function postChanges() {
    const global = getGlobal();
    if (!isReady || isClosing) {
      base = global;
      return;
    }
    if (global === base) return;

    if (surroundings.isAlone()) {
      // Comparing the states takes milliseconds, and no other tab needs the result.
      // With the new id, a tab that still has the old state requests the whole new one.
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

    // A change that arrives after its tab was closed would create a record with hardly any fields.
    const tabs = Object.entries(result.byTabId).filter(
      ([id, tab]) => tab.id !== undefined && !closedTabs.has(Number(id)),
    );
    for (const [id] of tabs) surroundings.watchTab(Number(id));
    return { ...result, byTabId: Object.fromEntries(tabs) };
  }

  return { start, followMaster, askMaster, handleMessage, postChanges, removeTab };
}
