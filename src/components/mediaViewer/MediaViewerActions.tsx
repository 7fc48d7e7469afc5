/*
 * Shows the actions for the picture in the viewer, as a row of buttons on wide screens and as a
 * dropdown menu on mobile. `withGlobal` turns the global state and the item into a few permission
 * flags. The component builds one list of `Action` objects from these flags, and both layouts draw
 * that list, so a new action has to be added only once. Deletion takes two steps: `useDeletion`
 * remembers the item and shows a prompt, and the viewer is told to move on before a confirmed
 * photo is deleted.
 */
import { Bundles } from '../../app/bundles';
import { lateComponent } from '../../app/lateComponent';
import Vexel, {
  memo,
  useBooleanState,
  useLayoutFlags,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getMessageMediaFormat, getMessageMediaHash } from '../../global/helpers';
import {
  selectAllowedMessageActions,
  selectCurrentMessageList,
  selectIsDownloading,
  selectIsMessageProtected,
} from '../../global/selectors';
import { dropFalsy } from '../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../shared/constants';
import { isUserId } from '../../shared/peerIds';
import type { AppMessage, AppPeer, AppPhoto, IconName } from '../../shared/types';
import { useMediaLoadProgress } from '../common/media/useMediaLoadProgress';
import Button from '../ui/Button';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import Icon from '../ui/Icon';
import DropdownMenu, { DropdownTrigger, type DropdownTriggerProps } from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import ProgressSpinner from '../ui/placeholders/ProgressSpinner';
import { requestZoom } from './zoomRequest';
import './MediaViewerActions.scss';

const DeleteMessageModal = lateComponent(Bundles.Extra, 'DeleteMessageModal');

/**
 * An item is either a message or a profile photo with its owner. The photo's actions need
 * `avatarOwner` as well, since its id decides between the user and the chat variant of a request.
 */
type OwnProps = {
  /** URL of the complete file. Undefined until it is loaded. */
  mediaData?: string;
  /**
   * Decides how the file is saved: pictures through a link, videos usually through a download that
   * can be cancelled.
   */
  isVideo: boolean;
  message?: AppMessage;
  avatarPhoto?: AppPhoto;
  avatarOwner?: AppPeer;
  /**
   * Has no effect on messages. It only counts if both `avatarPhoto` and `avatarOwner` are set.
   */
  canUpdateMedia: boolean;
  fileName?: string;
  selectMedia: (mediaId: number) => void;
  /** Only set if the photo can be reported. */
  onReport?: () => void;
  /** Called before the shown item is deleted, so that the viewer can move on. */
  onBeforeDelete: () => void;
  onForward: () => void;
  /**
   * Only the wide layout has a button for this. On mobile, the head of the viewer draws its own.
   */
  onCloseMediaViewer: () => void;
};

/**
 * Derived from the global state and the item by `withGlobal` at the end, so parents don't pass
 * these.
 */
type StateProps = {
  canForward: boolean;
  canDelete: boolean;
  canSetAsMain: boolean;
  isProtected: boolean;
  isDownloading: boolean;
};

/**
 * Describes one entry independently of the layout. An entry has either `href`, to act as a link,
 * or `onClick`.
 */
type Action = {
  icon: IconName;
  label: string;
  /** A text for the menu that is longer or shorter than `label`. */
  menuLabel?: string;
  isDestructive?: boolean;
  isDisabled?: boolean;
  /** The progress from 0 to 1 while a download is running. Pressing the button again stops it. */
  progress?: number;
  /** URL of the file that the button saves. */
  href?: string;
  onClick?: () => void;
};

