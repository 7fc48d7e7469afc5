import Vexel, {
  attachEscHandler,
  memo,
  useDeferredEffect,
  useEffectWithPrevious,
  useHistoryLayer,
  useIsDelayElapsed,
  useOpenCloseTransition,
  usePreviousWhileEmpty,
  useStableCallback,
  useViewportSize,
} from '../../framework';
import { withGlobal } from '../../global';
import { selectCurrentMessageList, selectRightColumnContent, selectTabRecord } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import { ANIMATION_END_DELAY, LARGE_SCREEN_MIN_WIDTH } from '../../shared/constants';
import type { RightColumnContent } from '../../shared/enums';
import Transition from '../ui/transitions/Transition';
import { RIGHT_CONTENTS } from './contents';
import RightHeader from './RightHeader';
import './RightColumn.scss';

type OwnProps = { isMobile: boolean };

type StateProps = {
  content?: RightColumnContent;
  chatId?: string;
  threadId?: number;
  shouldSkipHistoryAnimations?: boolean;
};

const COLUMN_TRANSITION_MS = 450;

/** Beside the open chat, or over it where there is little room: more about the chat, and searches. */
const RightColumn = ({ isMobile, chatId, threadId, shouldSkipHistoryAnimations, ...state }: OwnProps & StateProps) => {
  const isOpen = state.content !== undefined;
  // Stays in sight while the column closes.
  const content = usePreviousWhileEmpty(state.content);
  const isOverChat = useViewportSize().width <= LARGE_SCREEN_MIN_WIDTH;
  const { shouldRender, hasOpenClass } = useOpenCloseTransition(
    isOpen,
    undefined,
    false,
    false,
    shouldSkipHistoryAnimations,
    COLUMN_TRANSITION_MS,
  );
  // While the column itself moves, nothing in it does.
  const isAtRest = useIsDelayElapsed([isOpen], COLUMN_TRANSITION_MS + ANIMATION_END_DELAY);
  const shouldSkipTransition = !isAtRest || Boolean(shouldSkipHistoryAnimations);

  const close = useStableCallback(() => {
    if (state.content !== undefined) RIGHT_CONTENTS[state.content]?.close();
  });

  useDeferredEffect(() => (isOpen && chatId ? attachEscHandler(() => close()) : undefined), [isOpen, chatId]);
  useEffectWithPrevious(
    ([wasOverChat]) => {
      // It would suddenly cover what the user reads.
      if (isOverChat && wasOverChat === false) close();
    },
    [isOverChat],
  );

  function renderContents() {
    if (!shouldRender || content === undefined || !chatId || !threadId) return undefined;

    const props = { chatId, threadId, isActive: isOpen, onClose: close };
    return (
      <>
        <RightHeader {...props} content={content} isMobile={isMobile} shouldSkipTransition={shouldSkipTransition} />
        <Transition name={shouldSkipTransition ? 'none' : 'zoomFade'} activeKey={content} shouldCleanup>
          {(isShown: boolean, _isFrom: boolean, key: number) => {
            const Content = RIGHT_CONTENTS[key as RightColumnContent]?.component;
            return Content && <Content {...props} isActive={isOpen && isShown} />;
          }}
        </Transition>
      </>
    );
  }

  return (
    <div className={joinClassNames('right-column-wrapper', hasOpenClass && 'open', !chatId && 'is-hidden')}>
      {/* biome-ignore lint/a11y: Escape and the header close the column as well */}
      <div className="right-column-backdrop" onClick={close} />
      <div id="RightColumn" inert={!isOpen}>
        {renderContents()}
      </div>
      {isOpen && <WayBack key={content} onBack={close} />}
    </div>
  );
};

/** For the browser's button: each content is a step of its own. */
const WayBack = ({ onBack }: { onBack: () => void }) => {
  useHistoryLayer({ isActive: true, onBack });
  return undefined;
};

export default memo(
  withGlobal<OwnProps>((global, { isMobile }): StateProps => {
    const { chatId, threadId } = selectCurrentMessageList(global) ?? {};
    return {
      content: selectRightColumnContent(global, isMobile),
      chatId,
      threadId,
      shouldSkipHistoryAnimations: selectTabRecord(global).shouldSkipHistoryAnimations,
    };
  })(RightColumn),
);
