/*
 * Provides a hidden input that a parent clicks through `inputRef` to let the user choose and crop
 * an avatar. The chosen file opens the crop dialog, and the cropped one is passed to `onChange`
 * after the dialog's file has been cleared.
 */
import Vexel, { memo, openFileDialog, type Ref, useStableCallback, useState } from '../../../framework';
import { AVATAR_FILE_TYPES } from './avatarFileTypes';
import CropModal from './CropModal';

type OwnProps = {
  /** A click on this input opens the browser's file dialog. */
  inputRef: Ref<HTMLInputElement | undefined>;
  onChange: (file: File) => void;
};

const HiddenAvatarInput = ({ inputRef, onChange }: OwnProps) => {
  const [chosenFile, setChosenFile] = useState<File>();

  const handleClick = useStableCallback((event: MouseEvent) => {
    // Stops the input from opening its own file dialog, as the next call opens one and takes the
    // file from there.
    event.preventDefault();
    openFileDialog(AVATAR_FILE_TYPES, ({ target }) => setChosenFile((target as HTMLInputElement).files?.[0]), true);
  });

  const handleCrop = useStableCallback((file: File) => {
    setChosenFile(undefined);
    onChange(file);
  });

  const handleClose = useStableCallback(() => setChosenFile(undefined));

  return (
    <>
      <input ref={inputRef} type="file" hidden onClick={handleClick} />
      <CropModal file={chosenFile} onChange={handleCrop} onClose={handleClose} />
    </>
  );
};

export default memo(HiddenAvatarInput);
