/*
 * Lets the user crop a picture in a dialog, using a widget whose module is loaded on first need.
 * An effect creates a widget for each new file and binds the file to it; confirming then crops
 * through that widget and passes a JPEG file name and the data to `onChange`. The dialog does not
 * close itself after this: the parent has to clear `file`. The widget outlives that change and is
 * destroyed after the closing animation or before the next widget is made.
 */
import Vexel, {
  fileFromBlob,
  memo,
  readBlobAsDataUrl,
  useDeferredEffect,
  useLatestValueRef,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { IS_DEBUG } from '../../../shared/constants';
import { memoizeLoad } from '../../../shared/memoize';
import Button from '../Button';
import Modal from '../dialogs/Modal';
import Icon from '../Icon';
import Loading from '../placeholders/Loading';
import type { CropWidget } from './cropWidget';
import './CropModal.scss';

type OwnProps = {
  /** The picture to crop. The dialog is open while there is one. */
  file?: File;
  onChange: (croppedFile: File) => void;
  onClose: () => void;
};

type WidgetModule = typeof import('./cropWidget');

/**
 * Shared by all dialogs, so one mounted after the module has loaded starts out ready.
 */
let widgetModule: WidgetModule | undefined;

const loadWidgetModule = memoizeLoad(async () => {
  widgetModule = await import('./cropWidget');
});

const CropModal = ({ file, onChange, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const areaRef = usePersistentRef<HTMLDivElement>();
  const widgetRef = usePersistentRef<CropWidget>();
  const fileRef = useLatestValueRef(file);
  // Says whether confirming is possible right now. A ref takes effect immediately, while
  // `boundFile` is state and updates the button with the next render.
  const isBoundRef = usePersistentRef(false);
  const [boundFile, setBoundFile] = useState<File>();
  const [isReady, setIsReady] = useState(Boolean(widgetModule));

  const releaseWidget = useStableCallback(() => {
    widgetRef.current?.destroy();
    widgetRef.current = undefined;
  });

  useDeferredEffect(() => {
    if (!file) return undefined;

    // The first run may only start the loading. Setting `isReady` renders the area element and
    // runs this effect again, and then the widget has a place to be created in.
    if (!isReady) {
      loadWidgetModule().then(() => setIsReady(true), report);
      return undefined;
    }

    // Binding is asynchronous. If file B replaces A before A is bound, the late result of A is
    // ignored and cannot enable confirming for B.
    let isCurrent = true;
    releaseWidget();
    widgetRef.current = widgetModule!.createCropWidget(areaRef.current!, translate('MediaZoomIn'));
    bindFile(widgetRef.current, file).then(() => {
      if (!isCurrent) return;
      isBoundRef.current = true;
      setBoundFile(file);
    }, report);

    return () => {
      isCurrent = false;
      isBoundRef.current = false;
    };
  }, [file, isReady]);

  const handleConfirm = useStableCallback(async () => {
    if (!isBoundRef.current) return;
    // Cropping takes a moment. Until then, further presses must do nothing.
    isBoundRef.current = false;
    // A failed crop is reported and yields undefined, so it takes the same path as an empty
    // result: the user is notified and can confirm again.
    const blob = await widgetModule!.cropAvatar(widgetRef.current!).catch(report);
    // The user may have closed the dialog or chosen another picture in the meantime.
    if (fileRef.current !== file) return;
    if (blob) {
      onChange(fileFromBlob(blob, 'avatar.jpg'));
      return;
    }
    isBoundRef.current = true;
    getActions().showNotification({ message: translate('PictureHidden') });
  });

  return (
    <Modal
      isOpen={Boolean(file)}
      className="CropModal"
      title={translate('Drag to reposition')}
      hasCloseButton
      onClose={onClose}
      // The picture stays visible until the dialog has faded out.
      onCloseAnimationEnd={releaseWidget}
    >
      {isReady ? <div ref={areaRef} id="avatar-crop" data-foreign-widget /> : <Loading />}
      <Button
        className="confirm-button"
        round
        color="primary"
        ariaLabel={translate('CropImage')}
        // The button only works once the picture is shown.
        disabled={!file || boundFile !== file}
        onClick={handleConfirm}
      >
        <Icon name="check" />
      </Button>
    </Modal>
  );
};

async function bindFile(widget: CropWidget, file: File) {
  // If reading or binding fails, the caller reports it and the confirm button stays disabled.
  await widget.bind({ url: await readBlobAsDataUrl(file) });
}

function report(error: unknown) {
  if (IS_DEBUG) console.error(error);
}

export default memo(CropModal);
