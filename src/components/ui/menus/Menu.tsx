import Vexel, {
  attachKeyHandlers,
  cancelEvent,
  HAS_BACKDROP_FILTER,
  memo,
  type Ref,
  startHeavyAnimation,
  useArrowKeyFocus,
  useDeferredEffect,
  useEffectWithPreviousDeps,
  useHistoryLayer,
  useLayoutFlags,
  useMutatePhaseEffect,
  useOpenCloseTransition,
  useOutsideMouseDown,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import {
  focusMenuFromKeyboard,
  focusMenuItemByKey,
  hasNextGroup,
  letTabPass,
  MENU_ITEM_SELECTOR,
} from '../focus/menuFocus';
import { useSecondPressGuard } from '../helpers/doubleClick';
import { freezeWhenClosed } from '../helpers/freezeWhenClosed';
import { preventMessageInputBlurWithBubbling } from '../helpers/preventMessageInputBlur';
import Portal from '../Portal';
import './Menu.scss';

type MenuProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  /** Presses outside of this element close the menu. By default, that is the menu's bubble. */
  containerRef?: Ref<HTMLElement | undefined>;
  isOpen: boolean;
  shouldCloseFast?: boolean;
  id?: string;
  className?: string;
  style?: string;
  bubbleClassName?: string;
  bubbleStyle?: string;
  /** A listbox offers values for a field, a menu offers actions. */
  role?: 'menu' | 'listbox';
  /** If one of the two labels is set, screen readers announce the menu with its role. */
  ariaLabel?: string;
  ariaLabelledBy?: string;
  children?: VexelNode;
  /** The point from which the bubble grows, in pixels. */
  transformOriginX?: number;
  transformOriginY?: number;
  positionX?: 'left' | 'right';
  positionY?: 'top' | 'bottom';
  /** Whether the menu closes when an item is chosen. */
  autoClose?: boolean;
  footer?: string;
  noCloseOnBackdrop?: boolean;
  backdropExcludedSelector?: string;
  noCompact?: boolean;
  shouldSkipTransition?: boolean;
  withPortal?: boolean;
  onClose?: () => void;
  onCloseAnimationEnd?: () => void;
  onMouseEnter?: (event: MouseEvent) => void;
  onMouseLeave?: (event: MouseEvent) => void;
  onMouseEnterBackdrop?: (event: MouseEvent) => void;
};

const ANIMATION_DURATION_MS = 200;

const Menu = ({
  ref,
  containerRef,
  isOpen,
  shouldCloseFast,
  id,
  className,
  style,
  bubbleClassName,
  bubbleStyle,
  role = 'menu',
  ariaLabel,
  ariaLabelledBy,
  children,
  transformOriginX,
  transformOriginY,
  positionX = 'left',
  positionY = 'top',
  autoClose,
  footer,
  noCloseOnBackdrop,
  backdropExcludedSelector,
  noCompact,
  shouldSkipTransition,
  withPortal,
  onClose,
  onCloseAnimationEnd,
  onMouseEnter,
  onMouseLeave,
  onMouseEnterBackdrop,
}: MenuProps) => {
  const ownRef = usePersistentRef<HTMLDivElement>();
  const bubbleRef = ref ?? ownRef;
  const { isTouchScreen } = useLayoutFlags();
  const close = useStableCallback(onClose);

  const { transitionClassNames } = useOpenCloseTransition(
    isOpen,
    onCloseAnimationEnd,
    shouldSkipTransition,
    'fast',
    shouldSkipTransition,
    undefined,
    shouldSkipTransition,
  );

  const handleTab = useStableCallback((event: KeyboardEvent) => {
    const bubble = bubbleRef.current!;
    if (hasNextGroup(bubble, event.shiftKey)) return false;

    const isInside = bubble.contains(document.activeElement);
    // A menu at the end of the page has nothing to tab to after it, and other menus may stand anywhere before their
    // button. So the focus returns to its old place.
    const isWayBack = withPortal || (isInside && event.shiftKey);
    if (isWayBack) event.preventDefault();
    else if (isInside) letTabPass(bubble);
    else return false;
    close();
    return isWayBack;
  });

  // The handlers are attached in the frame in which the menu opens. Otherwise the first key could reach the layer below.
  useMutatePhaseEffect(
    () => (isOpen && onClose ? attachKeyHandlers({ onEsc: () => close(), onTab: handleTab }) : undefined),
    [isOpen],
  );
  useSecondPressGuard(bubbleRef, isOpen);
  useHistoryLayer({ isActive: isOpen, onBack: close, shouldBeReplaced: true });
  useOutsideMouseDown(
    isOpen,
    containerRef ?? bubbleRef,
    noCloseOnBackdrop ? undefined : onClose,
    undefined,
    backdropExcludedSelector,
  );

  useEffectWithPreviousDeps(
    ([wasOpen]) => {
      if (isOpen || wasOpen) startHeavyAnimation(ANIMATION_DURATION_MS);
    },
    [isOpen],
  );

  const moveFocus = useArrowKeyFocus(bubbleRef, isOpen, autoClose ? close : undefined, MENU_ITEM_SELECTOR, true);
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (!focusMenuItemByKey(event, bubbleRef.current!)) moveFocus(event);
  });
  useDeferredEffect(() => (isOpen ? focusMenuFromKeyboard(bubbleRef.current) : undefined), [isOpen]);

  // A closed menu has no label, so that screen readers don't find an empty menu.
  const labelProps = isOpen &&
    (ariaLabel || ariaLabelledBy) && {
      role,
      'aria-label': ariaLabel,
      'aria-labelledby': ariaLabelledBy,
    };

  const menu = (
    <div
      id={id}
      className={joinClassNames(
        'Menu',
        !noCompact && !isTouchScreen && 'compact',
        !HAS_BACKDROP_FILTER && 'no-blur',
        withPortal && 'in-portal',
        className,
      )}
      style={style}
      {...labelProps}
      onKeyDown={isOpen ? handleKeyDown : undefined}
      onMouseEnter={onMouseEnter}
      onMouseLeave={isOpen ? onMouseLeave : undefined}
    >
      {isOpen && (
        <div
          className="backdrop"
          onMouseDown={preventMessageInputBlurWithBubbling}
          onMouseEnter={onMouseEnterBackdrop}
          // The press has already closed this menu. Some systems then open the browser's context menu as well.
          onContextMenu={cancelEvent}
        />
      )}
      {/* biome-ignore lint/a11y: clicks that the items don't cancel close the menu */}
      <div
        ref={bubbleRef}
        className={joinClassNames(
          'bubble menu-container custom-scroll',
          positionY,
          positionX,
          footer && 'with-footer',
          transitionClassNames,
          bubbleClassName,
          shouldCloseFast && 'close-fast',
        )}
        style={joinStyles(
          `transform-origin: ${toOrigin(transformOriginX, positionX)} ${toOrigin(transformOriginY, positionY)}`,
          bubbleStyle,
        )}
        onClick={autoClose ? close : undefined}
      >
        {children}
        {footer && <div className="footer">{footer}</div>}
      </div>
    </div>
  );

  return withPortal ? <Portal>{menu}</Portal> : menu;
};

function toOrigin(pixels: number | undefined, side: string) {
  return pixels === undefined ? side : `${pixels}px`;
}

export default memo(freezeWhenClosed(Menu));
