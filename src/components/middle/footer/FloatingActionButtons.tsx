/*
 * Shows up to three buttons over the message list and keeps their counters in step with the
 * current chat. Counts come from the global state, while the parent reports whether the list
 * continues below. The two counter buttons work through actions alone; the down button either
 * calls an action or scrolls the list itself, depending on the type of list.
 */
import Vexel, {
  animateScrollTop,
  memo,
  queueMeasureTask,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChat, selectCurrentMessageList } from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import { findLastEntry } from '../messageList/listMeasures';
import ScrollDownButton from './ScrollDownButton';
import './FloatingActionButtons.scss';

type OwnProps = {
  /** The list continues below the visible messages. */
  isShown: boolean;
};

type StateProps = {
  chatId?: string;
  messageListType?: MessageListType;
  reactionsCount?: number;
  mentionsCount?: number;
  unreadCount?: number;
};

const SCROLL_MARGIN_PX = 20;

/** The round buttons above the composer, which lead to the end of the list and to unread mentions and reactions. */
const FloatingActionButtons = ({
  isShown,
  chatId,
  messageListType,
  reactionsCount = 0,
  mentionsCount = 0,
  unreadCount,
}: OwnProps & StateProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const hasReactions = reactionsCount > 0;
  const hasMentions = mentionsCount > 0;
  const hasCounters = hasReactions || hasMentions;

  // Depends on whether there are unread reactions, not on how many. Going from 0 to 1 fetches
  // them, going from 3 to 2 does not, and a change of chat fetches again if the new chat has some.
  // The effect for mentions follows the same rule.
  useDeferredEffect(() => {
    if (hasReactions && chatId) getActions().fetchUnreadReactions({ chatId });
  }, [chatId, hasReactions]);
  useDeferredEffect(() => {
    if (hasMentions && chatId) getActions().fetchUnreadMentions({ chatId });
  }, [chatId, hasMentions]);

  const handleReactionsClick = useStableCallback(() => getActions().focusNextReaction());
  const handleReactionsRead = useStableCallback(() => getActions().readAllReactions());
  const handleMentionsClick = useStableCallback(() => getActions().focusNextMention());
  const handleMentionsRead = useStableCallback(() => getActions().readAllMentions());
  const handleDownClick = useStableCallback(() => {
    // In a thread, which includes the main one of a chat, the action decides where to go. Other
    // types of list simply scroll to their last entry.
    if (messageListType === 'thread') {
      getActions().focusNextReply();
      return;
    }

    queueMeasureTask(() => {
      // The search starts from the buttons and stays within their own slide, so a list in another
      // slide is not scrolled by mistake. If there is no list or no entry, the click does nothing.
      const list = ref.current?.closest('.Transition_slide')?.querySelector<HTMLElement>('.MessageList');
      const lastEntry = list && findLastEntry(list);
      if (lastEntry) animateScrollTop(list, lastEntry, 'end', SCROLL_MARGIN_PX);
    });
  });

  // Unread counters keep the container revealed even at the end of the list. The extra class then
  // marks that the down button is absent.
  return (
    <div
      ref={ref}
      className={joinClassNames(
        'FloatingActionButtons',
        (isShown || hasCounters) && 'revealed',
        !isShown && hasCounters && 'only-counters',
      )}
    >
      <ScrollDownButton
        icon="heart-outline"
        ariaLabelLang="AccDescrReactionMentionDown"
        className={hasMentions ? undefined : 'lowered'}
        isShown={hasReactions}
        unreadCount={reactionsCount}
        onClick={handleReactionsClick}
        onReadAll={handleReactionsRead}
      />
      <ScrollDownButton
        icon="mention"
        ariaLabelLang="AccDescrMentionDown"
        isShown={hasMentions}
        unreadCount={mentionsCount}
        onClick={handleMentionsClick}
        onReadAll={handleMentionsRead}
      />
      <ScrollDownButton
        icon="arrow-down"
        ariaLabelLang="AccDescrPageDown"
        isShown={isShown}
        unreadCount={unreadCount}
        onClick={handleDownClick}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { chatId, threadId, type } = selectCurrentMessageList(global) ?? {};
    // Counters belong to the chat as a whole, so they appear only in its main thread. In a comment
    // thread or another type of list, the chat stays undefined and the reaction and mention counts
    // fall back to 0.
    const chat =
      chatId && type === 'thread' && threadId === CHAT_MAIN_THREAD_ID ? selectChat(global, chatId) : undefined;
    // A restricted chat hides the reaction and mention counters but still passes on its unread
    // count.
    return {
      chatId,
      messageListType: type,
      reactionsCount: chat?.isRestricted ? undefined : chat?.unreadReactionsCount,
      mentionsCount: chat?.isRestricted ? undefined : chat?.unreadMentionsCount,
      unreadCount: chat?.unreadCount,
    };
  })(FloatingActionButtons),
);
