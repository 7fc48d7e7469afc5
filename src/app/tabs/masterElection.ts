import type { SessionData } from '../../shared/types';

/** What is stored nowhere goes from tab to tab, and is gone with the last of them. */
export type TabSecrets = { currentPasscodeHash?: ArrayBuffer; unstoredSession?: SessionData };

/** A receiver acts on the fields that are there. */
export type ElectionMessage = TabSecrets & {
  collectedTokens?: ReadonlySet<number>;
  /** The master in the sender's eyes; with `shouldGiveUpMaster` the tab that wants to be it. */
  masterToken?: number;
  /** The master that died. Marks what is said in the election after it. */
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
  /** Has `forgetTab` called once the tab is gone, however it went. */
  watchTab(token: number): void;
  getSecrets(): TabSecrets;
  takeSecrets(secrets: TabSecrets): void;
  /** Without a token the master has gone and the next one is not known yet. */
  onMasterChange(masterToken: number | undefined): void;
  onTabClosed(token: number): void;
};

const ELECTION_TIMEOUT_MS = 100;
/** A master at work answers sooner, unless the system has put it to sleep. */
const HANDOVER_PATIENCE_MS = 2000;
/** What is said arrives sooner even in a busy tab. */
const SIGN_OF_SLEEP_MS = 10_000;

/** Lets the open tabs agree on one of them, by the largest token unless there is a master already. */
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

  /** Nobody else may be there, or only tabs that the system has put to sleep. */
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
      // Of two that ask at the same time the larger one gets the role.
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
      // Without the mark it was sent before its sender knew of the death.
      if (reestablishToken !== undefined && message.reestablishToken === undefined) return;
      reestablishToken = message.reestablishToken;
    }

    const oldSize = knownTokens.size;
    for (const token of collectedTokens) addTab(token);

    if (isEstablished) {
      // A tab that wakes up knows less than those that have gone on without it.
      const hasSlept = now() - (message.sentAt ?? 0) > SIGN_OF_SLEEP_MS;
      if (namedMaster === undefined) {
        // Who follows a master that has gone would else insist on it, and be answered without end.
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
    /** A tab that has asked for the lead would name the one that is just giving it up, which would take it back. */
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
    sharePasscodeKey: () => post(getSecrets()),
    isMaster: () => masterToken === ownToken,
    getKnownTabTokens: () => Array.from(knownTokens),
  };
}
