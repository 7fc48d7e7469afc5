/*
 * Renders one entry of a menu, as a link if it has an `href` and otherwise as a `div` that acts
 * like a button. In the `div`, mouse and keyboard meet in `handleClick`, which either calls
 * `onClick` or cancels the event. An event that isn't cancelled bubbles on to the menu, which can
 * then close.
 */
import Vexel, {
  cancelEvent,
  useLayoutFlags,
  useStableCallback,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { IS_TEST } from '../../../shared/constants';
import type { IconName } from '../../../shared/types';
import { isPressKey } from '../helpers/pressKey';
import { preventMessageInputBlurWithBubbling } from '../helpers/preventMessageInputBlur';
import './MenuItem.scss';

type PressEvent = MouseEvent | KeyboardEvent;

type MenuItemProps<ClickArg = unknown> = {
  /**
   * `string & {}` admits any string but keeps the editor's suggestions for `IconName`.
   */
  icon?: IconName | (string & {});
  /** The icon is a character, such as an emoji, in place of an icon name. */
  isCharIcon?: boolean;
  /**
   * Takes the place of `icon` if both are set.
   */
  customIcon?: VexelNode;
  className?: string;
  children?: VexelNode;
  href?: string;
  download?: string;
  disabled?: boolean;
  /** Makes the item a value of a listbox, and tells whether it is selected. */
  isSelected?: boolean;
  /** Tells screen readers the state that a check mark or a switch in the item shows. */
  isChecked?: boolean;
  destructive?: boolean;
  ariaLabel?: string;
  /** Breaks a long text into several lines. */
  withWrap?: boolean;
  /** Passed to `onClick`. */
  clickArg?: ClickArg;
  onClick?: (event: PressEvent, clickArg: ClickArg) => void;
  onContextMenu?: (event: MouseEvent) => void;
};

const MenuItem = <ClickArg,>({
  icon,
  isCharIcon,
  customIcon,
  className,
  children,
  href,
  download,
  disabled,
  isSelected,
  isChecked,
  destructive,
  ariaLabel,
  withWrap,
  clickArg,
  onClick,
  onContextMenu,
}: MenuItemProps<ClickArg>) => {
  const translate = useTranslateFunction();
  const { isTouchScreen } = useLayoutFlags();

  const handleClick = useStableCallback((event: PressEvent) => {
    // An item without `onClick` is treated like a disabled one, so pressing it leaves the menu
    // open too.
    if (disabled || !onClick) {
      // A disabled item must not close the menu.
      cancelEvent(event);
      return;
    }
    onClick(event, clickArg as ClickArg);
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (!isPressKey(event)) return;
    // A key that is held down fires again and again. Only its first event may act.
    if (event.repeat) {
      cancelEvent(event);
      return;
    }
    // Stops only the browser's own action. The event must still bubble, or a menu with `autoClose`
    // would not close after a key press.
    event.preventDefault();
    handleClick(event);
  });

  const fullClassName = joinClassNames(
    'MenuItem',
    className,
    disabled && 'disabled',
    destructive && 'destructive',
    !isTouchScreen && 'compact',
    withWrap && 'wrap',
  );
  const dir = translate.isRtl ? 'rtl' : undefined;

  const content = (
    <>
      {!customIcon && icon && (
        <i
          className={isCharIcon ? 'icon icon-char' : `icon icon-${icon}`}
          data-char={isCharIcon ? icon : undefined}
          aria-hidden
        />
      )}
      {customIcon}
      {children}
    </>
  );

  if (href) {
    // Outside of tests, only an `href` written out with the origin of this page opens in the same
    // window.
    const isOwnPage = IS_TEST || href.startsWith(window.location.origin);
    return (
      <a
        className={fullClassName}
        role="menuitem"
        tabIndex={0}
        href={href}
        download={download}
        aria-label={ariaLabel}
        title={ariaLabel}
        dir={dir}
        rel="noopener noreferrer"
        target={isOwnPage ? '_self' : '_blank'}
        onClick={onClick as ((event: MouseEvent) => void) | undefined}
        onMouseDown={preventMessageInputBlurWithBubbling}
      >
        {content}
      </a>
    );
  }

  // What counts is whether a state is given, not its value: `isSelected={false}` still makes an
  // option. If both states are given, `isSelected` decides the role. An item that isn't disabled
  // gets no `aria-disabled` at all.
  const accessibility = {
    role: isSelected !== undefined ? 'option' : isChecked !== undefined ? 'menuitemcheckbox' : 'menuitem',
    tabIndex: 0,
    'aria-label': ariaLabel,
    'aria-selected': isSelected,
    'aria-checked': isChecked,
    'aria-disabled': disabled || undefined,
  };
  return (
    <div
      className={fullClassName}
      {...accessibility}
      title={ariaLabel}
      dir={dir}
      onClick={handleClick}
      onKeyDown={handleKeyDown}
      onMouseDown={preventMessageInputBlurWithBubbling}
      onContextMenu={onContextMenu}
    >
      {content}
    </div>
  );
};

export default MenuItem;
