// Changes the classes and styles of a transition's slides. Later renders of the component don't touch these.
import {
  finishSwipeTransition,
  forceReflow,
  onAnimationFinished,
  onTransitionFinished,
  queueMutateAfterMeasure,
  queueMutateTask,
  queueReflowTask,
  setKeptStyles,
  startHeavyAnimation,
  toggleKeptClass,
} from '../../../framework';

const SLIDE = 'Transition_slide';
const ACTIVE = `${SLIDE}-active`;
const FROM = `${SLIDE}-from`;
const TO = `${SLIDE}-to`;
const INACTIVE = `${SLIDE}-inactive`;

const END_TIMEOUT_MS = 1000;
const IN_PLACE = 'translate3d(0, 0, 0)';

/** The data that a `Transition` keeps between switches. */
export type SwitchState = {
  /** The key that is shown, or that the running switch leads to. */
  shownKey?: number;
  /** The number of the latest switch. If switches overlap, only the latest one may finish. */
  latestSwitch: number;
  isAnimating: boolean;
  /** Set after a cancelled swipe back: the old screen is already in place, so the next switch has no animation. */
  shouldSkipNext: boolean;
  modeClass?: string;
};

type SlideSwitch = {
  state: SwitchState;
  container: HTMLElement;
  incoming?: HTMLElement;
  outgoing?: HTMLElement;
  name: string;
  isBackwards: boolean;
  isInstant: boolean;
  withSwipeControl?: boolean;
  shouldRestoreHeight?: boolean;
  onStart?: () => void;
  onStop?: () => void;
  /** Runs after every switch, even without animation. */
  cleanUp: () => void;
};

export function prepareSlides(container: HTMLElement, slideClassName?: string, shouldRestoreHeight?: boolean) {
  // If the height follows the content, the active slide determines the height of the container.
  const height = shouldRestoreHeight ? 'auto' : '';
  for (const slide of getSlides(container)) {
    toggleKeptClass(slide, slideClassName ? `${SLIDE} ${slideClassName}` : SLIDE, true);
    if (slide.style.height !== height) setKeptStyles(slide, { height });
  }
}

export function showWithoutSwitch(container: HTMLElement, active: HTMLElement | undefined, name: string) {
  if (isOptimized(name)) showInPlace(active);
  else markSlides(container, { active });
}

export function switchSlides(change: SlideSwitch) {
  const { state, container, incoming, name, isInstant, cleanUp } = change;
  const shouldSkip = isInstant || state.shouldSkipNext || isHidden(container);
  state.latestSwitch++;
  state.shouldSkipNext = false;
  letKeyboardFollow(change);

  if (isOptimized(name)) {
    for (const slide of getSlides(container)) if (slide !== incoming && slide !== change.outgoing) hideInPlace(slide);
    if (!shouldSkip) {
      moveByTransform(change);
      return;
    }
    setModeClass(change, getModeClass(name, change.isBackwards));
    hideInPlace(change.outgoing);
    showInPlace(incoming);
  } else {
    if (!shouldSkip) {
      moveByKeyframes(change);
      return;
    }
    setModeClass(change);
    markSlides(container, { active: incoming });
  }
  // If an animated switch was still running, it will never reach its end, which would reset this.
  state.isAnimating = false;
  cleanUp();
}

/** Lets the keyboard reach only the new slide, even while the old one is still visible. */
function letKeyboardFollow({ state, incoming, outgoing }: SlideSwitch) {
  if (incoming) incoming.inert = false;
  const number = state.latestSwitch;
  // By then, the new screen has taken the focus from the old one.
  queueMutateAfterMeasure(() => {
    if (outgoing && state.latestSwitch === number) outgoing.inert = true;
  });
}

/** Browsers don't animate what is hidden, so a switch there would never end. Safari can't tell before version 17.4. */
function isHidden(container: HTMLElement) {
  return container.checkVisibility?.({ visibilityProperty: true }) === false;
}

function moveByKeyframes(change: SlideSwitch) {
  const { state, container, incoming, outgoing, name, isBackwards, withSwipeControl } = change;
  markSlides(container, { from: outgoing, to: incoming });
  const end = begin(change, isBackwards);

  const finish = makeFinish(change, () => {
    setModeClass(change);
    markSlides(container, { active: incoming });
    end();
  });

  // When these modes go back, only the upper slide moves, which is the old one.
  const isOutgoingWatched = isBackwards && (name === 'reveal' || name === 'slideFadeAndroid');
  const watched = isOutgoingWatched ? outgoing : incoming;
  if (!watched) {
    finish();
  } else if (withSwipeControl && outgoing && incoming) {
    const stopWaiting = onAnimationFinished(watched, finish);
    finishSwipeTransition(outgoing, incoming, () => {
      stopWaiting();
      state.shouldSkipNext = true;
      end();
    });
  } else {
    onAnimationFinished(watched, finish, END_TIMEOUT_MS);
  }
}