const MediaViewerActions = (props: OwnProps & StateProps) => {
  const { mediaData, isVideo, message, avatarPhoto, fileName, isDownloading } = props;
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const { askToDelete, deletePrompts } = useDeletion(props);
  // For profile photos there is no message, so hash and format are undefined. The second argument
  // is true as long as no download is running.
  const { loadProgress } = useMediaLoadProgress(
    message && getMessageMediaHash(message, 'download'),
    !isDownloading,
    message && getMessageMediaFormat(message, 'download'),
  );

  // One handler both starts and stops the download, depending on the state at the time of the
  // press.
  const toggleDownload = useStableCallback(() => {
    if (isDownloading) getActions().cancelMessageMediaDownload({ message: message! });
    else getActions().downloadMessageMedia({ message: message! });
  });
  // The owner is set here, because `canSetAsMain` is false without one. An owner with a user id
  // gets a profile photo update, any other owner a chat photo update. Afterwards the viewer goes
  // to position 0, where the main photo is.
  const setAsMain = useStableCallback(() => {
    const { id: ownerId } = props.avatarOwner!;
    if (isUserId(ownerId)) getActions().updateProfilePhoto({ photo: avatarPhoto! });
    else getActions().updateChatPhoto({ chatId: ownerId, photo: avatarPhoto! });
    props.selectMedia(0);
  });

  // There are three results: a link to the loaded file, a button that starts a download, or a
  // button that cancels the running one. A video whose URL doesn't start with `blob:` gets one of
  // the two buttons.
  function getDownload(): Action {
    const label = translate('AccActionDownload');
    // A video that is still being sent is already complete on this device.
    const isLink = !isVideo || mediaData?.startsWith('blob:');
    // A picture that isn't loaded yet keeps its button, but disabled, so the row doesn't shift
    // when the file arrives.
    if (isLink) return { icon: 'download', label, href: mediaData, isDisabled: !mediaData };
    if (!isDownloading) return { icon: 'download', label, onClick: toggleDownload };

    // The progress is a fraction, so 0.256 is shown as 26.
    const menuLabel = translate('%d% Downloading...', Math.round(loadProgress * 100));
    // The `close` icon is only seen in the menu. The wide layout draws a spinner instead, because
    // `progress` is set.
    return { icon: 'close', label: translate('Cancel'), menuLabel, progress: loadProgress, onClick: toggleDownload };
  }

  // The order here is the order on the screen, and the tests check it. A condition that fails
  // leaves a falsy entry, which `dropFalsy` removes. Zooming is left out on mobile.
  const actions: Action[] = dropFalsy([
    props.canForward && { icon: 'forward', label: translate('Forward'), onClick: props.onForward },
    !props.isProtected && getDownload(),
    !isMobile && { icon: 'zoom-out', label: translate('MediaZoomOut'), onClick: () => requestZoom(-1) },
    !isMobile && { icon: 'zoom-in', label: translate('MediaZoomIn'), onClick: () => requestZoom(1) },
    props.onReport && {
      icon: 'flag',
      label: translate(avatarPhoto?.isVideo ? 'PeerInfo.ReportProfileVideo' : 'PeerInfo.ReportProfilePhoto'),
      menuLabel: translate('ReportPeer.Report'),
      onClick: props.onReport,
    },
    props.canSetAsMain && { icon: 'copy-media', label: translate('ProfilePhoto.SetMainPhoto'), onClick: setAsMain },
    props.canDelete && { icon: 'delete', label: translate('Delete'), isDestructive: true, onClick: askToDelete },
  ] satisfies (Action | false | undefined)[]);

  // The label is also the key, so two actions in the row must not have the same one. `progress` is
  // compared with undefined, since a download that has just started has the progress 0 and must
  // already show the spinner.
  function renderButton({ icon, label, href, isDisabled, progress, onClick }: Action) {
    return (
      <Button
        key={label}
        round
        size="smaller"
        color="translucent-white"
        ariaLabel={label}
        href={href}
        download={href && fileName}
        disabled={isDisabled}
        onClick={onClick}
      >
        {progress === undefined ? <Icon name={icon} /> : <ProgressSpinner progress={progress} size="s" transparent />}
      </Button>
    );
  }

  // The spinner stands beside the menu, so the progress can be seen while the menu is closed.
  // Without any action there is no menu at all. The prompts are also outside the menu, so they
  // don't depend on its content.
  if (isMobile) {
    return (
      <div className="MediaViewerActions-mobile">
        {isDownloading && <ProgressSpinner progress={loadProgress} size="s" noCross />}
        {actions.length > 0 && (
          <DropdownMenu trigger={MenuTrigger} positionX={translate.isRtl ? 'left' : 'right'}>
            {actions.map(({ icon, label, menuLabel = label, isDestructive, isDisabled, href, onClick }) => (
              <MenuItem
                icon={icon}
                destructive={isDestructive}
                disabled={isDisabled}
                href={href}
                download={href && fileName}
                onClick={onClick}
              >
                {menuLabel}
              </MenuItem>
            ))}
          </DropdownMenu>
        )}
        {deletePrompts}
      </div>
    );
  }

  // Close is added after the list rather than being part of it. It is therefore the last button,
  // appears even if no action is possible, and never gets into the mobile menu.
  return (
    <div className="MediaViewerActions">
      {actions.map(renderButton)}
      {renderButton({ icon: 'close', label: translate('Close'), onClick: props.onCloseMediaViewer })}
      {deletePrompts}
    </div>
  );
};

