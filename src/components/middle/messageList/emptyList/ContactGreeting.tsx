/*
 * Renders the placeholder of an empty chat with a person, with a sticker that is sent when it is
 * pressed. The global state supplies the sticker, the connection and the id of an unread last
 * message. Two effects depend on them: one requests stickers while none can be selected, the other
 * marks the list as read, and both wait for the connection. Loaded stickers come back as a prop
 * through `withGlobal`, which also stops further requests.
 */
import Vexel, { useDeferredEffect, usePersistentRef, useTranslateFunction } from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { selectChat, selectCurrentMessageList } from '../../../../global/selectors';
import type { GlobalState, MessageListEntry } from '../../../../global/types';
import type { AppSticker } from '../../../../shared/types';
import { makePressable } from '../../../common/helpers/makePressable';
import StickerView from '../../../common/stickers/StickerView';
import './ContactGreeting.scss';

type OwnProps = { userId: string };

type StateProps = {
  isConnected?: boolean;
  sticker?: AppSticker;
  /** Set if the message about the sign-up of the contact is unread. */
  lastUnreadMessageId?: number;
  currentMessageList?: MessageListEntry;
};

const STICKER_SIZE_PX = 160;

/** Offers a sticker to greet a person in an empty chat. */
const ContactGreeting = ({ isConnected, sticker, lastUnreadMessageId, currentMessageList }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const stickerRef = usePersistentRef<HTMLDivElement>();

  // The effect depends on this flag instead of the sticker, so that a change from one sticker to
  // another doesn't run it again.
  const isStickerMissing = !sticker;
  useDeferredEffect(() => {
    if (isConnected && isStickerMissing) getActions().loadGreetingStickers();
  }, [isConnected, isStickerMissing]);

  useDeferredEffect(() => {
    if (isConnected && lastUnreadMessageId) getActions().markMessageListRead({ maxId: lastUnreadMessageId });
  }, [isConnected, lastUnreadMessageId]);

  // `sticker!` holds because this handler is only attached through `buttonProps`, which exist only
  // with a sticker.
  function greet() {
    getActions().sendMessage({
      sticker: { ...sticker!, isPreloadedGlobally: true },
      messageList: currentMessageList,
    });
  }

  const buttonProps = sticker && {
    'aria-label': `${sticker.emoji ?? ''} ${translate('AttachSticker')}`,
    ...makePressable(greet),
  };
  return (
    <div className="empty">
      <div className="ContactGreeting">
        <p className="title" dir="auto">
          {translate('Conversation.EmptyPlaceholder')}
        </p>
        <p className="description" dir="auto">
          {translate('Conversation.GreetingText')}
        </p>
        <div ref={stickerRef} className="sticker" {...buttonProps}>
          {sticker && <StickerView containerRef={stickerRef} sticker={sticker} size={STICKER_SIZE_PX} shouldLoop />}
        </div>
      </div>
    </div>
  );
};

/** Always returns the same sticker for the same two people. */
function selectGreetingSticker({ stickers, currentUserId }: GlobalState, userId: string) {
  const { greeting } = stickers;
  // Both checks protect the calculation below: a BigInt remainder by zero throws, and so does
  // `BigInt(undefined)`.
  if (!greeting.stickers.length || !currentUserId) return undefined;
  // A sum is the same in either order, so both people get the same index from the same list: 7 +
  // 12 and 12 + 7 give 19, and with 5 stickers 19 % 5 = 4. BigInt keeps long ids exact.
  const pairNumber = BigInt(userId) + BigInt(currentUserId);
  return greeting.stickers[Number(pairNumber % BigInt(greeting.stickers.length))];
}

export default withGlobal<OwnProps>((global, { userId }): StateProps => {
  const chat = selectChat(global, userId);
  // Without a chat, `isConnected` is undefined too, so neither effect does anything and only the
  // texts appear.
  if (!chat) return {};

  const { lastMessage, lastReadInboxMessageId } = chat;
  const currentMessageList = selectCurrentMessageList(global);
  // Nothing is marked as read while another chat covers this one.
  const isUnread = currentMessageList?.chatId === userId && lastMessage?.id !== lastReadInboxMessageId;
  return {
    isConnected: global.connectionState === 'connectionStateReady',
    sticker: selectGreetingSticker(global, userId),
    lastUnreadMessageId: isUnread ? lastMessage?.id : undefined,
    currentMessageList,
  };
})(ContactGreeting);
