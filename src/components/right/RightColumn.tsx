import Vexel, {
  attachEscHandler,
  memo,
  scaleWithText,
  useDeferredEffect,
  useEffectWithPrevious,
  useIsDelayElapsed,
  useOpenCloseTransition,
  usePersistentRef,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
  useViewportSize,
} from '../../framework';
import { withGlobal } from '../../global';
import {
  selectCurrentMessageList,
  selectManagement,
  selectRightColumnContent,
  selectTabRecord,
} from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { ANIMATION_END_DELAY, LARGE_SCREEN_MIN_WIDTH, SLIDE_TRANSITION_DURATION } from '../../shared/constants';
import { RightColumnContent } from '../../shared/enums';
import Transition from '../ui/transitions/Transition';
import WayBack from '../ui/WayBack';
import { RIGHT_CONTENTS, type RightContentProps } from './contents';
import RightHeader from './RightHeader';
import { useColumnFocus } from './useColumnFocus';
import './RightColumn.scss';

type OwnProps = { isMobile: boolean };

type StateProps = {
  content?: RightColumnContent;
  chatId?: string;
  formerChatId?: string;
  threadId?: number;
  shouldSkipHistoryAnimations?: boolean;
};

/** A column with details of the open chat and searches. It is beside the chat, or covers it in narrow windows. */
const RightColumn = ({ shouldSkipHistoryAnimations, ...state }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const isOpen = state.content !== undefined;
  // While the column closes, it keeps its content, even if another chat opens.
  const { content, chatId, formerChatId, threadId } = usePreviousWhileEmpty(isOpen ? state : undefined, true) ?? {};
  const isOverChat = useViewportSize().width <= scaleWithText(LARGE_SCREEN_MIN_WIDTH);
  const { shouldRender, hasOpenClass } = useOpenCloseTransition(
    isOpen,
    undefined,
    false,
    false,
    shouldSkipHistoryAnimations,
    SLIDE_TRANSITION_DURATION,
  );
  // There is no transition between contents while the column itself slides.
  const isAtRest = useIsDelayElapsed([isOpen], SLIDE_TRANSITION_DURATION + ANIMATION_END_DELAY);
  const shouldSkipTransition = !isAtRest || Boolean(shouldSkipHistoryAnimations);

  const close = useStableCallback(() => {
    if (state.content !== undefined) RIGHT_CONTENTS[state.content].close();
  });

  // Closes the whole column. `close` only closes the top content, so it is repeated until nothing is left below.
  const isLeavingRef = usePersistentRef(false);
  const leave = useStableCallback(() => {
    isLeavingRef.current = isOpen;
    close();
  });
  useDeferredEffect(() => {
    if (!isOpen) isLeavingRef.current = false;
    else if (isLeavingRef.current) close();
  }, [state.content]);

  const shouldOfferWayBack = isOpen && Boolean(chatId) && !RIGHT_CONTENTS[content!].hasOwnWayBack;
  useDeferredEffect(
    () => (shouldOfferWayBack ? attachEscHandler(() => close(), '#RightColumn') : undefined),
    [shouldOfferWayBack, content],
  );
  useEffectWithPrevious(
    ([wasOverChat]) => {
      // When the window gets narrower, the column closes, because it would suddenly cover the chat.
      if (isOverChat && wasOverChat === false) leave();
    },
    [isOverChat],
  );

  const columnRef = usePersistentRef<HTMLDivElement>();
  useColumnFocus(columnRef, state.content);

  function renderContents() {
    if (!shouldRender || content === undefined || !chatId || !threadId) return undefined;

    // The statistics of the channel stay mounted below those of a post, so that their scroll position isn't lost.
    const isOverStatistics =
      content === RightColumnContent.MessageStatistics || content === RightColumnContent.StoryStatistics;

    return (
      <Transition
        name={shouldSkipTransition ? 'none' : 'zoomFade'}
        activeKey={content}
        shouldCleanup
        cleanupExceptionKey={isOverStatistics ? RightColumnContent.Statistics : undefined}
      >
        {(isShown: boolean, _isFrom: boolean, key: number) =>
          renderContent(key as RightColumnContent, { chatId, threadId, isActive: isOpen && isShown, onClose: close })
        }
      </Transition>
    );
  }

  function renderContent(key: RightColumnContent, props: RightContentProps) {
    const { title: Title, tools: Tools, isStep, component: Content } = RIGHT_CONTENTS[key];
    return (
      // The key resets the content when the chat changes, but not when a group is upgraded and only gets a new id.
      <div key={formerChatId ?? props.chatId} className="right-content">
        {Title && (
          <RightHeader isWayBack={isStep} onClose={close}>
            {typeof Title === 'string' ? <h3>{translate(Title)}</h3> : <Title {...props} />}
            {Tools && <Tools {...props} />}
          </RightHeader>
        )}
        <Content {...props} />
      </div>
    );
  }

  return (
    <div className={joinClassNames('right-column-wrapper', hasOpenClass && 'open', !state.chatId && 'is-hidden')}>
      {/* biome-ignore lint/a11y: keyboard users press Escape or the button in the header */}
      <div className="right-column-backdrop" onClick={leave} />
      <div ref={columnRef} id="RightColumn" inert={!isOpen}>
        {renderContents()}
      </div>
      {/* The key gives each content an entry of its own in the browser's history. */}
      {shouldOfferWayBack && <WayBack key={content} onBack={close} />}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isMobile }): StateProps => {
    const { chatId, threadId } = selectCurrentMessageList(global) ?? {};
    return {
      content: selectRightColumnContent(global, isMobile),
      chatId,
      formerChatId: chatId && selectManagement(global, chatId)?.formerChatId,
      threadId,
      shouldSkipHistoryAnimations: selectTabRecord(global).shouldSkipHistoryAnimations,
    };
  })(RightColumn),
);
