import type { NoneToVoid } from '../../../shared/schedulers';

let askToDiscard: NoneToVoid | undefined;

/** Sets the function that asks before a chat with a running recording is left. The returned function removes it. */
export function guardRecording(ask: NoneToVoid): NoneToVoid {
  askToDiscard = ask;
  return () => {
    askToDiscard = undefined;
  };
}

/** Asks whether to delete the running recording. Returns false if there is none. */
export function askAboutRecording() {
  askToDiscard?.();
  return Boolean(askToDiscard);
}
