/*
 * Shows the open row of people with stories and handles its opening, closing and keyboard use. The
 * outer component decides from the tab's state whether the row exists, and keeps it mounted for
 * the length of the closing animation. The inner one holds the hooks that need the element, so
 * they start anew with each mounting. Escape and an emptied list close the row through the same
 * global action, and the changed state then comes back as a prop.
 */
import { useStoryPrefetch } from '../../../app/hooks/useStoryPrefetch';
import Vexel, {
  attachEscHandler,
  memo,
  useDeferredEffect,
  useHorizontalWheelScroll,
  useLayoutFlags,
  useLingeringValue,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectIsForumPanelOpen, selectPerformanceSetting, selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { useSingleTabStop } from '../../common/rows/useSingleTabStop';
import { animateRibbonToToggler, animateTogglerToRibbon, STORY_RIBBON_ANIMATION_DURATION } from './flyingAvatars';
import RibbonPeer from './RibbonPeer';
import './StoryRibbon.scss';

type OwnProps = {
  /** Shows the people whose stories are hidden, above the archived chats. */
  isArchived?: boolean;
};

type StateProps = { isShown: boolean; peerIds: readonly string[]; withAnimation: boolean };

/** A row of all people with stories, above the chat list. */
const StoryRibbon = ({ isArchived = false, isShown, peerIds, withAnimation }: OwnProps & StateProps) => {
  const hasPeers = peerIds.length > 0;
  // With animation, the value outlives the end of its condition by the animation's duration, so
  // the row is still there to animate. Without it, the delay is 0.
  const isRendered = useLingeringValue(
    (isShown && hasPeers) || undefined,
    withAnimation ? STORY_RIBBON_ANIMATION_DURATION : 0,
  );

  // When the last person disappears, the row closes. Otherwise it would open by itself with the next story.
  useDeferredEffect(() => {
    if (isShown && !hasPeers) getActions().toggleStoryRibbon({ isShown: false, isArchived });
  }, [isShown, hasPeers, isArchived]);

  if (!isRendered) return undefined;
  // `isClosing` depends on `isShown` alone. If the list runs empty, the row isn't closing until
  // the effect above has changed the state.
  return <OpenRibbon isArchived={isArchived} isClosing={!isShown} peerIds={peerIds} withAnimation={withAnimation} />;
};

type OpenRibbonProps = Omit<StateProps, 'isShown'> & { isArchived: boolean; isClosing: boolean };

const OpenRibbon = ({ isArchived, isClosing, peerIds, withAnimation }: OpenRibbonProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLDivElement>();
  useHorizontalWheelScroll(ref, isMobile);
  useStoryPrefetch(peerIds);

  // The first run, with `isClosing` false, plays the opening. When it turns true, the next run
  // plays the way back.
  useDeferredEffect(() => {
    // When a forum panel opens, it covers the row, so no avatars fly.
    if (!withAnimation || selectIsForumPanelOpen(getGlobal())) return;
    if (isClosing) animateRibbonToToggler(isArchived);
    else animateTogglerToRibbon(isArchived);
  }, [isClosing]);

  // The toggler disappears after it was pressed. Keyboard users continue at the first person.
  useDeferredEffect(() => {
    if (document.activeElement?.matches('.StoryToggler:focus-visible')) focusPeer(0);
  }, []);

  function focusPeer(index: number) {
    // Index 0 is the first person, and -1 the last, as `at` counts negative numbers from the end.
    // In an empty row nothing gets focus.
    (Array.from(ref.current!.children).at(index) as HTMLElement | undefined)?.focus();
  }

  const tabStop = useSingleTabStop(ref, false);
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    tabStop.handleKeyDown(event);
    if (event.key === 'Home') focusPeer(0);
    if (event.key === 'End') focusPeer(-1);
  });

  // Otherwise Escape would close the open chat.
  const [hasFocus, setHasFocus] = useState(false);
  const handleFocus = useStableCallback((event: FocusEvent) => {
    tabStop.handleFocus(event);
    setHasFocus(true);
  });
  // Moving from one person to another also blurs, but the new target is still inside the row, so
  // the focus counts as kept. If focus leaves the page, the target is null and `contains` returns
  // false.
  const handleBlur = useStableCallback(({ relatedTarget }: FocusEvent) =>
    setHasFocus(ref.current!.contains(relatedTarget as Node | null)),
  );
  useDeferredEffect(
    () =>
      hasFocus ? attachEscHandler(() => getActions().toggleStoryRibbon({ isShown: false, isArchived })) : undefined,
    [hasFocus, isArchived],
  );

  return (
    <div
      ref={ref}
      id={isArchived ? undefined : 'StoryRibbon'}
      className={joinClassNames('StoryRibbon no-scrollbar', isClosing && 'closing')}
      dir={translate.isRtl ? 'rtl' : undefined}
      onKeyDown={handleKeyDown}
      onFocus={handleFocus}
      onBlur={handleBlur}
      vexelFastList
    >
      {peerIds.map((peerId) => (
        <RibbonPeer key={peerId} peerId={peerId} isArchived={isArchived} />
      ))}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { isArchived }): StateProps => {
    // The archived row has its own flag and its own list, so the two rows open and close
    // independently.
    const { isRibbonShown, isArchivedRibbonShown } = selectTabRecord(global).storyViewer;
    const { active, archived } = global.stories.orderedPeerIds;
    return {
      isShown: Boolean(isArchived ? isArchivedRibbonShown : isRibbonShown),
      peerIds: isArchived ? archived : active,
      withAnimation: selectPerformanceSetting(global, 'storyRibbonAnimations'),
    };
  })(StoryRibbon),
);
