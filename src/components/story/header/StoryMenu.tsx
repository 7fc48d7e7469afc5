/*
 * Offers the actions for a story in a dropdown and runs the dialogs that some of them need. The
 * rights in the story and the user's status decide which items appear. The open menu, the report
 * dialog and the delete confirmation are combined into a single busy flag, which onToggle reports
 * to the parent. Deleting goes through a confirmation that remembers its own story, while the
 * other actions work on the story currently in the props.
 */
import { lateComponent } from '../../../app/lateComponent';
import { downloadQueue } from '../../../app/media/downloadQueue';
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useMediaHashUrl,
  useMountEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getMainUsername, getStoryMediaHash } from '../../../global/helpers';
import { selectIsCurrentUserPremium } from '../../../global/selectors';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppFullStory, AppPeer } from '../../../shared/types';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import DropdownMenu, { DropdownTrigger, type DropdownTriggerProps } from '../../ui/menus/DropdownMenu';
import MenuItem from '../../ui/menus/MenuItem';

const ReportModal = lateComponent('report', 'ReportModal');

type OwnProps = {
  peer: AppPeer;
  story: AppFullStory;
  /** Whether the shown media is loaded. The file to save loads after that. */
  isMediaReady: boolean;
  /** Called when the menu or one of its dialogs opens, and when all are closed. */
  onToggle: (isOpen: boolean) => void;
};

type StateProps = {
  isChangelog: boolean;
  isCurrentUserPremium: boolean;
  stealthModeUntil?: number;
};

/** The menu with the actions for a story. */
const StoryMenu = ({
  peer,
  story,
  isMediaReady,
  isChangelog,
  isCurrentUserPremium,
  stealthModeUntil,
  onToggle,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isOpen, noteOpening, noteClosing] = useBooleanState();
  const [isReporting, startReport, endReport] = useBooleanState();
  /** The story for which the confirmation is open. The viewer may show another one when the user answers. */
  const [storyToDelete, setStoryToDelete] = useState<AppFullStory>();

  // If the menu closes and a dialog opens within the same render, the flag stays true and the
  // parent gets no false in between.
  const isBusy = isOpen || isReporting || Boolean(storyToDelete);
  const reportToggle = useStableCallback(onToggle);
  // Also runs after the first render, so the parent starts with a report of false.
  useDeferredEffect(() => reportToggle(isBusy), [isBusy]);
  // The menu can be unmounted while something is open. Without this last report, the parent would
  // go on treating it as open.
  useMountEffect(() => () => reportToggle(false));

  const { peerId, id: storyId, isOut, isPinned, isPublic, noForwards } = story;
  // Saving needs both a premium user and a story that may be forwarded. Otherwise the item is
  // absent and no media hash is computed.
  const canDownload = isCurrentUserPremium && !noForwards;
  // The second argument holds the loading back until the shown media is ready, so that the two do
  // not compete. Opening the menu lifts this early, because the user may want the file right away.
  const downloadUrl = useMediaHashUrl(canDownload && getStoryMediaHash(story, 'download'), !isMediaReady && !isOpen);

  // The item is disabled until there is a URL, so downloadUrl! holds. The story 7 of peer 123 is
  // saved as story-123-7.mp4 if it has a video, and as .jpg otherwise.
  const download = useStableCallback(() => {
    downloadQueue(downloadUrl!, `story-${peerId}-${storyId}.${story.content.video ? 'mp4' : 'jpg'}`);
  });

  const openStealthMode = useStableCallback(() => {
    // If stealth mode lasts until 1000 and the time is 940, 60 seconds are left and a notification
    // shows them. A missing end counts as 0, which gives a negative result and opens the modal, as
    // does exactly 0.
    const secondsLeft = (stealthModeUntil ?? 0) - serverNowSeconds();
    if (secondsLeft <= 0) {
      getActions().toggleStealthModal({ isOpen: true });
      return;
    }
    getActions().showNotification({
      title: translate('StealthModeOn'),
      message: translate('Story.ToastStealthModeActiveText', formatMediaDuration(secondsLeft)),
      duration: 4000,
    });
  });

  const deleteStory = useStableCallback(() => {
    // The viewer moves on before the deletion, while the current story still exists as a starting
    // point.
    getActions().openNextStory();
    // The ids come from the remembered story and not from the props. The prompt is open only while
    // storyToDelete is set, so the assertions hold.
    getActions().deleteStory({ peerId: storyToDelete!.peerId, storyId: storyToDelete!.id });
    // Closes the prompt and lets the busy flag fall back to false.
    setStoryToDelete(undefined);
  });

  return (
    <>
      <DropdownMenu
        trigger={MenuButton}
        className="component-theme-dark"
        positionX={translate.isRtl ? 'left' : 'right'}
        onOpen={noteOpening}
        onClose={noteClosing}
      >
        {isPublic && !isChangelog && getMainUsername(peer) && (
          <MenuItem icon="copy" onClick={() => getActions().copyStoryLink({ peerId, storyId })}>
            {translate('CopyLink')}
          </MenuItem>
        )}
        {isOut && (
          <MenuItem
            icon={isPinned ? 'delete' : 'save-story'}
            onClick={() => getActions().toggleStoryPinned({ peerId, storyId, isPinned: !isPinned })}
          >
            {translate(isPinned ? 'ArchiveStory' : 'StorySave')}
          </MenuItem>
        )}
        {canDownload && (
          <MenuItem icon="download" disabled={!downloadUrl} onClick={download}>
            {translate('lng_media_download')}
          </MenuItem>
        )}
        <MenuItem icon="eye-closed-outline" onClick={openStealthMode}>
          {translate('StealthMode')}
        </MenuItem>
        {isOut ? (
          <MenuItem icon="delete" destructive onClick={() => setStoryToDelete(story)}>
            {translate('Delete')}
          </MenuItem>
        ) : (
          <MenuItem icon="flag" onClick={startReport}>
            {translate('lng_report_story')}
          </MenuItem>
        )}
      </DropdownMenu>
      <ConfirmPrompt
        isOpen={Boolean(storyToDelete)}
        title={translate('DeleteStoryTitle')}
        text={translate('DeleteStorySubtitle')}
        confirmLabel={translate('Delete')}
        confirmIsDestructive
        confirmHandler={deleteStory}
        onClose={() => setStoryToDelete(undefined)}
      />
      <ReportModal isOpen={isReporting} subject="story" peerId={peerId} storyId={storyId} onClose={endReport} />
    </>
  );
};

/**
 * Stands outside StoryMenu so that it remains the same component on each render. One created
 * inside would be a new type each time, and the button would be mounted again.
 */
const MenuButton = (props: DropdownTriggerProps) => {
  const translate = useTranslateFunction();
  return <DropdownTrigger {...props} color="translucent-white" ariaLabel={translate('AccDescrOpenMenu2')} />;
};

export default memo(
  withGlobal<OwnProps>(
    (global, { peer }): StateProps => ({
      isChangelog: peer.id === global.appConfig?.storyChangelogUserId,
      isCurrentUserPremium: selectIsCurrentUserPremium(global),
      stealthModeUntil: global.stories.stealthMode.activeUntil,
    }),
  )(StoryMenu),
);
