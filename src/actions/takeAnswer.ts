import { getGlobal, setGlobal } from '../global';
import type { GlobalState } from '../global/types';
import { keepChanges } from '../shared/requests';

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

/** The changes that are being saved, in their order, each with the global as it was before. */
const unconfirmed: { before: GlobalState }[] = [];

/**
 * Shows a change before the server has confirmed it. If the server refuses, the change is taken back, and whatever has
 * changed since stays.
 */
export async function changeAtOnce<Answer>(
  change: (global: GlobalState) => GlobalState,
  save: () => Promise<Answer>,
): Promise<Answer> {
  const own = { before: getGlobal() };
  const after = change(own.before);
  setGlobal(after);
  unconfirmed.push(own);
  try {
    const answer = await save();
    if (answer) return answer;

    const takeBack = (global: GlobalState) => keepChanges(own.before, global, after);
    // If the server refuses a later change as well, it must not bring this one back.
    for (const later of unconfirmed.slice(unconfirmed.indexOf(own) + 1)) later.before = takeBack(later.before);
    // Requests also fail because the screen was locked or the user has signed out. Then all data is gone.
    const isSameAccount = getGlobal().currentUserId === own.before.currentUserId;
    if (isSameAccount) setGlobal(takeBack(getGlobal()), { forceOutdated: true });
    return answer;
  } finally {
    unconfirmed.splice(unconfirmed.indexOf(own), 1);
  }
}
