import { interpolate } from '../../shared/numbers';
import type { NoneToVoid, Scheduler } from '../../shared/schedulers';
import { queueMeasureTask } from '../domPhases';
import { type TimingFunction, timingFunctions } from './easing';

/** Does one step of an animation and tells whether another must follow. */
export type AnimationStep = () => boolean | undefined;
export type AnimationToken = { isCancelled: boolean };

// When `transitionend` fires, the last frames may not be on the screen yet.
const SETTLE_DELAY_MS = 50;

let currentToken: AnimationToken | undefined;

/** Steps on every tick of the scheduler, beginning with the next one. */
export function runAnimationLoop(step: AnimationStep, scheduler: Scheduler) {
  scheduler(() => {
    if (step()) runAnimationLoop(step, scheduler);
  });
}

/**
 * Runs the first step at once and the others on every tick. Without a `token`,
 * it cancels the previous animation without one.
 */
export function animateSingle(step: AnimationStep, scheduler: Scheduler, token?: AnimationToken): AnimationToken {
  let activeToken = token;
  if (!activeToken) {
    if (currentToken) currentToken.isCancelled = true;
    activeToken = { isCancelled: false };
    currentToken = activeToken;
  }

  if (!activeToken.isCancelled && step()) {
    scheduler(() => animateSingle(step, scheduler, activeToken));
  }
  return activeToken;
}

export function cancelSingleAnimation() {
  animateSingle(
    () => false,
    () => {},
  );
}

type AnimatedValue = number | readonly number[];

type ValueAnimation<Value extends AnimatedValue> = {
  timing?: TimingFunction;
  onUpdate: (value: Value) => void;
  /** In milliseconds. */
  duration: number;
  onEnd?: (isCancelled?: boolean) => void;
  from: Value;
  to: Value;
};

/** Moves a number, or several at once, from one value to another. Returns the function that cancels it. */
export function animateValue(animation: ValueAnimation<number>): NoneToVoid;
export function animateValue(animation: ValueAnimation<readonly number[]>): NoneToVoid;
export function animateValue<Value extends AnimatedValue>({
  timing = timingFunctions.linear,
  onUpdate,
  duration,
  onEnd,
  from,
  to,
}: ValueAnimation<Value>): NoneToVoid {
  const startedAt = performance.now();
  let isOver = false;

  function step() {
    if (isOver) return;

    const progress = duration > 0 ? Math.min((performance.now() - startedAt) / duration, 1) : 1;
    onUpdate(interpolateValue(from, to, timing(progress)));

    if (progress < 1) {
      queueMeasureTask(step);
    } else if (!isOver) {
      isOver = true;
      onEnd?.();
    }
  }

  step();

  return () => {
    if (isOver) return;
    isOver = true;
    onEnd?.(true);
  };
}

function interpolateValue<Value extends AnimatedValue>(from: Value, to: Value, ratio: number) {
  if (typeof from === 'number') return interpolate(from, to as number, ratio) as Value;
  return from.map((start, index) => interpolate(start, (to as readonly number[])[index], ratio)) as unknown as Value;
}

export function assignInlineStyles(element: HTMLElement, styles: Partial<CSSStyleDeclaration>) {
  Object.assign(element.style, styles);
}

export function onTransitionFinished(element: HTMLElement, callback: NoneToVoid, timeout?: number) {
  return onFinished('transitionend', element, callback, timeout);
}

export function onAnimationFinished(element: HTMLElement, callback: NoneToVoid, timeout?: number) {
  return onFinished('animationend', element, callback, timeout);
}

/** `detach` removes the listener, but a running time-out still calls back. */
function onFinished(
  eventName: 'transitionend' | 'animationend',
  element: HTMLElement,
  callback: NoneToVoid,
  timeout?: number,
) {
  let isDone = false;

  function detach() {
    element.removeEventListener(eventName, handleEnd);
  }

  function handleEnd(event: Event) {
    // `transitionend` bubbles, so the events of children arrive here too.
    if (event.target !== element) return;

    isDone = true;
    detach();
    setTimeout(callback, SETTLE_DELAY_MS);
  }

  element.addEventListener(eventName, handleEnd);

  if (timeout !== undefined) {
    setTimeout(() => {
      if (isDone) return;
      detach();
      callback();
    }, timeout);
  }

  return detach;
}
