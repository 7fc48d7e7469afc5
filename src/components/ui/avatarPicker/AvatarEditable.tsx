/*
 * Shows the current avatar in a button and lets the user replace it. A click on the button opens
 * the file dialog of a hidden input, the chosen file opens the crop dialog, and the cropped file
 * goes to `onChange` while its object URL is shown at once. The chosen file is the only thing that
 * keeps the dialog open, so cropping and closing both clear it.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  useEffectWithPrevious,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Icon from '../Icon';
import { AVATAR_FILE_TYPES } from './avatarFileTypes';
import CropModal from './CropModal';
import './AvatarEditable.scss';

type OwnProps = {
  title?: string;
  disabled?: boolean;
  isForForum?: boolean;
  /** The current picture. The component that created this URL also revokes it. */
  currentAvatarBlobUrl?: string;
  onChange: (file: File) => void;
};

const AvatarEditable = ({ title: givenTitle, disabled, isForForum, currentAvatarBlobUrl, onChange }: OwnProps) => {
  const translate = useTranslateFunction();
  const title = givenTitle ?? translate('Change your profile picture');
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [chosenFile, setChosenFile] = useState<File>();
  const [croppedUrl, setCroppedUrl] = useState<string>();

  // Object URLs hold their file in memory until they are revoked. The cleanup releases each one
  // when another takes its place or the component unmounts.
  useDeferredEffect(() => (croppedUrl ? () => URL.revokeObjectURL(croppedUrl) : undefined), [croppedUrl]);
  // A change from one URL to another, or to none, drops the cropped picture, so the picture shown
  // follows the prop again.
  useEffectWithPrevious(
    ([formerUrl]) => {
      // The first URL may arrive after the user has chosen a new picture, and must not replace that.
      if (formerUrl) setCroppedUrl(undefined);
    },
    [currentAvatarBlobUrl],
  );

  // Without a selection the first file is undefined, which leaves the dialog closed. The file is
  // read before the input is emptied, since that clears the list.
  const handleChoose = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    setChosenFile(currentTarget.files?.[0]);
    // Otherwise there is no event if the user chooses the same file again.
    currentTarget.value = '';
  });

  const handleCrop = useStableCallback((file: File) => {
    setChosenFile(undefined);
    setCroppedUrl(URL.createObjectURL(file));
    onChange(file);
  });

  const handleClose = useStableCallback(() => setChosenFile(undefined));
  const openDialog = useStableCallback(() => inputRef.current!.click());

  // The user's own crop wins over the prop, so the new picture is visible before the parent passes
  // a new URL.
  const url = croppedUrl ?? currentAvatarBlobUrl;

  return (
    <div className="AvatarEditable">
      <button
        type="button"
        className={joinClassNames(url && 'filled', disabled && 'disabled', isForForum && 'rounded-square')}
        title={title}
        aria-label={title}
        disabled={disabled}
        onClick={openDialog}
      >
        <Icon name="camera-add" />
        {url && <img src={url} alt="" draggable={false} />}
      </button>
      <input ref={inputRef} type="file" hidden accept={AVATAR_FILE_TYPES} onChange={handleChoose} />
      <CropModal file={chosenFile} onChange={handleCrop} onClose={handleClose} />
    </div>
  );
};

export default memo(AvatarEditable);
