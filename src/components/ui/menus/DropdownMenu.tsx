/*
 * Renders a control together with the menu that it opens and closes, and holds the open state. The
 * control gets `toggle` and `close` through its props, so it can be anything that calls them. The
 * menu closes through the same `close`, which keeps the state and the caller's `onClose` in step.
 * While the menu is open and the focus is still outside it, the wrapper handles the down arrow and
 * Tab keys.
 */
import Vexel, { usePersistentRef, useState, useTranslateFunction, type VexelNode } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import type { IconName } from '../../../shared/types';
import type { ButtonProps } from '../Button';
import { focusFirstMenuItem, letTabPass } from '../focus/menuFocus';
import IconButton from '../IconButton';
import Menu from './Menu';
import './DropdownMenu.scss';

export type DropdownTriggerProps = { onTrigger: () => void; onClose: () => void; isOpen?: boolean };

type DropdownMenuProps = {
  /** Renders the control that opens the menu. */
  trigger?: (props: DropdownTriggerProps) => VexelNode;
  id?: string;
  role?: 'menu' | 'listbox';
  /**
   * Given to both the wrapper and the menu inside it, so styles for this class have to allow for
   * both.
   */
  className?: string;
  /** The menu's name for screen readers. */
  ariaLabel?: string;
  children?: VexelNode;
  transformOriginX?: number;
  transformOriginY?: number;
  positionX?: 'left' | 'right';
  positionY?: 'top' | 'bottom';
  footer?: string;
  /**
   * Shows the menu without a transition, whatever the inner state is. It does not change that
   * state, so the trigger does not get `isOpen` as true from it, and `close` cannot hide the menu.
   */
  forceOpen?: boolean;
  onOpen?: () => void;
  onClose?: () => void;
  /**
   * Attached to the wrapper, so it also receives transitions that bubble up from the control.
   * `onHide` is the callback for the end of the closing animation.
   */
  onTransitionEnd?: () => void;
  onMouseEnterBackdrop?: (event: MouseEvent) => void;
  onHide?: () => void;
};

const renderDefaultTrigger = (props: DropdownTriggerProps) => <DropdownTrigger {...props} />;

const DropdownMenu = ({
  trigger = renderDefaultTrigger,
  id,
  role,
  className,
  ariaLabel,
  children,
  transformOriginX,
  transformOriginY,
  positionX = 'left',
  positionY = 'top',
  footer,
  forceOpen,
  onOpen,
  onClose,
  onTransitionEnd,
  onMouseEnterBackdrop,
  onHide,
}: DropdownMenuProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  const bubbleRef = usePersistentRef<HTMLDivElement>();
  const [isOpen, setIsOpen] = useState(false);

  function toggle() {
    // The setter does not change `isOpen` within this render, so the checks below still see the
    // state before the press.
    setIsOpen(!isOpen);
    if (isOpen) onClose?.();
    else onOpen?.();
  }

  // Calls `onClose` even if the inner state was already closed, as can happen under `forceOpen`.
  function close() {
    setIsOpen(false);
    onClose?.();
  }

  function handleKeyDown(event: KeyboardEvent) {
    const bubble = bubbleRef.current;
    // Once the focus is inside the bubble, this handler leaves the keys alone.
    if (!isOpen || !bubble || bubble.contains(document.activeElement)) return;
    if (event.key === 'ArrowDown') {
      // Keeps the arrow key from scrolling the page as well.
      event.preventDefault();
      focusFirstMenuItem(bubble);
    } else if (event.key === 'Tab') {
      // Tab is not cancelled here, and `letTabPass` gets the bubble before `close` changes the
      // state.
      letTabPass(bubble);
      close();
    }
  }

  return (
    <div
      ref={rootRef}
      className={joinClassNames('DropdownMenu', className)}
      onKeyDown={handleKeyDown}
      onTransitionEnd={onTransitionEnd}
    >
      {trigger({ onTrigger: toggle, onClose: close, isOpen })}
      <Menu
        ref={bubbleRef}
        containerRef={rootRef}
        isOpen={isOpen || Boolean(forceOpen)}
        id={id}
        role={role}
        className={className}
        ariaLabel={ariaLabel ?? translate('More actions')}
        transformOriginX={transformOriginX}
        transformOriginY={transformOriginY}
        positionX={positionX}
        positionY={positionY}
        footer={footer}
        autoClose
        shouldSkipTransition={forceOpen}
        onClose={close}
        onCloseAnimationEnd={onHide}
        onMouseEnterBackdrop={onMouseEnterBackdrop}
      >
        {children}
      </Menu>
    </div>
  );
};

/**
 * A custom `trigger` can return `DropdownTrigger` with these extra props when only the icon,
 * colour or label should differ.
 */
type TriggerProps = DropdownTriggerProps &
  Pick<ButtonProps, 'color' | 'ariaLabel' | 'disabled' | 'ripple'> & { icon?: IconName };

/** The default control of a `DropdownMenu`: a round button. */
export const DropdownTrigger = ({
  color = 'translucent',
  ariaLabel,
  icon = 'more',
  disabled,
  ripple,
  isOpen,
  onTrigger,
}: TriggerProps) => {
  const translate = useTranslateFunction();

  return (
    <IconButton
      icon={icon}
      color={color}
      className={isOpen ? 'active' : undefined}
      ariaLabel={ariaLabel ?? translate('More actions')}
      disabled={disabled}
      ripple={ripple}
      hasPopup
      isExpanded={isOpen}
      onClick={onTrigger}
    />
  );
};

export default DropdownMenu;
