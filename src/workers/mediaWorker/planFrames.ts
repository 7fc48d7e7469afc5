import type { AnimationData } from './animationFile';

const FRAME_RATE = 60;
const LOW_PRIORITY_FRAME_RATE = 30;

/** Leaves out frames if the animation has at least twice as many as needed. The rest stays evenly spread. */
export function planFrames({ fr }: AnimationData, frameCount: number, isLowPriority: boolean) {
  const targetRate = isLowPriority ? LOW_PRIORITY_FRAME_RATE : FRAME_RATE;
  const sourceRate = typeof fr === 'number' && fr > 0 && fr < Number.POSITIVE_INFINITY ? fr : targetRate;
  const reduceFactor = Math.max(1, Math.floor(sourceRate / targetRate));
  return {
    reduceFactor,
    msPerFrame: 1000 / (sourceRate / reduceFactor),
    framesCount: Math.ceil(frameCount / reduceFactor),
  };
}
