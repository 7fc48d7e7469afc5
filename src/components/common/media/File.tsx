/*
 * Draws a file as a row with an icon or preview, its name, its size and optionally a sender and
 * date. Everything about the transfer comes in through props: they choose between action icon and
 * spinner, and `onClick` determines whether there is anything to press. The name is split into a
 * beginning and an ending in separate elements, with a pattern that depends on the direction of
 * the name. `renderIcon` prefers a picture and falls back to a coloured icon with the extension.
 */
import { useBlurredCanvas } from '../../../app/hooks/useBlurredCanvas';
import Vexel, {
  memo,
  type Ref,
  useOpenClassNames,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatHumanDateWithTime, formatPastTimeShort } from '../../../shared/formats/dateFormats';
import { startsRightToLeft } from '../../../shared/formats/textDirection';
import type { IconName } from '../../../shared/types';
import Icon from '../../ui/Icon';
import Link from '../../ui/Link';
import ProgressSpinner from '../../ui/placeholders/ProgressSpinner';
import RevealTransition from '../../ui/transitions/RevealTransition';
import { formatTransferSize, getColorFromExtension } from '../helpers/documentFiles';
import { makePressable } from '../helpers/makePressable';
import { getDocumentThumbnailDimensions } from '../helpers/mediaSizes';
import { renderText } from '../helpers/renderText';
import './selectControl.scss';
import './File.scss';

type OwnProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  name: string;
  /** In bytes. */
  size: number;
  extension?: string;
  /** The date in seconds. */
  timestamp?: number;
  /** The sender, which is shown in lists of files. */
  sender?: VexelNode;
  /**
   * Drawn blurred beneath the preview until that appears. If both are missing, the icon with the
   * extension is shown.
   */
  thumbnailDataUri?: string;
  previewData?: string;
  className?: string;
  smaller?: boolean;
  isTransferring?: boolean;
  isUploading?: boolean;
  isSelectable?: boolean;
  isSelected?: boolean;
  /** From 0 to 1. */
  transferProgress?: number;
  /** Shows what a click does. */
  actionIcon?: IconName;
  /**
   * Without it, the file has neither an action icon nor a button role.
   */
  onClick?: () => void;
  onDateClick?: () => void;
};

/**
 * Longer extensions are left out of the icon: `xlsx` is shown, `manifest` isn't.
 */
const MAX_EXTENSION_LENGTH = 4;
/**
 * The end of the name stays visible, however long the name is. It shows, for example, that a file with the icon of a
 * picture is a program.
 */
const FILE_ENDING = /\.\w{1,10}$/;
/**
 * Left-to-right words before the ending of a right-to-left name are read towards it, so they stay with it. A name can't
 * reverse them by invisible marks and thereby pass a program off as a picture.
 */
const RTL_NAME_ENDING = /(?:[^\P{L}\u0590-\u08ff][^\u0590-\u08ff\p{Bidi_Control}]*)?\.\w{1,10}$/u;

const File = ({
  ref,
  name,
  size,
  extension = '',
  timestamp,
  sender,
  thumbnailDataUri,
  previewData,
  className,
  smaller,
  isTransferring,
  isUploading,
  isSelectable,
  isSelected,
  transferProgress,
  actionIcon = 'download',
  onClick,
  onDateClick,
}: OwnProps) => {
  const translate = useTranslateFunction();
  // Keeps the value of the first render. A preview that is there from the start needs no blurred
  // canvas, while one that arrives later keeps the canvas beneath it as it appears.
  const [hadPreview] = useState(Boolean(previewData));
  const thumbRef = useBlurredCanvas(thumbnailDataUri, hadPreview);
  const previewClassNames = useOpenClassNames(previewData);
  // The colour ignores case, though the icon shows the extension as it is written.
  const colorClassName = getColorFromExtension(extension.toLowerCase());
  // During an upload, the spinner receives `onClick` to cancel. The container around it must not
  // be pressable then, or one click could count twice.
  const isInteractive = Boolean(onClick) && !isUploading;
  // For `boats.zip` the ending is `.zip`. For a Hebrew word followed by ` 1 final.pdf` it is
  // `final.pdf`, because it has to start with a letter that isn't from a right-to-left script, and
  // the digit stays with the name. If an invisible mark stands between `a` and `gpj.exe`, the
  // match can't cross it and begins at `gpj`. A name such as `README` has no match, and the ending
  // is empty.
  const [ending = ''] = (startsRightToLeft(name) ? RTL_NAME_ENDING : FILE_ENDING).exec(name) ?? [];

  function renderIcon() {
    if (!thumbnailDataUri && !previewData) {
      return (
        <div className={joinClassNames('file-icon', colorClassName)}>
          {extension.length <= MAX_EXTENSION_LENGTH && (
            <span className="file-ext" dir="auto">
              {extension}
            </span>
          )}
        </div>
      );
    }

    // These dimensions only apply to the sharp image.
    const { width, height } = getDocumentThumbnailDimensions(smaller);
    return (
      <div className="file-preview media-inner">
        {!hadPreview && <canvas ref={thumbRef} className="thumbnail" />}
        {previewData && (
          <img
            src={previewData}
            className={joinClassNames('full-media', previewClassNames)}
            width={width}
            height={height}
            draggable={false}
            alt=""
          />
        )}
      </div>
    );
  }

  // The row follows the direction of the language, but the title uses `dir="auto"`, so the name
  // follows its own first letters. The beginning of the name is cut by `name.length -
  // ending.length`, since a plain negative index would become 0 for an empty ending and drop the
  // whole name. With a sender, the date moves from the subtitle to a short form at the end of the
  // row. A `timestamp` of 0 counts as no date, and others are turned from seconds into
  // milliseconds.
  return (
    <div
      ref={ref}
      className={joinClassNames(
        'File',
        className,
        smaller && 'smaller',
        isInteractive && 'interactive',
        isSelected && 'file-is-selected',
      )}
      dir={translate.isRtl ? 'rtl' : undefined}
    >
      {isSelectable && <div className="message-select-control">{isSelected && <Icon name="select" />}</div>}
      <div className="file-icon-container" {...(isInteractive && { ...makePressable(onClick), 'aria-label': name })}>
        {renderIcon()}
        <RevealTransition className={joinClassNames('file-progress', colorClassName)} isOpen={Boolean(isTransferring)}>
          <ProgressSpinner
            progress={transferProgress}
            size={smaller ? 's' : 'm'}
            onClick={isUploading ? onClick : undefined}
          />
        </RevealTransition>
        {onClick && <Icon name={actionIcon} className={joinClassNames('action-icon', isTransferring && 'hidden')} />}
      </div>
      <div className="file-info">
        <div className="file-title" dir="auto" title={name}>
          <span className="file-name">{renderText(name.slice(0, name.length - ending.length))}</span>
          <span className="file-ending">{ending}</span>
        </div>
        <div className="file-subtitle">
          <span dir="auto">{formatTransferSize(size, isTransferring ? transferProgress : undefined)}</span>
          {sender && (
            <>
              <span className="bullet" />
              <span className="file-sender">{sender}</span>
            </>
          )}
          {!sender && Boolean(timestamp) && (
            <>
              <span className="bullet" />
              <Link onClick={onDateClick}>{formatHumanDateWithTime(translate, timestamp! * 1000)}</Link>
            </>
          )}
        </div>
      </div>
      {sender && Boolean(timestamp) && (
        <Link className="message-date" onClick={onDateClick}>
          {formatPastTimeShort(translate, timestamp! * 1000)}
        </Link>
      )}
    </div>
  );
};

export default memo(File);
