/*
 * Lays out one open chat and connects the parts that depend on each other. The message list
 * reports through callbacks, the hooks pass these reports on, and the header and footer use them:
 * the pinned message is shared between list and header, the position in the list goes to the
 * footer. List and footer sit in the same transition and so slide together, while the header stays
 * in place.
 */
import { Bundles } from '../../../app/bundles';
import { preloadBundle } from '../../../app/freeLine';
import { takeOutsideChat } from '../../../app/page/outsideQuestions';
import Vexel, { useMemo, useMountEffect, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { PLACEHOLDER_CHAT_ID } from '../../../shared/constants';
import { useDropArea } from '../../composer';
import { useReadingTime } from '../../ui/helpers/useReadingTime';
import Transition from '../../ui/transitions/Transition';
import MiddleFooter from '../footer/MiddleFooter';
import MiddleHeader from '../header/MiddleHeader';
import MessageList from '../messageList/MessageList';
import ArrivalAnnouncer from './ArrivalAnnouncer';
import { getListKey, type MiddleColumnState, type ShownChat } from './columnState';
import EmojiInteractions from './EmojiInteractions';
import { useCoveredListKey } from './useCoveredListKey';
import { useListEnd } from './useListEnd';
import { useMessageKeys } from './useMessageKeys';
import { usePinnedMessage } from './usePinnedMessage';

type OwnProps = {
  /**
   * On a phone, this can outlive the selection in `state`: while a closed chat slides away,
   * `state.chatId` is already undefined. The ids must therefore be read from here.
   */
  chat: ShownChat;
  state: MiddleColumnState;
  isReady: boolean;
  isMobile: boolean;
  onSlideStop: () => void;
};

/** A chat with its header, its messages and the composer. */
const OpenChat = ({ chat, state, isReady, isMobile, onSlideStop }: OwnProps) => {
  const { currentTransitionKey, withInterfaceAnimations, shouldSkipHistoryAnimations, isSelectModeActive } = state;
  const pinned = usePinnedMessage(chat.chatId, chat.threadId, state.pinnedIds, state.topMessageId);
  // The key covers chat, thread and type, so both flags are also reset on the way from a chat's
  // messages to its pinned ones.
  const { isFabShown, isNotchShown, onFabToggle, onNotchToggle } = useListEnd(getListKey(chat));
  const dropArea = useDropArea(chat.chatId, chat.canPost);
  // Going from key 0 to 1 gives 0, which exempts the list below from the cleanup. Going back from
  // 1 to 0 gives undefined, so no list is kept.
  const coveredListKey = useCoveredListKey(currentTransitionKey);
  const messageKeys = useMessageKeys();
  const slideName = useTranslateFunction().isRtl ? 'slideRtl' : 'slide';
  // The menu of the messages then also opens without a connection.
  useMountEffect(() => void preloadBundle(Bundles.Extra));

  // In a chat that the user doesn't have yet, a press could join it, start its bot or answer one.
  const isFromOutside = useMemo(() => chat.chatId !== PLACEHOLDER_CHAT_ID && takeOutsideChat(), [chat.chatId]);
  // The argument is true only for a chat from outside that also has a gate. Until the result is
  // true, the layout carries the class `just-appeared`.
  const isReadable = useReadingTime(isFromOutside && Boolean(chat.gate), [chat.chatId]);

  // The transition follows the depth of the open lists, not their identity. If another chat
  // replaces the open one at the same depth, `activeKey` stays equal, and only the `key` of the
  // message list makes it start afresh. `shouldSkipHistoryAnimations` is tested first, so it wins
  // over both the slide and the fade.
  return (
    <div
      className={joinClassNames('messages-layout', !isReadable && 'just-appeared')}
      onDragEnter={dropArea.handleDragEnter}
      {...messageKeys}
    >
      <MiddleHeader
        chatId={chat.chatId}
        threadId={chat.threadId}
        messageListType={chat.type}
        isComments={chat.isComments}
        isReady={isReady}
        isMobile={isMobile}
        getCurrentPinnedIndexes={pinned.getCurrentPinnedIndexes}
        getLoadingPinnedId={pinned.getLoadingPinnedId}
        onFocusPinnedMessage={pinned.onFocusPinnedMessage}
      />
      <Transition
        name={shouldSkipHistoryAnimations ? 'none' : withInterfaceAnimations ? slideName : 'fade'}
        activeKey={currentTransitionKey}
        shouldCleanup
        cleanupExceptionKey={coveredListKey}
        onStop={onSlideStop}
      >
        <MessageList
          key={getListKey(chat)}
          chatId={chat.chatId}
          threadId={chat.threadId}
          type={chat.type}
          isComments={chat.isComments}
          canPost={chat.canPost}
          hasTools={chat.hasTools}
          isReady={isReady}
          withBottomShift={Boolean(chat.gate) || chat.type === 'pinned'}
          withDefaultBg={!state.customBackground && !state.backgroundColor}
          onFabToggle={onFabToggle}
          onNotchToggle={onNotchToggle}
          onPinnedIntersectionChange={pinned.onIntersectionChanged}
          getForceNextPinnedInHeader={pinned.getForceNextPinnedInHeader}
        />
        <MiddleFooter
          chat={chat}
          isReady={isReady}
          isMobile={isMobile}
          isSelectModeActive={isSelectModeActive}
          isFabShown={isFabShown}
          isNotchShown={isNotchShown}
          dropAreaState={dropArea.dropAreaState}
          onDropHide={dropArea.hideDropArea}
        />
      </Transition>
      <EmojiInteractions />
      {chat.type === 'thread' && (
        <ArrivalAnnouncer key={getListKey(chat)} chatId={chat.chatId} threadId={chat.threadId} />
      )}
    </div>
  );
};

export default OpenChat;
