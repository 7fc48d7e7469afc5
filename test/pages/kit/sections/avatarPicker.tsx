/*
 * Shows the avatar field in four forms and, as an overlay, the dialog that crops a chosen picture.
 * The field takes the URL of the imported image directly, whereas the dialog needs a `File`, which
 * `Crop` first has to make from that image.
 */
import portrait from '../../../../src/assets/pictures/monkey.png';
import AvatarEditable from '../../../../src/components/ui/avatarPicker/AvatarEditable';
import CropModal from '../../../../src/components/ui/avatarPicker/CropModal';
import Vexel, { drawToCanvas, loadImageElement, useMountEffect, useState } from '../../../../src/framework';
import type { KitSection } from '../section';

const ignore = () => undefined;

/**
 * The file is undefined until the picture has been converted, and closing sets it back to
 * undefined.
 */
const Crop = () => {
  const [file, setFile] = useState<File>();

  useMountEffect(() => {
    void loadImageElement(portrait).then((image) => {
      // The image is drawn to a canvas, encoded as PNG and wrapped in a named `File`, much like
      // one picked from a disk. `toBlob` answers through a callback, so the state changes some
      // time after mounting.
      drawToCanvas(image).toBlob((blob) => setFile(new File([blob!], 'portrait.png', { type: 'image/png' })));
    });
  });

  return <CropModal file={file} onChange={ignore} onClose={() => setFile(undefined)} />;
};

export default {
  title: 'Avatar picker',
  examples: {
    'Without a picture, with one, of a forum, not to be changed': () => (
      <div className="row">
        <AvatarEditable onChange={ignore} />
        <AvatarEditable currentAvatarBlobUrl={portrait} onChange={ignore} />
        <AvatarEditable currentAvatarBlobUrl={portrait} isForForum onChange={ignore} />
        <AvatarEditable currentAvatarBlobUrl={portrait} disabled onChange={ignore} />
      </div>
    ),
  },
  overlays: { Crop },
} satisfies KitSection;
