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
type StateProps = { chatId?: string; isInSight?: boolean; withAnimations?: boolean };

/** The topics of a forum, beside the pictures of the chats. */
const ForumPanel = ({ isOpen, onContentChange, chatId, isInSight, withAnimations }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { shouldRender, hasOpenClass } = useOpenCloseTransition(
    // Who closes it again at once may take the forum away before the panel has seen it.
    isOpen && Boolean(chatId),
    undefined,
    false,
    false,
    !withAnimations,
    SLIDE_TRANSITION_DURATION,
  );

  const close = useStableCallback(() => {
    // The keys go on from the row that has opened the panel.
    if (ref.current?.contains(document.activeElement)) {
      document.querySelector<HTMLElement>('.selected-forum .ListItem-button')?.focus({ preventScroll: true });
    }
    getActions().closeForumPanel();
  });

  const searchTopics = useStableCallback(() => {
    getActions().setGlobalSearchChatId({ id: chatId });
    onContentChange(LeftColumnContent.GlobalSearch);
    focusLeftSearch();
  });

  // On a phone an open topic covers the panel, and the way back leads from the one to the other.
  const isReachable = isOpen && Boolean(isInSight);
  useHistoryLayer({ isActive: isReachable, onBack: close });
  useDeferredEffect(() => (isReachable ? attachEscHandler(() => close()) : undefined), [isReachable]);

  useDeferredEffect(() => {
    if (shouldRender && withAnimations)
      onTransitionFinished(ref.current!, startHeavyAnimation(), SLIDE_TRANSITION_DURATION);
  }, [hasOpenClass]);

  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER || !shouldRender) return undefined;
    return attachGestureCapture(ref.current!, {
      selectorToPreventScroll: '.chat-list',
      onSwipe(_event, direction) {
        if (direction !== (translate.isRtl ? GestureDirection.Left : GestureDirection.Right)) return false;
        close();
        return true;
      },
    });
  }, [shouldRender]);

  if (!shouldRender || !chatId) return undefined;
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
    // What it shows stays until it has slid away.
    (global) => selectIsForumPanelOpen(global),
  )(ForumPanel),
);
