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
  icon?: IconName | (string & {});
  /** The icon is a character, such as an emoji. */
  isCharIcon?: boolean;
  customIcon?: VexelNode;
  className?: string;
  children?: VexelNode;
  href?: string;
  download?: string;
  disabled?: boolean;
  /** Makes it one of the values of a listbox. */
  isSelected?: boolean;
  /** Tells screen readers what others see by a tick or a switch in the item. */
  isChecked?: boolean;
  destructive?: boolean;
  ariaLabel?: string;
  /** Lets a long text take several lines. */
  withWrap?: boolean;
  /** Handed back to `onClick`. */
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
    if (disabled || !onClick) {
      // The menu around it stays open.
      cancelEvent(event);
      return;
    }
    onClick(event, clickArg as ClickArg);
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (!isPressKey(event)) return;
    if (event.repeat) {
      cancelEvent(event);
      return;
    }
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
