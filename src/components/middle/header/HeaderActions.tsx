/*
 * Renders the buttons at the end of the chat header, the last of which opens a dropdown menu. The
 * wrapper at the bottom derives the flags from the global state, and the component combines them
 * with the layout: on mobile the gate, search and call buttons are left out, and for the topic
 * list of a forum the translation, gate, search and join request buttons. The menu gets the same
 * props that identify the message list.
 */
import Vexel, { memo, useBooleanState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isChatChannel } from '../../../global/helpers';
import {
  selectCanCall,
  selectChat,
  selectChatFullInfo,
  selectIsInSelectMode,
  selectPeerFullInfo,
  selectShouldTranslateChat,
} from '../../../global/selectors';
import type { MessageListEntry } from '../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import IconButton from '../../ui/IconButton';
import DropdownMenu, { DropdownTrigger, type DropdownTriggerProps } from '../../ui/menus/DropdownMenu';
import ChatGateButton from '../footer/ChatGateButton';
import { type ChatGate, selectChatGate } from '../footer/chatGate';
import JoinRequestsButton from './JoinRequestsButton';
import HeaderMenuContainer from './menu/HeaderMenuContainer';
import TranslationMenu from './menu/TranslationMenu';
import SearchButton from './SearchButton';
import './HeaderActions.scss';

type OwnProps = MessageListEntry & {
  isMobile?: boolean;
  /** The buttons belong to the topic list of a forum. */
  isForForum?: boolean;
};

type StateProps = {
  isAvailable: boolean;
  gate?: ChatGate;
  canTranslate?: boolean;
  canSearch?: boolean;
  canCall?: boolean;
  pendingJoinRequests?: number;
  isChannel?: boolean;
};

/**
 * What remains in `menuProps` are the own props, which go to the menu as they are. A new field of
 * `StateProps` has to be taken out by name here, or it would reach the menu too.
 */
const HeaderActions = ({
  isAvailable,
  gate,
  canTranslate,
  canSearch,
  canCall,
  pendingJoinRequests,
  isChannel = false,
  ...menuProps
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { chatId, isMobile, isForForum } = menuProps;
  // The contents of the menu are mounted from `onOpen` to `onHide`, so a closed menu has no
  // contents to keep up to date.
  const [isMenuShown, showMenu, hideMenu] = useBooleanState();

  const renderTrigger = (props: DropdownTriggerProps) => <DropdownTrigger {...props} disabled={!isAvailable} />;

  // The join requests use a ternary because a count of 0 with a plain `&&` would make the number
  // itself the child. The call button passes `chatId` as a user id, so `canCall` must be true just
  // for chats with a user.
  return (
    <div className="HeaderActions">
      {canTranslate && !isForForum && <TranslationMenu chatId={chatId} />}
      {gate && !isMobile && !isForForum && <ChatGateButton chatId={chatId} gate={gate} size="tiny" />}
      {canSearch && !isMobile && !isForForum && <SearchButton />}
      {canCall && !isMobile && (
        <IconButton
          icon="phone"
          ariaLabel={translate('Call')}
          onClick={() => getActions().requestMasterAndRequestCall({ userId: chatId })}
        />
      )}
      {pendingJoinRequests && !isForForum ? (
        <JoinRequestsButton isChannel={isChannel} count={pendingJoinRequests} />
      ) : undefined}
      <DropdownMenu
        trigger={renderTrigger}
        positionX={translate.isRtl ? 'left' : 'right'}
        onOpen={showMenu}
        onHide={hideMenu}
      >
        {isMenuShown && <HeaderMenuContainer {...menuProps} />}
      </DropdownMenu>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, type }): StateProps => {
    const chat = selectChat(global, chatId);
    // With the other fields left undefined, the conditions of the buttons are falsy, and a
    // disabled menu trigger is what remains.
    if (!chat || chat.isRestricted || selectIsInSelectMode(global)) return { isAvailable: false };
    // The count of requests is read for the main thread alone, so a topic or a list of pinned
    // messages shows no button for them.
    return {
      isAvailable: true,
      gate: selectChatGate(global, { chatId, threadId, type }),
      canTranslate:
        selectShouldTranslateChat(global, chatId) && !selectPeerFullInfo(global, chatId)?.isTranslationDisabled,
      canSearch: type === 'thread',
      canCall: selectCanCall(global, chatId),
      pendingJoinRequests:
        type === 'thread' && threadId === CHAT_MAIN_THREAD_ID
          ? selectChatFullInfo(global, chatId)?.requestsPending
          : undefined,
      isChannel: isChatChannel(chat),
    };
  })(HeaderActions),
);
