/*
 * Shows a button with the avatar of the current sender, which opens a list of the others. Choosing
 * one only dispatches an action, and the button and the mark in the list follow the global state,
 * so no choice is stored here. Only whether the menu is open is local state. Senders that need
 * Premium are listed with a lock, and lead to a notification instead.
 */
import Vexel, {
  isMobileLayoutNow,
  memo,
  useBooleanState,
  useCloseOnMouseLeave,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectChat, selectIsCurrentUserPremium, selectPeer, selectSendAsPeer } from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';
import type { AppPeer, AppSendAsPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import FullNameTitle from '../../common/peers/FullNameTitle';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import Menu from '../../ui/menus/Menu';
import MenuItem from '../../ui/menus/MenuItem';
import './SendAsMenu.scss';

type OwnProps = {
  chatId: string;
  /** Closes other menus above the input. */
  onOpen: () => void;
};

/**
 * sendAsPeerIds is undefined until the senders are loaded, and is then treated as an empty list.
 */
type StateProps = { sendAsPeerIds?: AppSendAsPeer[]; chosenPeer?: AppPeer; isCurrentUserPremium: boolean };

/**
 * The time between taking the focus from the input and opening the menu.
 */
const KEYBOARD_CLOSE_MS = 100;

/** The menu in which the user chooses as whom they write in a group: as themselves or as one of their channels. */
const SendAsMenu = ({
  chatId,
  onOpen,
  sendAsPeerIds = [],
  chosenPeer,
  isCurrentUserPremium,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  const [isOpen, open, close] = useBooleanState();
  const [handleMouseEnter, handleMouseLeave, markMouseInside] = useCloseOnMouseLeave(isOpen, close);

  // Other menus are closed before this one opens, even if the opening itself has to wait for the
  // keyboard.
  const toggle = useStableCallback(() => {
    if (isOpen) {
      close();
      return;
    }
    onOpen();
    markMouseInside();
    const { activeElement } = document;
    // Only a focused editable element in the mobile layout is taken as a sign of an open keyboard.
    // In all other cases the menu opens at once.
    if (!isMobileLayoutNow() || !(activeElement instanceof HTMLElement && activeElement.isContentEditable)) {
      open();
      return;
    }
    // The menu opens after the keyboard has closed, since it would otherwise be placed too high.
    activeElement.blur();
    setTimeout(open, KEYBOARD_CLOSE_MS);
  });
  // Closes the menu if its list becomes empty. The effect depends on the length, since the default
  // [] is a new array on each render.
  useDeferredEffect(() => {
    if (!sendAsPeerIds.length) close();
  }, [sendAsPeerIds.length]);

  // A locked sender is never saved. The notification offers to open the Premium dialog, and the
  // current sender stays.
  function choose({ id, isPremium }: AppSendAsPeer) {
    if (isPremium && !isCurrentUserPremium) {
      getActions().showNotification({
        message: translate('SelectSendAsPeerPremiumHint'),
        action: { action: 'openPremiumModal', payload: {} },
        actionText: translate('Open'),
      });
      return;
    }
    getActions().saveDefaultSendAs({ chatId, sendAsId: id });
  }

  // Peers are read from the global state during rendering and aren't props, so a change to a
  // listed peer doesn't by itself render the menu again. A sender whose peer isn't known gets no
  // row.
  function renderItem(item: AppSendAsPeer) {
    const peer = selectPeer(getGlobal(), item.id);
    if (!peer) return undefined;

    const isChosen = item.id === chosenPeer?.id;
    const isLocked = item.isPremium && !isCurrentUserPremium;
    // Peers without this field, such as users, give undefined. A channel whose count is unknown is
    // shown with 0 subscribers.
    const membersCount = 'membersCount' in peer ? peer.membersCount : undefined;
    return (
      <MenuItem
        key={item.id}
        className="SendAsItem"
        customIcon={<Avatar size="small" peer={peer} className={isChosen ? 'selected' : undefined} />}
        onClick={() => choose(item)}
      >
        <div className="info">
          <FullNameTitle peer={peer} noFake />
          <span className="subtitle">
            {isUserId(item.id)
              ? translate('VoipGroupPersonalAccount')
              : translate('Subscribers', membersCount ?? 0, 'i')}
          </span>
        </div>
        {isLocked && <Icon name="lock-badge" className="send-as-icon-locked" />}
      </MenuItem>
    );
  }

  return (
    <div ref={rootRef} className="SendAsMenu" onMouseEnter={handleMouseEnter} onMouseLeave={handleMouseLeave}>
      <Button
        round
        color="translucent"
        className={isOpen ? 'activated' : undefined}
        ariaLabel={translate('SendMessageAsTitle')}
        hasPopup
        isExpanded={isOpen}
        onClick={toggle}
      >
        <Avatar size="tiny" peer={chosenPeer} />
      </Button>
      <Menu
        containerRef={rootRef}
        isOpen={isOpen}
        positionX={translate.isRtl ? 'right' : 'left'}
        positionY="bottom"
        autoClose
        noCompact
        ariaLabel={translate('SendMessageAsTitle')}
        onClose={close}
      >
        <div className="send-as-title">{translate('SendMessageAsTitle')}</div>
        {sendAsPeerIds.map(renderItem)}
      </Menu>
    </div>
  );
};

/**
 * If no sender is selected for the chat, the current user stands in, so the button shows their
 * avatar and their row is the marked one.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      sendAsPeerIds: selectChat(global, chatId)?.sendAsPeerIds,
      chosenPeer: selectSendAsPeer(global, chatId) ?? selectPeer(global, global.currentUserId!),
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
    }),
  )(SendAsMenu),
);
