import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { makePressKeyHandler } from '../helpers/pressKey';
import Icon from '../Icon';
import { AVATAR_FILE_TYPES } from './avatarFileTypes';
import CropModal from './CropModal';
import './AvatarEditable.scss';

type OwnProps = {
  title?: string;
  disabled?: boolean;
  isForForum?: boolean;
  /** The picture so far. Whoever made this URL also revokes it. */
  currentAvatarBlobUrl?: string;
  onChange: (file: File) => void;
};

const AvatarEditable = ({
  title = 'Change your profile picture',
  disabled,
  isForForum,
  currentAvatarBlobUrl,
  onChange,
}: OwnProps) => {
  const inputRef = usePersistentRef<HTMLInputElement>();
  const [chosenFile, setChosenFile] = useState<File>();
  const [croppedUrl, setCroppedUrl] = useState<string>();

  useDeferredEffect(() => (croppedUrl ? () => URL.revokeObjectURL(croppedUrl) : undefined), [croppedUrl]);
  useDeferredEffect(() => setCroppedUrl(undefined), [currentAvatarBlobUrl]);

  const handleChoose = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    setChosenFile(currentTarget.files?.[0]);
    // So that the same file can be chosen again
    currentTarget.value = '';
  });

  const handleCrop = useStableCallback((file: File) => {
    setChosenFile(undefined);
    setCroppedUrl(URL.createObjectURL(file));
    onChange(file);
  });

  const handleClose = useStableCallback(() => setChosenFile(undefined));
  const openDialog = useStableCallback(() => inputRef.current!.click());

  const url = croppedUrl ?? currentAvatarBlobUrl;

  return (
    <div className="AvatarEditable">
      {/* biome-ignore lint/a11y/useSemanticElements: for a label the browser opens the file dialog */}
      <label
        className={joinClassNames(url && 'filled', disabled && 'disabled', isForForum && 'rounded-square')}
        // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: it has the keys of a button
        role="button"
        tabIndex={disabled ? -1 : 0}
        title={title}
        aria-label={title}
        aria-disabled={disabled}
        onKeyDown={disabled ? undefined : makePressKeyHandler(openDialog)}
      >
        <input
          ref={inputRef}
          type="file"
          accept={AVATAR_FILE_TYPES}
          disabled={disabled}
          tabIndex={-1}
          onChange={handleChoose}
        />
        <Icon name="camera-add" />
        {url && <img src={url} alt="Avatar" draggable={false} />}
      </label>
      <CropModal file={chosenFile} onChange={handleCrop} onClose={handleClose} />
    </div>
  );
};

export default memo(AvatarEditable);