/**
 * Defined outside the component, so that the menu receives the same trigger component on every
 * render.
 */
const MenuTrigger = (props: DropdownTriggerProps) => <DropdownTrigger {...props} color="translucent-white" />;

/** Asks for confirmation. The item is remembered, because the viewer moves on before it is deleted. */
function useDeletion({ message, avatarPhoto, avatarOwner, onBeforeDelete }: OwnProps) {
  const translate = useTranslateFunction();
  const [isOpen, open, close] = useBooleanState();
  // A copy of the item from the moment Delete was pressed. It is empty at first, so no prompt is
  // rendered until then, and it stays filled after closing, so the prompt is then only switched by
  // `isOpen`.
  const [target, setTarget] = useState<Pick<OwnProps, 'message' | 'avatarPhoto' | 'avatarOwner'>>({});

  const askToDelete = useStableCallback(() => {
    setTarget({ message, avatarPhoto, avatarOwner });
    open();
  });
  // Used for photos only; messages are handled by `DeleteMessageModal`. `onBeforeDelete` has to
  // come first, so that the viewer isn't left on a photo that is going away. By then the props may
  // belong to the next item, so photo and owner are taken from `target`.
  const deletePhoto = useStableCallback(() => {
    onBeforeDelete();
    const photo = target.avatarPhoto!;
    const { id: ownerId } = target.avatarOwner!;
    if (isUserId(ownerId)) getActions().deleteProfilePhoto({ photo });
    else getActions().deleteChatPhoto({ chatId: ownerId, photo });
    close();
  });

  // A photo takes precedence over a message. The message prompt calls `onBeforeDelete` itself
  // through `onConfirm`.
  const deletePrompts = target.avatarPhoto ? (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate('AreYouSure')}
      confirmLabel={translate('Preview.DeletePhoto')}
      confirmIsDestructive
      confirmHandler={deletePhoto}
      onClose={close}
    />
  ) : (
    target.message && (
      <DeleteMessageModal
        isOpen={isOpen}
        isSchedule={target.message.isScheduled}
        message={target.message}
        onConfirm={onBeforeDelete}
        onClose={close}
      />
    )
  );
  return { askToDelete, deletePrompts };
}

export default memo(
  withGlobal<OwnProps>((global, { message, avatarPhoto, avatarOwner, canUpdateMedia }): StateProps => {
    const list = selectCurrentMessageList(global);
    // Permissions are looked up for the thread that is open, or for the main thread if no list is
    // open. For a profile photo the result is undefined, which counts as not allowed below.
    const allowed = message && selectAllowedMessageActions(global, message, list?.threadId ?? CHAT_MAIN_THREAD_ID);
    const canUpdatePhoto = canUpdateMedia && Boolean(avatarPhoto && avatarOwner);
    // If the owner has no known main photo, this is undefined and nothing can be set as main.
    // Otherwise the ids are compared: with main photo '7', photo '8' can be set and photo '7'
    // can't.
    const mainPhotoId = avatarOwner?.avatarHash;

    return {
      canForward: Boolean(allowed?.canForward),
      canDelete: Boolean(allowed?.canDelete) || canUpdatePhoto,
      canSetAsMain: canUpdatePhoto && mainPhotoId !== undefined && avatarPhoto!.id !== mainPhotoId,
      isProtected: selectIsMessageProtected(global, message),
      isDownloading: Boolean(message && selectIsDownloading(global, message)),
    };
  })(MediaViewerActions),
);
