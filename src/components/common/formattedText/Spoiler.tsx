/*
 * Hides text until it is pressed, and then reveals it along with the other spoilers of the same
 * container. Each mounted spoiler registers a function in a map shared by the whole module, and a
 * press calls all functions under its container id. A second shared value counts the animated
 * spoilers, so that the limit applies across containers.
 */
import Vexel, {
  memo,
  type ObserveFn,
  useDeferredEffect,
  useIntersectionFlag,
  usePersistentRef,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { makeBemClassBuilder } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { NoneToVoid } from '../../../shared/schedulers';
import { makePressable } from '../helpers/makePressable';
import './Spoiler.scss';

type OwnProps = {
  children: VexelNode;
  /** All spoilers of a container open together. Without a container, a spoiler can't be opened. */
  containerId?: string;
  observeIntersection?: ObserveFn;
  /** Called when the user reveals this spoiler, which also reveals the others of the container. */
  onOpen?: NoneToVoid;
};

/** Each animated spoiler is painted several times per second. Too many of them would block the page. */
const MAX_ANIMATED = 20;

const buildClassName = makeBemClassBuilder('Spoiler');
const spoilerRevealersByContainer = new Map<string, Set<NoneToVoid>>();
let animatedCount = 0;

const Spoiler = ({ children, containerId, observeIntersection, onOpen }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLSpanElement>();
  // Held by each spoiler, so one that is mounted after the others were opened starts concealed.
  const [isRevealed, setIsRevealed] = useState(false);
  const [isAnimated, setIsAnimated] = useState(false);
  const isConcealed = !isRevealed;
  const isInSight = useIntersectionFlag(ref, observeIntersection);

  // The function returned by addRevealer serves as the cleanup, so a spoiler leaves the map when
  // it is unmounted or its container changes.
  useDeferredEffect(
    () => (containerId ? addRevealer(containerId, () => setIsRevealed(true)) : undefined),
    [containerId],
  );

  useDeferredEffect(() => {
    // With 20 spoilers already animated, the next one stays still. The count is no dependency, so
    // a place that becomes free is only noticed when this effect runs again, for example after
    // scrolling.
    const canMove = Boolean(containerId) && isConcealed && isInSight && animatedCount < MAX_ANIMATED;
    setIsAnimated(canMove);
    if (!canMove) return undefined;
    animatedCount++;
    // Only a spoiler that raised the count gets this cleanup. It runs on revealing, on leaving the
    // view and on unmounting, which keeps the count balanced.
    return () => {
      animatedCount--;
    };
  }, [containerId, isConcealed, isInSight]);

  // Attached only if there is a containerId, which the assertion below relies on. The event is
  // stopped so that the press doesn't also act on elements around the spoiler.
  function revealAll(event: Event) {
    event.preventDefault();
    event.stopPropagation();
    for (const reveal of spoilerRevealersByContainer.get(containerId!) ?? []) reveal();
    onOpen?.();
  }

  return (
    <span
      ref={ref}
      className={buildClassName('&', isConcealed && 'concealed', isConcealed && isAnimated && 'animated')}
      data-entity-type={ApiMessageEntityTypes.Spoiler}
      {...(isConcealed && {
        role: 'img',
        'aria-label': translate('Spoiler'),
        ...(containerId ? makePressable(revealAll) : undefined),
      })}
    >
      <span className={buildClassName('content')} aria-hidden={isConcealed || undefined}>
        {children}
      </span>
    </span>
  );
};

function addRevealer(containerId: string, reveal: NoneToVoid) {
  const revealers = spoilerRevealersByContainer.get(containerId) ?? new Set();
  spoilerRevealersByContainer.set(containerId, revealers.add(reveal));

  return () => {
    revealers.delete(reveal);
    // The last spoiler to leave removes the entry, so the map doesn't grow with containers that
    // are gone.
    if (!revealers.size) spoilerRevealersByContainer.delete(containerId);
  };
}

export default memo(Spoiler);
