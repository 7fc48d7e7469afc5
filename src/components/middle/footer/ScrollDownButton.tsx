/*
 * Renders a round button with an icon, an unread count and, if a handler for it is given, a
 * context menu with one entry that marks everything as read. What a press does and when the button
 * is visible is up to the parent. The button remains in the page while hidden, so each way of
 * using it is switched off separately.
 */
import Vexel, { memo, useContextMenuTrigger, usePersistentRef, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import type { IconName } from '../../../shared/types';
import Button from '../../ui/Button';
import CounterBadge from '../../ui/counters/CounterBadge';
import Icon from '../../ui/Icon';
import Menu from '../../ui/menus/Menu';
import MenuItem from '../../ui/menus/MenuItem';

type OwnProps = {
  icon: IconName;
  ariaLabelLang: string;
  isShown: boolean;
  /**
   * Zero is treated like a missing count: the badge gets no text.
   */
  unreadCount?: number;
  className?: string;
  onClick: () => void;
  /** If set, a menu offers to mark all mentions or reactions as read. */
  onReadAll?: () => void;
};

/** A round button over the messages that leads to a place further down. */
const ScrollDownButton = ({ icon, ariaLabelLang, isShown, unreadCount, className, onClick, onReadAll }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  // The second argument turns the trigger off, both for a button without a menu and for one that
  // is hidden.
  const { isContextMenuOpen, handleContextMenu, handleContextMenuClose, handleContextMenuHide } = useContextMenuTrigger(
    ref,
    !onReadAll || !isShown,
  );

  // A hidden button has a tabIndex of -1 and no click handler, so it can be neither reached with
  // the Tab key nor pressed by accident. Its badge loses the text at the same moment.
  return (
    <div
      ref={ref}
      className={joinClassNames('ScrollDownButton', isShown && 'shown', className)}
      onContextMenu={onReadAll && handleContextMenu}
    >
      <Button
        round
        color="secondary"
        ariaLabel={translate(ariaLabelLang)}
        tabIndex={isShown ? 0 : -1}
        onClick={isShown ? onClick : undefined}
      >
        <Icon name={icon} />
      </Button>
      <CounterBadge text={isShown && unreadCount ? formatIntegerCompact(unreadCount) : undefined} />
      {onReadAll && (
        <Menu
          isOpen={isContextMenuOpen}
          positionX="right"
          positionY="bottom"
          autoClose
          ariaLabel={translate(ariaLabelLang)}
          onClose={handleContextMenuClose}
          onCloseAnimationEnd={handleContextMenuHide}
        >
          <MenuItem icon="readchats" onClick={onReadAll}>
            {translate('MarkAllAsRead')}
          </MenuItem>
        </Menu>
      )}
    </div>
  );
};

export default memo(ScrollDownButton);
