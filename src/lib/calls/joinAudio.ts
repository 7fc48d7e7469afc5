import { playMediaSafely } from '../../framework';
import { makeSilentStream } from './capture';

let joinAudio: { element: HTMLAudioElement; context: AudioContext } | undefined;

/** Has to be called during a click. Only then do browsers let the element and the context play sound later on. */
export function createJoinAudio() {
  releaseJoinAudio();
  const Context = window.AudioContext ?? (window as { webkitAudioContext?: typeof AudioContext }).webkitAudioContext;
  const context = new Context();
  const element = new Audio();
  element.srcObject = makeSilentStream(context);
  playMediaSafely(element);
  joinAudio = { element, context };
}

export function getJoinAudioElement() {
  return joinAudio?.element;
}

export function getJoinAudioContext() {
  return joinAudio?.context;
}

export function releaseJoinAudio() {
  if (!joinAudio) return;
  const { element, context } = joinAudio;
  joinAudio = undefined;
  element.pause();
  element.srcObject = null;
  // Browsers allow a page only a few dozen audio contexts.
  void context.close();
}
