/*
 * Renders the dialog around the story that the tab's `storyViewer` state points to. The state
 * alone decides what is shown: actions change it, `withGlobal` passes it in, and the dialog opens
 * or closes to match. The backdrop, the close button, the slides and both layer hooks all end in
 * the same `close`, which only dispatches an action. Local state is not kept here, so nothing has
 * to be reset between two openings.
 */
import Vexel, { memo, useHistoryLayer, usePersistentRef, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectIsCallMinimized, selectPerformanceSetting, selectTabRecord } from '../../global/selectors';
import type { StoryViewerState } from '../../global/types/tabState/stories';
import { useFrontLayer } from '../ui/dialogs/useFrontLayer';
import IconButton from '../ui/IconButton';
import RevealTransition from '../ui/transitions/RevealTransition';
import StorySettings from './audience/StorySettings';
import StoryAnnouncer from './StoryAnnouncer';
import StorySlides from './slides/StorySlides';
import StealthModal from './stealthMode/StealthModal';
import { useStoryFlight } from './useStoryFlight';
import StoryViewModal from './viewers/StoryViewModal';
import './StoryViewer.scss';

type StateProps = {
  viewer: StoryViewerState;
  withAnimation: boolean;
  isCallMinimized: boolean;
  shouldSkipHistoryAnimations?: boolean;
};

/** Shows stories one after the other, in front of the page. */
const StoryViewer = ({ viewer, withAnimation, isCallMinimized, shouldSkipHistoryAnimations }: StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  // `peerIds` may be missing. The slides then get a list with just `peerId`.
  const { peerId, storyId, peerIds } = viewer;
  // Both ids are needed. As soon as either is cleared, the viewer counts as closed and its content
  // is no longer rendered.
  const isOpen = Boolean(peerId && storyId);

  useStoryFlight({ isOpen, isAnimated: withAnimation && !shouldSkipHistoryAnimations, viewer });
  useHistoryLayer({ isActive: isOpen, isInFront: true, shouldBeReplaced: true, onBack: close });
  useFrontLayer(ref, isOpen, close);

  // The three modals stand beside the transition, not inside it, so they stay mounted while no
  // story is open.
  return (
    <>
      <RevealTransition
        id="StoryViewer"
        isOpen={isOpen}
        shouldAnimateFirstRender
        noCloseTransition={shouldSkipHistoryAnimations}
      >
        {peerId && storyId && (
          <div
            ref={ref}
            className="story-dialog"
            role="dialog"
            aria-modal
            aria-label={translate('ProfileStories')}
            tabIndex={-1}
          >
            <StoryAnnouncer peerId={peerId} storyId={storyId} />
            {/* biome-ignore lint/a11y: keyboard users have Escape and the close button */}
            <div className="story-backdrop" onClick={close} />
            <StorySlides
              peerId={peerId}
              storyId={storyId}
              peerIds={peerIds ?? [peerId]}
              withAnimation={withAnimation}
              isCallMinimized={isCallMinimized}
              onClose={close}
            />
            <IconButton
              icon="close"
              size="default"
              color="translucent-white"
              className="story-close"
              isRtl={translate.isRtl}
              ariaLabel={translate('Close')}
              onClick={close}
            />
          </div>
        )}
      </RevealTransition>
      <StoryViewModal />
      <StorySettings />
      <StealthModal />
    </>
  );
};

/**
 * Declared at module level, so every render passes the same function to the hooks and children.
 */
function close() {
  getActions().closeStoryViewer();
}

export default memo(
  withGlobal((global): StateProps => {
    // The viewer state is read from the current tab's record, so each tab has its own open story.
    const tab = selectTabRecord(global);
    return {
      viewer: tab.storyViewer,
      withAnimation: selectPerformanceSetting(global, 'mediaViewerAnimations'),
      isCallMinimized: selectIsCallMinimized(global),
      shouldSkipHistoryAnimations: tab.shouldSkipHistoryAnimations,
    };
  })(StoryViewer),
);
