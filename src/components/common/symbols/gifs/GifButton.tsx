/*
 * Shows one GIF as a button that moves from a blurred thumbnail to a preview image and then to a
 * playing video. The flag isInSight drives this: it holds back both downloads, and the video is
 * mounted only while it is true. A click, the small cross and the context menu lead to the
 * callbacks of the owner, and a missing callback removes the matching controls.
 */
import { useBlurredCanvas } from '../../../../app/hooks/useBlurredCanvas';
import Vexel, {
  memo,
  type ObserveFn,
  useBooleanState,
  useContextMenuTrigger,
  useDeferredEffect,
  useEffectWithPrevious,
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppVideo } from '../../../../shared/types';
import { preventMessageInputBlurWithBubbling } from '../../../ui/helpers/preventMessageInputBlur';
import Icon from '../../../ui/Icon';
import ContextActionsMenu from '../../../ui/menus/ContextActionsMenu';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import OptimizedVideo from '../../../ui/OptimizedVideo';
import Spinner from '../../../ui/placeholders/Spinner';
import { getSendingActions } from '../sendingActions';
import './GifButton.scss';

type OwnProps = {
  gif: AppVideo;
  className?: string;
  tabIndex?: number;
  isSavedMessages?: boolean;
  /** Reports when the button is visible. The GIF is only loaded and played then. */
  observe: ObserveFn;
  onClick?: (gif: AppVideo, isSilent?: boolean, shouldSchedule?: boolean) => void;
  onUnsaveClick?: (gif: AppVideo) => void;
  onContextMenuToggle?: (isOpen: boolean) => void;
};

/** Clicks in this menu don't close the picker around the GIF. */
export const GIF_MENU_SELECTOR = '.gif-context-menu';

/** A GIF in a picker. It plays while it's visible. */
const GifButton = ({
  gif,
  className,
  tabIndex,
  isSavedMessages = false,
  observe,
  onClick,
  onUnsaveClick,
  onContextMenuToggle,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLButtonElement>();
  const isInSight = useIntersectionFlag(ref, observe);
  // The second argument turns loading off while the button is out of sight. The preview and the
  // full video have separate addresses, so the preview can appear before the video is there.
  const previewUrl = useMediaHashUrl(`gif${gif.id}?size=m`, !isInSight);
  const videoUrl = useMediaHashUrl(`gif${gif.id}`, !isInSight);
  const thumbRef = useBlurredCanvas(gif.thumbnail?.dataUri, Boolean(previewUrl));
  // Set when the video is ready, which hides the spinner.
  const [isSettled, settle, unsettle] = useBooleanState();
  // Once set, this stays set while the button is mounted: neither the video nor the spinner is
  // rendered again, and the still picture remains.
  const [isBroken, markBroken] = useBooleanState();

  // Leaving the visible area unmounts the video, so its ready state has to go too. Otherwise no
  // spinner would show on return, while a new video element is still getting ready.
  useDeferredEffect(() => {
    if (!isInSight) unsettle();
  }, [isInSight]);

  // Passes a copy with the video address, so the gif prop isn't changed. The address is undefined
  // if the video hasn't loaded yet. Both users of this function check onClick first, which the
  // non-null assertion relies on.
  const choose = (isSilent?: boolean, shouldSchedule?: boolean) =>
    onClick!({ ...gif, blobUrl: videoUrl }, isSilent, shouldSchedule);
  const handleClick = useStableCallback(() => {
    if (onClick) choose();
  });

  // With neither callback the menu would have no actions, so its trigger is disabled.
  const trigger = useContextMenuTrigger(ref, !onClick && !onUnsaveClick);
  useEffectWithPrevious(
    ([wasOpen]) => {
      // On the first run wasOpen is undefined and counts as closed. A menu that starts closed
      // therefore reports nothing, and the owner hears only of real changes.
      if (trigger.isContextMenuOpen !== Boolean(wasOpen)) onContextMenuToggle?.(trigger.isContextMenuOpen);
    },
    [trigger.isContextMenuOpen],
  );
  const unsave = useStableCallback((event: MouseEvent) => {
    // The cross lies inside the button, so without this the same click would also reach
    // handleClick and choose the GIF that is being removed.
    event.stopPropagation();
    onUnsaveClick!(gif);
  });

  function getActions(): ContextMenuAction[] {
    return [
      ...(onClick ? getSendingActions(translate, isSavedMessages, choose) : []),
      ...(onUnsaveClick
        ? [
            {
              title: translate('Delete'),
              icon: 'delete' as const,
              destructive: true,
              // Needs no stopPropagation, unlike unsave, as this handler doesn't belong to an
              // element inside the GIF button.
              handler: () => onUnsaveClick(gif),
            },
          ]
        : []),
    ];
  }

  // A GIF without a known size gets the horizontal class, since 0 < 0 is false. The thumbnail
  // canvas is in place only until the preview address is known.
  return (
    <>
      <button
        ref={ref}
        type="button"
        className={joinClassNames(
          'GifButton',
          (gif.width ?? 0) < (gif.height ?? 0) ? 'vertical' : 'horizontal',
          onClick && 'interactive',
          className,
        )}
        aria-label="GIF"
        tabIndex={tabIndex}
        onClick={handleClick}
        onMouseDown={preventMessageInputBlurWithBubbling}
        onContextMenu={trigger.handleContextMenu}
      >
        {previewUrl ? <img src={previewUrl} alt="" draggable={false} /> : <canvas ref={thumbRef} />}
        {isInSight && videoUrl && !isBroken && (
          <OptimizedVideo
            src={videoUrl}
            canPlay
            loop
            muted
            playsInline
            disablePictureInPicture
            preload="none"
            onReady={settle}
            onBroken={markBroken}
          />
        )}
        {isInSight && !isSettled && !isBroken && <Spinner color={previewUrl || gif.thumbnail ? 'white' : 'gray'} />}
        {onUnsaveClick && (
          // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users have the same action in the context menu
          <span className="gif-unsave-button" onClick={unsave}>
            <Icon name="close" />
          </span>
        )}
      </button>
      {trigger.contextMenuPosition && (
        <ContextActionsMenu
          className="gif-context-menu"
          actions={getActions()}
          triggerRef={ref}
          trigger={trigger}
          ariaLabel="GIF"
        />
      )}
    </>
  );
};

export default memo(GifButton);
