/*
 * Keeps contents by key, renders a node for each key and switches between them with classes or
 * inline transforms. Rendering compares `activeKey` with the key recorded by the last effect; the
 * effect then records the new one, finds the old and new slides by their place among the child
 * nodes, and starts the animation. When that ends, a queued write puts the slides in their final
 * state, fits the height and drops old contents if asked. The mutable state lives in refs, and a
 * running number for each switch keeps late callbacks of an earlier switch from touching a newer
 * one.
 */
import Vexel, {
  finishSwipeTransition,
  forceReflow,
  onAnimationFinished,
  onTransitionFinished,
  queueMutateTask,
  queueReflowTask,
  type Ref,
  setKeptStyles,
  startHeavyAnimation,
  toggleKeptClass,
  useDeferredEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useRerender,
  type VexelNode,
} from '../../framework';
import { getGlobal } from '../../global';
import { selectIsPageTransitionEnabled } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import './Transition.scss';

/**
 * These modes become instant when the page transition setting is off. The other animated names,
 * such as `fade`, ignore that setting.
 */
const PAGE_TRANSITIONS = [
  'slide',
  'slideRtl',
  'slideFade',
  'zoomFade',
  'slideLayers',
  'pushSlide',
  'reveal',
  'slideOptimized',
  'slideOptimizedRtl',
  'slideVertical',
  'slideVerticalFade',
] as const;

export type TransitionName = (typeof PAGE_TRANSITIONS)[number] | 'fade' | 'semiFade' | 'slideFadeAndroid' | 'none';

/**
 * Receives its own key as well as the active one, so one function can render both the old and the
 * new content during a switch.
 */
type RenderContent = (isActive: boolean, isFrom: boolean, key: number, activeKey: number) => VexelNode;
type Content = VexelNode | RenderContent;

export type TransitionProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  /** Says which content is shown. A change of it is what animates. */
  activeKey: number;
  /** Content that will come next and is rendered already, hidden. */
  nextKey?: number;
  name: TransitionName;
  /** By default a smaller key lies before a greater one. -1 always goes back, other numbers always forwards. */
  direction?: 'auto' | 'inverse' | number;
  /** Gives each key from 0 on a place of its own, where its content stays. */
  renderCount?: number;
  shouldRestoreHeight?: boolean;
  /** Drops old content after each switch, except for one key, or only that of one key. */
  shouldCleanup?: boolean;
  cleanupExceptionKey?: number;
  cleanupOnlyKey?: number;
  shouldWrap?: boolean;
  wrapExceptionKey?: number;
  id?: string;
  className?: string;
  slideClassName?: string;
  /** Lets the finger that swipes back hold the animation. */
  withSwipeControl?: boolean;
  /** Neither is called for a switch without animation. */
  onStart?: () => void;
  onStop?: () => void;
  children: Content;
};

const SLIDE = 'Transition_slide';
const ACTIVE = `${SLIDE}-active`;
const FROM = `${SLIDE}-from`;
const TO = `${SLIDE}-to`;
const INACTIVE = `${SLIDE}-inactive`;

const END_TIMEOUT_MS = 1000;
const IN_PLACE = 'translate3d(0, 0, 0)';

