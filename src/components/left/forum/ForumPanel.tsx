/*
 * Slides a panel with a header and a topic list over the left column. The global state names the
 * forum, while the parent decides whether the panel is open. The close button, Escape, the back
 * action and a swipe all end in close, which only moves the focus and asks the global state to
 * close the panel. The content stays mounted until the slide has ended, so effects that need the
 * element depend on shouldRender and not on isOpen.
 */
import Vexel, {
  attachEscHandler,
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  memo,
  onTransitionFinished,
  startHeavyAnimation,
  useDeferredEffect,
  useHistoryLayer,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsForumPanelOpen, selectIsPageTransitionEnabled, selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID, SLIDE_TRANSITION_DURATION } from '../../../shared/constants';
import { LeftColumnContent } from '../../../shared/enums';
import { GroupCallTopPane } from '../../calls';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import ProfileDoor from '../../common/profile/ProfileDoor';
import { HeaderActions } from '../../middle';
import IconButton from '../../ui/IconButton';
import { focusLeftSearch } from '../search/searchField';
import TopicList from './TopicList';
import './ForumPanel.scss';

type OwnProps = { isOpen: boolean; onContentChange: (content: LeftColumnContent) => void };
/**
 * The forum is optional because the panel is mounted even when none is open.
 */
type StateProps = { chatId?: string; isInSight?: boolean; withAnimations?: boolean };

/** The list of a forum's topics. It covers the chat list except for the avatars. */
const ForumPanel = ({ isOpen, onContentChange, chatId, isInSight, withAnimations }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { shouldRender, hasOpenClass } = useOpenCloseTransition(
    // If the user closes the panel at once, there may be no forum when it renders for the first time.
    isOpen && Boolean(chatId),
    undefined,
    false,
    false,
    !withAnimations,
    SLIDE_TRANSITION_DURATION,
  );

  // The focus has to move before the panel closes, because a closed panel is inert and can't hold
  // it. If the focus is elsewhere, for example in the composer, it is left alone.
  const close = useStableCallback(() => {
    // Keyboard users continue at the row of the forum.
    if (ref.current?.contains(document.activeElement)) {
      // The row may be partly out of view, and focusing it must not make the chat list jump.
      document.querySelector<HTMLElement>('.selected-forum .ListItem-button')?.focus({ preventScroll: true });
    }
    getActions().closeForumPanel();
  });

  // The search is limited to this forum before its screen opens, so it doesn't start as a search
  // through all chats.
  const searchTopics = useStableCallback(() => {
    getActions().setGlobalSearchChatId({ id: chatId });
    onContentChange(LeftColumnContent.GlobalSearch);
    focusLeftSearch();
  });

  // On phones, an open topic covers the panel. Back then closes the topic first.
  const isReachable = isOpen && Boolean(isInSight);
  useHistoryLayer({ isActive: isReachable, onBack: close });
  useDeferredEffect(() => (isReachable ? attachEscHandler(() => close(), '#LeftColumn') : undefined), [isReachable]);

  // Runs when the open class comes or goes, so both directions of the slide are covered.
  // startHeavyAnimation is called at once, and the function that it returns runs when the
  // transition has finished.
  useDeferredEffect(() => {
    if (shouldRender && withAnimations)
      onTransitionFinished(ref.current!, startHeavyAnimation(), SLIDE_TRANSITION_DURATION);
  }, [hasOpenClass]);

  // The element exists only while shouldRender is true, so the gestures are attached anew each
  // time the panel is mounted.
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER || !shouldRender) return undefined;
    return attachGestureCapture(ref.current!, {
      selectorToPreventScroll: '.chat-list',
      onSwipe(_event, direction) {
        // The panel closes with a swipe to the right, or to the left in a right-to-left layout.
        // Other directions return false and change nothing.
        if (direction !== (translate.isRtl ? GestureDirection.Left : GestureDirection.Right)) return false;
        close();
        return true;
      },
    });
  }, [shouldRender]);

  // This exit must stay below all hooks, since their number and order may not differ between
  // renders.
  if (!shouldRender || !chatId) return undefined;
  // While the panel slides away it is still rendered, but inert, so it takes no presses and no
  // focus. The keys on the call pane and the topic list remount them for another forum, so an open
  // delete prompt can't carry over to it.
  return (
    <div
      ref={ref}
      className={joinClassNames('ForumPanel', hasOpenClass && 'open')}
      dir={translate.isRtl ? 'rtl' : undefined}
      inert={!isOpen}
    >
      <div id="TopicListHeader" className="left-header">
        <IconButton icon="close" ariaLabel={translate('Close')} onClick={close} />
        <ProfileDoor
          chatId={chatId}
          onOpen={() => getActions().openChatWithInfo({ id: chatId, shouldReplaceHistory: true })}
        >
          <GroupChatInfo chatId={chatId} noAvatar />
        </ProfileDoor>
        <IconButton icon="search" ariaLabel={translate('Conversation.SearchPlaceholder')} onClick={searchTopics} />
        <HeaderActions chatId={chatId} threadId={CHAT_MAIN_THREAD_ID} type="thread" isForForum />
      </div>
      <GroupCallTopPane key={`call-${chatId}`} chatId={chatId} />
      <TopicList key={chatId} chatId={chatId} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => {
      const { forumPanelChatId, isLeftColumnShown } = selectTabRecord(global);
      return {
        chatId: forumPanelChatId,
        isInSight: isLeftColumnShown,
        withAnimations: selectIsPageTransitionEnabled(global),
      };
    },
    // While the panel slides away, it keeps its last content.
    (global) => selectIsForumPanelOpen(global),
  )(ForumPanel),
);
