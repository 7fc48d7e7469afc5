import type { NoneToVoid } from '../../../shared/schedulers';

let askToDiscard: NoneToVoid | undefined;

/** Until the returned function is called, whoever is about to leave the chat has the given one ask first. */
export function guardRecording(ask: NoneToVoid): NoneToVoid {
  askToDiscard = ask;
  return () => {
    askToDiscard = undefined;
  };
}

/** Asks whether the voice message that is being recorded may be thrown away. Gives false where there is none. */
export function askAboutRecording() {
  askToDiscard?.();
  return Boolean(askToDiscard);
}