/** Shows one content at a time and moves from one to the next. */
const Transition = ({
  ref,
  activeKey,
  nextKey,
  name,
  direction = 'auto',
  renderCount,
  shouldRestoreHeight,
  shouldCleanup,
  cleanupExceptionKey,
  cleanupOnlyKey,
  shouldWrap,
  wrapExceptionKey,
  id,
  className,
  slideClassName,
  withSwipeControl,
  onStart,
  onStop,
  children,
}: TransitionProps) => {
  const ownRef = usePersistentRef<HTMLDivElement>();
  const containerRef = ref ?? ownRef;
  // Holds the last children of each key, because the parent passes only the current ones while the
  // old content must stay rendered until it has moved out.
  const contentsRef = usePersistentRef<ReadonlyMap<number, Content>>(new Map());
  const stateRef = usePersistentRef<SwitchState>({ switchCount: 0, isAnimating: false, shouldSkipNext: false });
  const rerender = useRerender();

  // Still the previous key here, because the effect below records the new one only after this
  // render.
  const { shownKey } = stateRef.current;
  const hasKeyChanged = shownKey !== undefined && shownKey !== activeKey;
  const hasSlots = renderCount !== undefined;
  // With `auto`, going from 3 to 1 is backwards; with `inverse`, going from 1 to 3 is. A direction
  // of -1 also holds for renders without a change of key.
  const isBackwards =
    direction === -1 ||
    (hasKeyChanged && (direction === 'auto' ? shownKey > activeKey : direction === 'inverse' && shownKey < activeKey));
  const isInstant =
    name === 'none' ||
    ((PAGE_TRANSITIONS as readonly string[]).includes(name) && !selectIsPageTransitionEnabled(getGlobal()));

  const contents = new Map(contentsRef.current);
  // Without fixed places, only the content being left survives a new switch, so keys from earlier
  // switches do not pile up. With fixed places they stay, since each key has its own node.
  if (hasKeyChanged && !hasSlots) {
    for (const key of contents.keys()) if (key !== shownKey) contents.delete(key);
  }
  contents.set(activeKey, children);
  // The same children are stored for the coming key. If they are a function, it is called with
  // that key and can render different content.
  if (nextKey) contents.set(nextKey, children);
  contentsRef.current = contents;

  // This order must match the order of the child nodes, because the effect uses an index in `keys`
  // to find a slide. The sort is numeric, so 2 comes before 10.
  const keys = hasSlots
    ? Array.from({ length: renderCount }, (_, key) => key)
    : Array.from(contents.keys()).sort((a, b) => a - b);

  useMutatePhaseEffect(() => {
    const container = containerRef.current!;
    const state = stateRef.current;
    // Recorded before any of the early returns, so the next render compares with this key even if
    // nothing could be animated.
    state.shownKey = activeKey;

    const { childNodes } = container;
    const slides = Array.from(container.children) as HTMLElement[];
    if (!childNodes.length) return;

    // A slide that is as high as its content can tell the height that the container needs.
    const slideHeight = shouldRestoreHeight ? 'auto' : '';
    for (const slide of slides) {
      toggleKeptClass(slide, joinClassNames(SLIDE, slideClassName), true);
      if (slide.style.height !== slideHeight) setKeptStyles(slide, { height: slideHeight });
    }

    // A key that is not rendered has the index -1 and gives undefined, as does a text node. The
    // code below must therefore cope with either slide missing.
    const incoming = toElement(childNodes[keys.indexOf(activeKey)]);
    const outgoing = hasKeyChanged ? toElement(childNodes[keys.indexOf(shownKey)]) : undefined;
    const isOptimized = name === 'slideOptimized' || name === 'slideOptimizedRtl';

    // A rerender without a switch only refreshes the classes, for instance to hide a slide just
    // added for `nextKey`. During an animation it must leave them alone, or the moving slides
    // would jump to their end state.
    if (!hasKeyChanged) {
      if (state.isAnimating) return;
      if (!isOptimized) {
        markSlides(slides, { active: incoming });
      } else if (incoming) {
        toggleKeptClass(incoming, ACTIVE, true);
        placeSlide(incoming, IN_PLACE);
      }
      return;
    }

    // Callbacks keep this number and compare it with the current count before they write. If
    // switch 5 starts while 4 is moving, the end of 4 finds 5 and does nothing.
    const switchNumber = ++state.switchCount;

    function cleanUp() {
      if (!shouldCleanup) return;

      // With an exception key only that content is kept, with an only-key all but that one, and
      // with neither nothing is. The active content may be dropped as well, since the rerender
      // puts it back from `children`.
      contentsRef.current = new Map(
        Array.from(contentsRef.current).filter(([key]) =>
          cleanupExceptionKey !== undefined
            ? key === cleanupExceptionKey
            : cleanupOnlyKey !== undefined && key !== cleanupOnlyKey,
        ),
      );
      rerender();
    }

    // Marks the animation as running and returns the function that undoes this. Callers must call
    // that function once the slides are in place, otherwise later rerenders would keep skipping
    // the refresh of the classes.
    function begin(isModeBackwards: boolean) {
      state.isAnimating = true;
      const endHeavyAnimation = startHeavyAnimation();
      onStart?.();
      setModeClass(isModeBackwards);

      return () => {
        state.isAnimating = false;
        onStop?.();
        endHeavyAnimation();
      };
    }

    // The name of the class is remembered in the state, because the next switch may use another
    // mode or direction and has to remove exactly this one.
    function setModeClass(isModeBackwards: boolean) {
      if (state.modeClass) toggleKeptClass(container, state.modeClass, false);
      state.modeClass = `Transition-${name}${isModeBackwards ? 'Backwards' : ''}`;
      toggleKeptClass(container, state.modeClass, true);
    }

    /** What ends a switch does nothing when another one has begun since. */
    function finish(write: () => void) {
      // The height is read before the write is queued, so that measuring is not mixed with the
      // style changes made in the mutate task.
      const height = shouldRestoreHeight ? incoming?.clientHeight : undefined;

      queueMutateTask(() => {
        // An unmounted component has lost its state.
        if (stateRef.current?.switchCount !== switchNumber) return;
        write();
        if (height) fitHeight(container, height);
        cleanUp();
      });
    }

    if (isOptimized) {
      if (!incoming) return;
      // Slides left over from an interrupted switch are hidden first, so that no more than the old
      // and the new one are visible.
      for (const slide of slides) {
        if (slide !== incoming && slide !== outgoing) hideOptimized(slide);
      }

      if (isInstant) {
        setModeClass(isBackwards);
        if (outgoing) hideOptimized(outgoing);
        toggleKeptClass(incoming, ACTIVE, true);
        placeSlide(incoming, IN_PLACE);
        cleanUp();
        return;
      }

      // The right-to-left mode swaps the sides. Going forwards in it gives true, so `side` is -1:
      // the new slide comes from -100% and the old one leaves to 100%. Going backwards in it
      // cancels the swap.
      const isFlipped = isBackwards !== (name === 'slideOptimizedRtl');
      const end = begin(isFlipped);
      const side = isFlipped ? -1 : 1;
      if (outgoing) placeSlide(outgoing, IN_PLACE);
      placeSlide(incoming, `translate3d(${side * 100}%, 0, 0)`);

      // The start positions were set without a transition and need a reflow before the end
      // positions are written. Otherwise the browser would combine both and the slides would
      // appear in place without moving. As this happens later, the inner function first checks
      // that the switch is still the current one.
      queueReflowTask(() => {
        forceReflow(incoming);
        return () => {
          if (stateRef.current?.switchCount !== switchNumber) return;

          if (outgoing) {
            toggleKeptClass(outgoing, ACTIVE, false);
            placeSlide(outgoing, `translate3d(${-side * 100}%, 0, 0)`, true);
          }
          toggleKeptClass(incoming, ACTIVE, true);
          placeSlide(incoming, IN_PLACE, true);

          const handleEnd = () =>
            finish(() => {
              if (outgoing) hideOptimized(outgoing);
              end();
            });
          onTransitionFinished(incoming, handleEnd, END_TIMEOUT_MS);
        };
      });
      return;
    }

    // The skip flag holds for one switch and is cleared here. This path ends in the same classes
    // as an animation but never reaches `begin`, so neither callback is called.
    if (isInstant || state.shouldSkipNext) {
      state.shouldSkipNext = false;
      markSlides(slides, { active: incoming });
      cleanUp();
      return;
    }

    markSlides(slides, { from: outgoing, to: incoming });
    const end = begin(isBackwards);

    // The mode class read here is still the one set by this switch, because `finish` runs the
    // function only if no other switch has begun. It is removed together with the change of roles,
    // before `onStop` is called.
    const handleEnd = () =>
      finish(() => {
        toggleKeptClass(container, state.modeClass!, false);
        markSlides(slides, { active: incoming });
        end();
      });

    // In these modes only the upper slide moves, which is the old one on the way back.
    const isOutgoingWatched = isBackwards && (name === 'reveal' || name === 'slideFadeAndroid');
    const watched = isOutgoingWatched ? outgoing : incoming;
    // The new content may be a mere text, which gives no element to wait for. The switch has begun
    // by now, so it has to be ended in the same way as an animated one.
    if (!watched) {
      handleEnd();
    } else if (withSwipeControl && outgoing && incoming) {
      // No timeout is passed here, unlike below, because a finger may hold the animation for as
      // long as it likes. If the swipe is abandoned, the wait is cancelled and `end` is called
      // directly, without moving the roles or cleaning up; the next switch is then made without
      // animation.
      const stopWaiting = onAnimationFinished(watched, handleEnd);
      finishSwipeTransition(outgoing, incoming, () => {
        stopWaiting();
        state.shouldSkipNext = true;
        end();
      });
    } else {
      onAnimationFinished(watched, handleEnd, END_TIMEOUT_MS);
    }
  }, [
    activeKey,
    nextKey,
    shownKey,
    isBackwards,
    name,
    isInstant,
    onStart,
    onStop,
    renderCount,
    shouldRestoreHeight,
    shouldCleanup,
    cleanupExceptionKey,
    cleanupOnlyKey,
    slideClassName,
    withSwipeControl,
  ]);

  // Fits the container again when the content changes without a switch. While classes animate a
  // switch no slide is active, so the slide being left gives the height until `finish` sets that
  // of the new one.
  useDeferredEffect(() => {
    const container = containerRef.current;
    if (!shouldRestoreHeight || !container) return;

    const slide =
      container.querySelector<HTMLElement>(`:scope > .${ACTIVE}`) ??
      container.querySelector<HTMLElement>(`:scope > .${FROM}`);
    const height = slide?.clientHeight;
    // A height of 0 or a missing slide leaves the container as it was, so it does not collapse.
    if (height) queueMutateTask(() => fitHeight(container, height));
  }, [shouldRestoreHeight, children]);

  return (
    <div ref={containerRef} id={id} className={joinClassNames('Transition', className)} vexelFastList={!hasSlots}>
      {keys.map((key) => {
        const content = contents.get(key);
        // A key without content still takes its place among the nodes.
        const node = renderContent(content, key === activeKey, key === shownKey, key, activeKey) || <></>;
        // With fixed places wrapping is optional, and unwrapped content has to render exactly one
        // node. More or fewer would shift the nodes after it, and the effect would pick the wrong
        // slides.
        const isWrapped = hasSlots ? content && shouldWrap && key !== wrapExceptionKey : true;
        return isWrapped ? (
          <div key={key} vexelOrderKey={key}>
            {node}
          </div>
        ) : (
          node
        );
      })}
    </div>
  );
};

