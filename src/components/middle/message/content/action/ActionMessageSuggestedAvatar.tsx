/*
 * Shows a suggested profile photo or video and lets its receiver use it. A click takes one of
 * three paths: a video asks for confirmation, a photo goes to the crop dialog, and everything else
 * opens the media viewer. The first two end in the same upload action, which gets `isSuggested` in
 * both cases.
 */
import { fetchMedia } from '../../../../../app/media';
import Vexel, {
  downloadAsBlob,
  fileFromBlob,
  memo,
  useMediaHashUrl,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../../../framework';
import { getActions } from '../../../../../global';
import { getMessageMediaHash, getVideoAvatarMediaHash } from '../../../../../global/helpers';
import { ApiMediaFormat, CHAT_MAIN_THREAD_ID } from '../../../../../shared/constants';
import { MediaViewerOrigin } from '../../../../../shared/enums';
import type { AppMessage } from '../../../../../shared/types';
import Avatar from '../../../../common/avatar/Avatar';
import CropModal from '../../../../ui/avatarPicker/CropModal';
import Button from '../../../../ui/Button';
import ConfirmPrompt from '../../../../ui/dialogs/ConfirmPrompt';

type OwnProps = {
  message: AppMessage;
  /** The sentence that tells who has suggested the photo. */
  children: VexelNode;
};

/** A profile photo that somebody has suggested to the user, who can accept it here. */
const ActionMessageSuggestedAvatar = ({ message, children }: OwnProps) => {
  const translate = useTranslateFunction();
  // The file is also the open state of the crop dialog: setting it opens the dialog, and undefined
  // closes it.
  const [photoFile, setPhotoFile] = useState<File>();
  const [isVideoDialogOpen, setIsVideoDialogOpen] = useState(false);
  // The parent renders this component only if it has found a suggested photo in the message, so
  // neither value is checked here.
  const photo = message.content.action!.photo!;
  // The user who sent the suggestion can only look at it.
  const canTakeOver = !message.isOutgoing;
  const fullPhotoUrl = useMediaHashUrl(getMessageMediaHash(message, 'full'));

  // A photo whose full size has no URL yet opens in the viewer, since there is nothing to crop.
  const handleClick = useStableCallback(async () => {
    if (canTakeOver && photo.isVideo) {
      setIsVideoDialogOpen(true);
    } else if (canTakeOver && fullPhotoUrl) {
      setPhotoFile(fileFromBlob(await downloadAsBlob(fullPhotoUrl), 'avatar.jpg'));
    } else {
      getActions().openMediaViewer({
        chatId: message.chatId,
        threadId: CHAT_MAIN_THREAD_ID,
        mediaId: message.id,
        origin: MediaViewerOrigin.SuggestedAvatar,
      });
    }
  });

  const closePhotoDialog = useStableCallback(() => setPhotoFile(undefined));
  // The dialog closes before the upload starts, so it doesn't wait for the result.
  const handleCrop = useStableCallback((file: File) => {
    closePhotoDialog();
    getActions().uploadProfilePhoto({ file, isSuggested: true });
  });

  const closeVideoDialog = useStableCallback(() => setIsVideoDialogOpen(false));
  const handleVideoConfirm = useStableCallback(async () => {
    closeVideoDialog();
    // The prompt is already closed at this point. If the video can't be fetched, nothing is
    // uploaded and the profile stays as it is.
    const url = await fetchMedia(getVideoAvatarMediaHash(photo), ApiMediaFormat.BlobUrl);
    if (!url) return;

    // The start time comes from the first video size that has one. The comparison with undefined
    // matters because 0 is a valid time: for sizes with undefined, 0 and 2, the result is 0.
    getActions().uploadProfilePhoto({
      file: fileFromBlob(await downloadAsBlob(url), 'avatar.mp4'),
      isSuggested: true,
      isVideo: true,
      videoTs: photo.videoSizes?.find(({ videoStartTs }) => videoStartTs !== undefined)?.videoStartTs,
    });
  });

  return (
    <div className="action-message-suggested-avatar">
      {/* biome-ignore lint/a11y: keyboard users have the button below */}
      <div className="clickable" onClick={handleClick}>
        <Avatar photo={photo} size="jumbo" withVideo={photo.isVideo} loopIndefinitely />
      </div>
      <span dir="auto">{children}</span>
      <Button className="action-message-button" size="tiny" color="translucent-white" pill fluid onClick={handleClick}>
        {translate(photo.isVideo ? 'ViewVideoAction' : 'ViewPhotoAction')}
      </Button>
      <CropModal file={photoFile} onChange={handleCrop} onClose={closePhotoDialog} />
      <ConfirmPrompt
        isOpen={isVideoDialogOpen}
        title={translate('SuggestedVideo')}
        textParts={children}
        confirmHandler={handleVideoConfirm}
        onClose={closeVideoDialog}
      />
    </div>
  );
};

export default memo(ActionMessageSuggestedAvatar);