function moveByTransform(change: SlideSwitch) {
  const { state, incoming, outgoing, name } = change;
  if (!incoming) return;

  const isBackwards = change.isBackwards !== (name === 'slideOptimizedRtl');
  const start = isBackwards ? -100 : 100;
  const number = state.latestSwitch;
  const end = begin(change, isBackwards);
  placeSlide(outgoing, IN_PLACE);
  placeSlide(incoming, `translate3d(${start}%, 0, 0)`);

  queueReflowTask(() => {
    forceReflow(incoming);
    return () => {
      if (state.latestSwitch !== number) return;

      if (outgoing) toggleKeptClass(outgoing, ACTIVE, false);
      placeSlide(outgoing, `translate3d(${-start}%, 0, 0)`, true);
      toggleKeptClass(incoming, ACTIVE, true);
      placeSlide(incoming, IN_PLACE, true);
      onTransitionFinished(
        incoming,
        makeFinish(change, () => {
          hideInPlace(outgoing);
          end();
        }),
        END_TIMEOUT_MS,
      );
    };
  });
}

function begin(change: SlideSwitch, isBackwards: boolean) {
  const { state, onStart, onStop } = change;
  state.isAnimating = true;
  const endHeavyAnimation = startHeavyAnimation();
  onStart?.();
  setModeClass(change, getModeClass(change.name, isBackwards));

  return () => {
    state.isAnimating = false;
    onStop?.();
    endHeavyAnimation();
  };
}

/** Returns a function that ends the switch. It does nothing if a newer switch has begun. */
function makeFinish({ state, container, incoming, shouldRestoreHeight, cleanUp }: SlideSwitch, write: () => void) {
  const number = state.latestSwitch;
  return () => {
    const height = shouldRestoreHeight ? incoming?.clientHeight : undefined;
    queueMutateTask(() => {
      if (state.latestSwitch !== number) return;
      write();
      if (height) setContainerHeight(container, height);
      cleanUp();
    });
  };
}

function getModeClass(name: string, isBackwards: boolean) {
  return `Transition-${name}${isBackwards ? 'Backwards' : ''}`;
}

function setModeClass({ state, container }: SlideSwitch, modeClass?: string) {
  if (state.modeClass) toggleKeptClass(container, state.modeClass, false);
  if (modeClass) toggleKeptClass(container, modeClass, true);
  state.modeClass = modeClass;
}

type SlideRoles = { active?: HTMLElement; from?: HTMLElement; to?: HTMLElement };

function markSlides(container: HTMLElement, { active, from, to }: SlideRoles) {
  for (const slide of getSlides(container)) {
    toggleKeptClass(slide, ACTIVE, slide === active);
    toggleKeptClass(slide, FROM, slide === from);
    toggleKeptClass(slide, TO, slide === to);
    toggleKeptClass(slide, INACTIVE, slide !== active && slide !== from && slide !== to);
  }
}

function showInPlace(slide?: HTMLElement) {
  if (slide) toggleKeptClass(slide, ACTIVE, true);
  placeSlide(slide, IN_PLACE);
}

/** Without a transform of its own, the stylesheet would scale the slide to nothing. */
function hideInPlace(slide?: HTMLElement) {
  if (slide) toggleKeptClass(slide, ACTIVE, false);
  placeSlide(slide, '');
}

function placeSlide(slide: HTMLElement | undefined, transform: string, withTransition = false) {
  if (!slide) return;
  const transition = withTransition ? '' : 'none';
  // Otherwise the Tab key would still reach controls in the hidden slide.
  const visibility = transform ? '' : 'hidden';
  setKeptStyles(slide, { transform, transition, visibility, height: slide.style.height });
}

/** While two slides are moving, the old one still determines the height. */
export function followSlideHeight(container: HTMLElement) {
  const slide =
    container.querySelector<HTMLElement>(`:scope > .${ACTIVE}`) ??
    container.querySelector<HTMLElement>(`:scope > .${FROM}`);
  const height = slide?.clientHeight;
  if (height) queueMutateTask(() => setContainerHeight(container, height));
}

function setContainerHeight(container: HTMLElement, height: number) {
  setKeptStyles(container, { height: `${height}px`, 'flex-basis': `${height}px` });
}

function getSlides(container: HTMLElement) {
  return Array.from(container.children) as HTMLElement[];
}

function isOptimized(name: string) {
  return name === 'slideOptimized' || name === 'slideOptimizedRtl';
}
