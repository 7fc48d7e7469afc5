import { playMediaSafely } from '../../framework';
import { makeSilentStream } from './capture';

let joinAudio: { element: HTMLAudioElement; context: AudioContext } | undefined;

/** Made while the user clicks: what plays from then on may go on playing, also what comes later. */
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
  // A browser allows a page a few dozen of them.
  void context.close();
}
