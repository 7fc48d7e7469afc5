import type { AnimationData } from './animationFile';

const FRAME_RATE = 60;
const LOW_PRIORITY_FRAME_RATE = 30;

/** Leaves out frames if the animation has more than needed, as long as the rest is evenly spread. */
export function planFrames({ fr }: AnimationData, frameCount: number, isLowPriority: boolean) {
  const targetRate = isLowPriority ? LOW_PRIORITY_FRAME_RATE : FRAME_RATE;
  const sourceRate = typeof fr === 'number' && fr > 0 ? fr : targetRate;
  const reduceFactor = sourceRate % targetRate === 0 ? sourceRate / targetRate : 1;
  return {
    reduceFactor,
    msPerFrame: 1000 / (sourceRate / reduceFactor),
    framesCount: Math.ceil(frameCount / reduceFactor),
  };
}
