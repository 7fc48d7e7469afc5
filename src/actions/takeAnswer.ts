import { getGlobal, setGlobal } from '../global';
import type { GlobalState } from '../global/types';
import { valuesDeepEqual } from '../shared/equality';
import { keepChanges } from '../shared/requests';
import type { NoneToVoid } from '../shared/schedulers';

type Content<Answer> = Exclude<Answer, undefined | false>;

/** The running requests in their order, each with the global as it was when the request left. */
const running: { asked: GlobalState }[] = [];

/**
 * Waits for an answer and stores what it has brought or confirmed. `write` returns the global with that, and does nothing
 * else. Whatever has changed since the request left is newer than the answer, and stays.
 */
export async function takeAnswer<Answer>(
  request: Promise<Answer>,
  write: (global: GlobalState, answer: Content<Answer>) => GlobalState,
): Promise<Answer> {
  const own = { asked: getGlobal() };
  running.push(own);
  try {
    const answer = await request;
    if (!answer) return answer;

    const settle = (global: GlobalState) => keepChanges(write(global, answer as Content<Answer>), global, own.asked);
    // To requests that left later, this is no change: their answers are newer.
    for (const later of running.slice(running.indexOf(own) + 1)) later.asked = settle(later.asked);
    setGlobal(settle(getGlobal()));
    return answer;
  } finally {
    running.splice(running.indexOf(own), 1);
  }
}

type Change = {
  make: (global: GlobalState) => GlobalState;
  before: GlobalState;
  load?: NoneToVoid;
  isAccepted?: boolean;
};

/** The latest changes in their order, until the server has answered all of them. */
const changes: Change[] = [];

/**
 * Shows a change before the server has confirmed it. If the server refuses, the change is taken back, and whatever has
 * changed since stays. With `load`, the server is asked what it has after a refusal, and if another device may have
 * changed the same a moment earlier or later.
 */
export async function changeAtOnce<Answer>(
  make: Change['make'],
  save: () => Promise<Answer>,
  load?: NoneToVoid,
): Promise<Answer> {
  const own: Change = { make, before: getGlobal(), load };
  const after = make(own.before);
  setGlobal(after);
  changes.push(own);
  try {
    const answer = await save();
    own.isAccepted = Boolean(answer);
    if (answer) return answer;

    const takeBack = (global: GlobalState) => keepChanges(own.before, global, after);
    // If the server refuses a later change as well, it must not bring this one back.
    for (const later of changes.slice(changes.indexOf(own) + 1)) later.before = takeBack(later.before);
    // Requests also fail because the screen was locked or the user has signed out. Then all data is gone.
    const isSameAccount = getGlobal().currentUserId === own.before.currentUserId;
    if (isSameAccount) setGlobal(takeBack(getGlobal()), { forceOutdated: true });
    return answer;
  } finally {
    own.isAccepted ??= false;
    if (changes.every(({ isAccepted }) => isAccepted !== undefined)) loadDoubtful(changes.splice(0));
  }
}

function loadDoubtful(answered: readonly Change[]) {
  const global = getGlobal();
  const accepted = answered.filter(({ isAccepted, load }) => isAccepted && load);
  // If making the changes again made a difference, somebody else has changed the same.
  const isOvertaken = !valuesDeepEqual(
    accepted.reduce((current, { make }) => make(current), global),
    global,
  );
  const doubtful = answered.filter(({ isAccepted }) => isOvertaken || !isAccepted);
  for (const load of new Set(doubtful.map((change) => change.load))) load?.();
}
