/*
 * Renders one row of a list, as a link or a plain element, and turns presses by mouse, touch or
 * keyboard into one action. A mouse acts on `mousedown` and a coarse pointer on `click`; both lead
 * to `act`, as does a press by key. A row without `onClick` but with `contextActions` opens its
 * menu instead when pressed by mouse or key. The menu is mounted as long as the context menu
 * trigger holds a position. An optional small button beside the main part runs its own handler or
 * opens the same menu.
 */
import Vexel, {
  HAS_COARSE_POINTER,
  PointerButton,
  queueMeasureTask,
  type Ref,
  useContextMenuTrigger,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import Button from '../Button';
import { isPointerPress, openMenuAt } from '../helpers/openMenuAt';
import { makePressKeyHandler } from '../helpers/pressKey';
import Icon from '../Icon';
import ContextActionsMenu from '../menus/ContextActionsMenu';
import type { ContextMenuAction } from '../menus/contextActions';
import RippleEffect from '../RippleEffect';
import './ListItem.scss';

export type { ContextMenuAction };

export type ListItemProps<ClickArg = unknown> = {
  ref?: Ref<HTMLDivElement | undefined>;
  buttonRef?: Ref<HTMLDivElement | HTMLAnchorElement | undefined> | Ref<HTMLDivElement | undefined>;
  icon?: IconName;
  iconClassName?: string;
  leftElement?: VexelNode;
  buttonClassName?: string;
  menuBubbleClassName?: string;
  /** Icon of the small button at the end of the row. */
  secondaryIcon?: IconName;
  secondaryIconLabel?: string;
  rightElement?: VexelNode;
  className?: string;
  style?: string;
  children?: VexelNode;
  disabled?: boolean;
  /**
   * Lets a disabled row still be pressed. It keeps its `disabled` class and `aria-disabled`, and
   * shows no ripple.
   */
  allowDisabledClick?: boolean;
  ripple?: boolean;
  narrow?: boolean;
  /**
   * Takes away the row's own press, key and menu handlers, but not its role or its place in the
   * tab order. The small button keeps its handlers.
   */
  inactive?: boolean;
  /** Makes the row a checkbox for screen readers. The visible check mark is part of the row's content. */
  isChecked?: boolean;
  /** Whether the chat or screen that the row leads to is open. The class name sets the row's look. */
  isCurrent?: boolean;
  /** The row is an option for the text field that has the focus. If true, Enter chooses it there. */
  focus?: boolean;
  destructive?: boolean;
  multiline?: boolean;
  /** The row only shows something and has no action, so its text can be selected. */
  isStatic?: boolean;
  /**
   * Leave this undefined when there are no actions. An empty array counts as present, so the row
   * would offer a menu with nothing in it.
   */
  contextActions?: ContextMenuAction[];
  href?: string;
  /** Passed to `onClick`. */
  clickArg?: ClickArg;
  onMouseDown?: (event: MouseEvent) => void;
  /**
   * The event is a `mousedown`, a `click` or a `keydown`, depending on how the row was pressed.
   */
  onClick?: (event: PressEvent, clickArg: ClickArg) => void;
  /**
   * Replaces the handler that opens the row's menu on the `contextmenu` event of the main part.
   * The small button keeps its own.
   */
  onContextMenu?: (event: MouseEvent) => void;
  onSecondaryIconClick?: (event: MouseEvent) => void;
  onDragEnter?: (event: DragEvent) => void;
};

type PressEvent = MouseEvent | KeyboardEvent;

/**
 * The comma after `ClickArg` tells the parser that this is a type parameter and not a JSX tag.
 */
const ListItem = <ClickArg,>({
  ref,
  buttonRef,
  icon,
  iconClassName,
  leftElement,
  buttonClassName,
  menuBubbleClassName,
  secondaryIcon,
  secondaryIconLabel,
  rightElement,
  className,
  style,
  children,
  disabled,
  allowDisabledClick,
  ripple,
  narrow,
  inactive,
  isChecked,
  isCurrent,
  focus,
  destructive,
  multiline,
  isStatic,
  contextActions,
  href,
  clickArg,
  onMouseDown,
  onClick,
  onContextMenu,
  onSecondaryIconClick,
  onDragEnter,
}: ListItemProps<ClickArg>) => {
  const translate = useTranslateFunction();
  const ownRef = usePersistentRef<HTMLDivElement>();
  const rowRef = ref ?? ownRef;
  const [isTouched, setIsTouched] = useState(false);

  const menuTrigger = useContextMenuTrigger(rowRef, !contextActions);
  const { contextMenuPosition, handleBeforeContextMenu, handleContextMenu } = menuTrigger;

  const canPress = !disabled || allowDisabledClick;

  const act = useStableCallback((event: PressEvent) => {
    if (!onClick || !canPress) return;

    if (href) {
      // The browser itself opens the link in a new tab or window, or saves the page.
      if (event instanceof MouseEvent && isForBrowser(event)) return;
      // Cancelling a `mousedown` does not cancel the click that follows it, so links also need
      // `preventPlainClick`.
      event.preventDefault();
    }
    // The cast covers rows without `clickArg`, whose callback gets undefined for it.
    onClick(event, clickArg as ClickArg);

    // `pointerup` comes before `click` and has already removed the touched look, so it is set
    // again here and removed in a queued measure task.
    if (HAS_COARSE_POINTER && !ripple) {
      setIsTouched(true);
      queueMeasureTask(() => setIsTouched(false));
    }
  });

  // The row shows the touch before its click, since opening a chat keeps the page busy for a moment.
  const handleTouch = useStableCallback(() => setIsTouched(Boolean(onClick && canPress)));
  // Also runs on `pointercancel`, which the browser sends when it takes over the touch for
  // scrolling. Without that, the row would stay highlighted.
  const handleTouchEnd = useStableCallback(() => setIsTouched(false));

  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    // This runs ahead of `handleContextMenu` in both cases. After a secondary press, that handler
    // follows with the browser's `contextmenu` event; on a row without `onClick`, a main press
    // calls it below.
    if (contextActions && (event.button === PointerButton.Secondary || !onClick)) handleBeforeContextMenu(event);
    if (event.button !== PointerButton.Main) return;

    if (onClick) act(event);
    else handleContextMenu(event);
  });

  // Keeps the browser from following the link. The row opens the chat or page itself, or a control inside the row
  // handles the click.
  const preventPlainClick = useStableCallback((event: MouseEvent) => {
    if (!isForBrowser(event)) event.preventDefault();
  });

  const handlePressKey = useStableCallback((event: KeyboardEvent) => {
    // A key press has no point on the screen, so the menu opens at the element that has the focus.
    if (onClick) act(event);
    else openMenuAt(event.target as HTMLElement);
  });

  const handleSecondaryIconClick = useStableCallback((event: MouseEvent) => {
    // When the button has nothing to do, the event is not stopped, so outer handlers still receive
    // it.
    if (!canPress || (!onSecondaryIconClick && !contextActions)) return;
    event.stopPropagation();
    // The caller's handler wins over the menu. Without one, a press by pointer opens the menu from
    // the event, and other presses open it at the target element.
    if (onSecondaryIconClick) onSecondaryIconClick(event);
    else if (isPointerPress(event)) handleContextMenu(event);
    else openMenuAt(event.target as HTMLElement);
  });

  const isActive = !inactive;
  const canShowTouch = isActive && HAS_COARSE_POINTER && !ripple;
  // `onMouseDown` and `onClick` are never both set, so one press cannot act twice. On touch
  // screens the row waits for the click, since a touch that turns into scrolling does not produce
  // one. The role depends on which props are defined, not on their values: `focus={false}`
  // together with `isChecked` gives an option, and `isChecked={false}` alone gives a checkbox.
  const buttonProps = {
    className: joinClassNames('ListItem-button', isTouched && 'active', buttonClassName),
    ...(!isStatic && {
      role: focus !== undefined ? 'option' : isChecked === undefined ? 'button' : 'checkbox',
      tabIndex: 0,
      'aria-checked': isChecked,
      'aria-selected': focus,
      'aria-current': isCurrent || undefined,
      'aria-disabled': disabled || undefined,
    }),
    onMouseDown: isActive && !HAS_COARSE_POINTER ? handleMouseDown : undefined,
    onClick: isActive && HAS_COARSE_POINTER ? act : undefined,
    onPointerDown: canShowTouch ? handleTouch : undefined,
    onPointerUp: canShowTouch ? handleTouchEnd : undefined,
    onPointerCancel: canShowTouch ? handleTouchEnd : undefined,
    onClickCapture: href && onClick ? preventPlainClick : undefined,
    onKeyDown: isActive && (onClick || contextActions) ? makePressKeyHandler(handlePressKey) : undefined,
    onContextMenu: onContextMenu ?? (isActive && contextActions ? handleContextMenu : undefined),
  };

  const content = (
    <>
      {leftElement}
      {icon && <Icon name={icon} className={iconClassName} />}
      {multiline ? <div className="multiline-item">{children}</div> : children}
      {ripple && !disabled && !inactive && <RippleEffect />}
      {rightElement}
    </>
  );

  // The small button is a sibling of the main part, not a child, so a press on it does not bubble
  // into `act`.
  return (
    <div
      ref={rowRef}
      className={joinClassNames(
        'ListItem',
        className,
        isStatic && 'allow-selection',
        ripple && 'has-ripple',
        narrow && 'narrow',
        disabled && 'disabled',
        allowDisabledClick && 'click-allowed',
        inactive && 'inactive',
        contextMenuPosition && 'has-menu-open',
        focus && 'focus',
        destructive && 'destructive',
        multiline && 'multiline',
        isStatic && 'is-static',
        secondaryIcon && 'with-secondary-icon',
      )}
      dir={translate.isRtl ? 'rtl' : undefined}
      style={style}
      onMouseDown={onMouseDown}
      onDragEnter={onDragEnter}
    >
      {href ? (
        <a ref={buttonRef as Ref<HTMLAnchorElement | undefined>} href={href} {...buttonProps}>
          {content}
        </a>
      ) : (
        <div ref={buttonRef as Ref<HTMLDivElement | undefined>} {...buttonProps}>
          {content}
        </div>
      )}
      {secondaryIcon && (
        <Button
          className="secondary-icon"
          round
          color="translucent"
          size="smaller"
          ariaLabel={secondaryIconLabel}
          onClick={handleSecondaryIconClick}
          onContextMenu={contextActions && handleContextMenu}
        >
          <Icon name={secondaryIcon} />
        </Button>
      )}
      {contextActions && contextMenuPosition && (
        <ContextActionsMenu
          actions={contextActions}
          triggerRef={rowRef}
          trigger={menuTrigger}
          rootSelector=".custom-scroll"
          ariaLabel={translate('More actions')}
          className="ListItem-context-menu with-menu-transitions"
          bubbleClassName={menuBubbleClassName}
        />
      )}
    </div>
  );
};

/**
 * The auxiliary button counts with or without keys, the main button only with Ctrl, Meta or Shift.
 * So a main press with Shift gives true, and a secondary press with Ctrl gives false.
 */
function isForBrowser({ button, ctrlKey, metaKey, shiftKey }: MouseEvent) {
  return button === PointerButton.Auxiliary || (button === PointerButton.Main && (ctrlKey || metaKey || shiftKey));
}

export default ListItem;
