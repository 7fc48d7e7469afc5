/*
 * Lets the user set, replace or remove the fallback profile photo. The photo is part of the user's
 * full info, so the component requests that info if it is missing. Uploading goes through a hidden
 * file input, and removal through a confirmation prompt. Both end in a dispatched action, and the
 * new photo arrives through the state.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectUser, selectUserFullInfo } from '../../../global/selectors';
import type { AppPhoto, AppUser } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import HiddenAvatarInput from '../../ui/avatarPicker/HiddenAvatarInput';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';

/**
 * `photo` is undefined both when there is none and when the full info isn't loaded. `hasFullInfo`
 * tells the two cases apart.
 */
type StateProps = { currentUser?: AppUser; hasFullInfo: boolean; photo?: AppPhoto };

/** The photo for people who may not see the user's real profile photo. */
const PublicPhoto = ({ currentUser, hasFullInfo, photo }: StateProps) => {
  const translate = useTranslateFunction();
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [isRemoving, askToRemove, stopAsking] = useBooleanState();

  // Has a value just while the info is missing and the user is known. It turns undefined once the
  // info arrives, so the effect makes no further request.
  const missingId = hasFullInfo ? undefined : currentUser?.id;
  useDeferredEffect(() => {
    if (missingId) getActions().loadFullUser({ userId: missingId });
  }, [missingId]);

  // `isFallback` marks the upload as the public photo instead of the main one.
  const upload = useStableCallback((file: File) => getActions().uploadProfilePhoto({ file, isFallback: true }));
  // The assertion relies on the render: the row that opens the prompt exists only when there is a
  // photo.
  const remove = useStableCallback(() => {
    stopAsking();
    getActions().deleteProfilePhoto({ photo: photo! });
  });

  // The first row forwards its click to the hidden input, which opens the file dialog. Its label
  // depends on whether there is a photo to replace.
  return (
    <section>
      <ListItem icon="camera-add" onClick={() => inputRef.current!.click()}>
        {translate(photo ? 'Privacy.ProfilePhoto.UpdatePublicPhoto' : 'Privacy.ProfilePhoto.SetPublicPhoto')}
      </ListItem>
      <HiddenAvatarInput inputRef={inputRef} onChange={upload} />
      {photo && (
        <ListItem
          leftElement={<Avatar photo={photo} peer={currentUser} noPersonalPhoto size="mini" className="row-icon" />}
          destructive
          onClick={askToRemove}
        >
          {translate(
            photo.isVideo ? 'Privacy.ProfilePhoto.RemovePublicVideo' : 'Privacy.ProfilePhoto.RemovePublicPhoto',
          )}
        </ListItem>
      )}
      <p className="hint">{translate('Privacy.ProfilePhoto.PublicPhotoInfo')}</p>
      <ConfirmPrompt
        isOpen={isRemoving}
        text={translate('Privacy.ResetPhoto.Confirm')}
        confirmLabel={translate('Delete')}
        confirmIsDestructive
        confirmHandler={remove}
        onClose={stopAsking}
      />
    </section>
  );
};

export default memo(
  withGlobal((global): StateProps => {
    // The assertion means that this must be rendered with a current user in the state.
    const userId = global.currentUserId!;
    const fullInfo = selectUserFullInfo(global, userId);
    return {
      currentUser: selectUser(global, userId),
      hasFullInfo: Boolean(fullInfo),
      photo: fullInfo?.fallbackPhoto,
    };
  })(PublicPhoto),
);