/**
 * Kept in a ref and changed in place, so that updating it does not cause a render.
 */
type SwitchState = {
  /** What the page shows, or moves to. */
  shownKey?: number;
  switchCount: number;
  isAnimating: boolean;
  /** After an abandoned swipe the old screen stands in its place already. */
  shouldSkipNext: boolean;
  modeClass?: string;
};

function renderContent(content: Content, ...args: Parameters<RenderContent>) {
  return typeof content === 'function' ? content(...args) : content;
}

function toElement(node?: ChildNode) {
  return node instanceof HTMLElement ? node : undefined;
}

type SlideRoles = { active?: HTMLElement; from?: HTMLElement; to?: HTMLElement };

/**
 * Sets or removes all four classes on each slide, so nothing remains from an earlier role. A slide
 * without a role in this call becomes inactive.
 */
function markSlides(slides: HTMLElement[], { active, from, to }: SlideRoles) {
  for (const slide of slides) {
    toggleKeptClass(slide, ACTIVE, slide === active);
    toggleKeptClass(slide, FROM, slide === from);
    toggleKeptClass(slide, TO, slide === to);
    toggleKeptClass(slide, INACTIVE, slide !== active && slide !== from && slide !== to);
  }
}

/** Without an own transform the stylesheet shrinks the slide to nothing. */
function hideOptimized(slide: HTMLElement) {
  toggleKeptClass(slide, ACTIVE, false);
  placeSlide(slide, '');
}

/** Only the optimized modes place their slides themselves. */
function placeSlide(slide: HTMLElement, transform: string, withTransition = false) {
  // An empty transition leaves the timing to the stylesheet, while `none` makes the slide jump.
  // The height is passed on unchanged, as the effect may have set it to `auto`.
  setKeptStyles(slide, { transform, transition: withTransition ? '' : 'none', height: slide.style.height });
}

/**
 * Both are set because in a flex column a definite `flex-basis` takes precedence over the height.
 */
function fitHeight(container: HTMLElement, height: number) {
  setKeptStyles(container, { height: `${height}px`, 'flex-basis': `${height}px` });
}

export default Transition;
