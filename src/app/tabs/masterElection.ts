import type { SessionData } from '../../shared/types';

/** Data that is never stored. The tabs pass it to each other, and it is gone when the last one closes. */
export type TabSecrets = { currentPasscodeHash?: ArrayBuffer; unstoredSession?: SessionData };

/** The receiver handles each field that is set. */
export type ElectionMessage = TabSecrets & {
  collectedTokens?: ReadonlySet<number>;
  /** The master that the sender knows. With `shouldGiveUpMaster`, the tab that wants to become the master. */
  masterToken?: number;
  /** The former master that has closed. Set in all messages of the election that follows. */
  reestablishToken?: number;
  tokenDied?: number;
  shouldGiveUpMaster?: true;
  hasGaveUpMaster?: true;
  sentAt?: number;
};

export type ElectionSurroundings = {
  token: number;
  post(message: ElectionMessage): void;
  setTimer(run: () => void, ms: number): void;
  now(): number;
  /** Calls `forgetTab` when the tab is gone, even after a crash. */
  watchTab(token: number): void;
  getSecrets(): TabSecrets;
  takeSecrets(secrets: TabSecrets): void;
  /** Without a token, the master has closed and the next one isn't known yet. */
  onMasterChange(masterToken: number | undefined): void;
  onTabClosed(token: number): void;
};

const ELECTION_TIMEOUT_MS = 100;
/** A running master answers within this time, unless the system has suspended it. */
const HANDOVER_PATIENCE_MS = 2000;
/** Messages arrive within this time, even in a busy tab. If one is older, this tab was suspended. */
const SIGN_OF_SLEEP_MS = 10_000;

/**
 * Elects one of the open tabs as the master. An existing master
 * keeps the role, otherwise the tab with the largest token gets it.
 */
export function makeMasterElection(surroundings: ElectionSurroundings) {
  const { token: ownToken, post, now, getSecrets } = surroundings;
  const knownTokens = new Set([ownToken]);
  const deadTokens = new Set<number>();
  let masterToken: number | undefined;
  let reestablishToken: number | undefined;
  let hasStarted = false;
  let isEstablished = false;
  let isHandoverRequested = false;

  const postState = (news?: ElectionMessage) =>
    post({ collectedTokens: new Set(knownTokens), masterToken, reestablishToken, sentAt: now(), ...news });

  function setMaster(token: number | undefined) {
    isHandoverRequested = false;
    if (token === masterToken) return;
    masterToken = token;
    if (token !== undefined) addTab(token);
    surroundings.onMasterChange(token);
  }

  function establish(token: number) {
    reestablishToken = undefined;
    isEstablished = true;
    setMaster(token);
    postState();
  }

  function start() {
    hasStarted = true;
    postState();
    takeRoleUnlessAnswered();
  }

  /** Makes this tab the master if no other one answers. There may be no others, or only suspended ones. */
  function takeRoleUnlessAnswered() {
    surroundings.setTimer(() => {
      if (masterToken === undefined) establish(ownToken);
    }, ELECTION_TIMEOUT_MS);
  }

  function handleMessage(message: ElectionMessage) {
    surroundings.takeSecrets(message);

    if (message.hasGaveUpMaster && isHandoverRequested) {
      establish(ownToken);
      return;
    }
    if (message.shouldGiveUpMaster) {
      const wasMaster = masterToken === ownToken;
      const nextMaster = message.masterToken!;
      // If two tabs request the role at the same time, the one with the larger token gets it.
      if (deadTokens.has(nextMaster) || (isHandoverRequested && ownToken > nextMaster)) return;

      setMaster(nextMaster);
      if (wasMaster) post({ ...getSecrets(), hasGaveUpMaster: true });
      return;
    }

    if (message.tokenDied !== undefined) forgetTab(message.tokenDied);
    if (message.collectedTokens) handleState(message.collectedTokens, message);
  }

  function forgetTab(token: number) {
    if (deadTokens.has(token)) return;
    deadTokens.add(token);
    knownTokens.delete(token);
    surroundings.onTabClosed(token);

    if (token === masterToken) {
      isEstablished = false;
      reestablishToken = token;
      setMaster(undefined);
      postState();
      takeRoleUnlessAnswered();
    }
    if (hasStarted && masterToken === undefined && knownTokens.size === 1) establish(ownToken);
  }

  function handleState(collectedTokens: ReadonlySet<number>, message: ElectionMessage) {
    if (message.reestablishToken !== undefined) forgetTab(message.reestablishToken);
    const isMasterDead = message.masterToken !== undefined && deadTokens.has(message.masterToken);
    const namedMaster = isMasterDead ? undefined : message.masterToken;

    if (!isEstablished && namedMaster === undefined) {
      // Without this field, the message was sent before its sender knew that the master had closed.
      if (reestablishToken !== undefined && message.reestablishToken === undefined) return;
      reestablishToken = message.reestablishToken;
    }

    const oldSize = knownTokens.size;
    for (const token of collectedTokens) addTab(token);

    if (isEstablished) {
      // A tab that was suspended has outdated information, so it follows the others.
      const hasSlept = now() - (message.sentAt ?? 0) > SIGN_OF_SLEEP_MS;
      if (namedMaster === undefined) {
        // Names the closed master. Otherwise, its follower would
        // keep naming it, which would cause answers without end.
        if (!hasSlept) postState(isMasterDead ? { tokenDied: message.masterToken } : undefined);
      } else if (namedMaster !== masterToken) {
        setMaster(hasSlept ? namedMaster : Math.max(namedMaster, masterToken!));
        postState();
      }
    } else if (namedMaster !== undefined) {
      establish(namedMaster);
    } else if (knownTokens.size > oldSize) {
      postState();
    } else {
      establish(Math.max(...knownTokens));
    }
  }

  function addTab(token: number) {
    if (knownTokens.has(token) || deadTokens.has(token)) return;
    knownTokens.add(token);
    surroundings.watchTab(token);
  }

  return {
    start,
    /**
     * Sends nothing while this tab is requesting the role. The message
     * would name the old master, which would then take the role back.
     */
    postState: () => isHandoverRequested || postState(),
    handleMessage,
    forgetTab,
    leave() {
      surroundings.onTabClosed(ownToken);
      post({ tokenDied: ownToken, ...getSecrets() });
    },
    requestMasterRole() {
      if (masterToken === ownToken) return;
      isHandoverRequested = true;
      post({ collectedTokens: new Set(knownTokens), masterToken: ownToken, shouldGiveUpMaster: true });
      surroundings.setTimer(() => {
        if (isHandoverRequested) establish(ownToken);
      }, HANDOVER_PATIENCE_MS);
    },
    shareSecrets: () => post(getSecrets()),
    isMaster: () => masterToken === ownToken,
    getKnownTabTokens: () => Array.from(knownTokens),
  };
}
