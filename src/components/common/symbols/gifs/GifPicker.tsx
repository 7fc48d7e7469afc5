/*
 * Shows the saved GIFs from the global state as a grid of GifButtons, or a message or loading
 * state in its place. The scrolling element is shared by two hooks: one reports which buttons are
 * visible, the other handles the arrow keys. Choosing a GIF goes to the owner, while removing one
 * goes through a global action.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useIntersectionPool,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppVideo } from '../../../../shared/types';
import Loading from '../../../ui/placeholders/Loading';
import { useArrowGrid } from '../picker/useArrowGrid';
import GifButton from './GifButton';
import './GifPicker.scss';

type OwnProps = {
  className?: string;
  canSendGifs: boolean;
  isSavedMessages: boolean;
  onGifSelect: (gif: AppVideo, isSilent?: boolean, shouldSchedule?: boolean) => void;
  onContextMenuToggle?: (isOpen: boolean) => void;
};

type StateProps = { savedGifs?: AppVideo[] };

const SIGHT_DEBOUNCE_MS = 300;

/** Offers the GIFs that the user has saved. */
const GifPicker = ({
  className,
  canSendGifs,
  isSavedMessages,
  savedGifs,
  onGifSelect,
  onContextMenuToggle,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  // The list itself is the root, so a GIF counts as visible by its place in the list. The debounce
  // delays the reports while the user scrolls, so GIFs that just pass by needn't start loading.
  const { observe } = useIntersectionPool({ rootRef: ref, debounceMs: SIGHT_DEBOUNCE_MS });
  const grid = useArrowGrid(ref);

  // Asks for the list only if GIFs may be sent, and does so again if that permission arrives
  // later.
  useDeferredEffect(() => {
    if (canSendGifs) getActions().loadSavedGifs();
  }, [canSendGifs]);

  const unsave = useStableCallback((gif: AppVideo) => getActions().saveGif({ gif, shouldUnsave: true }));

  // The order of the checks matters. Without the permission nothing is requested here, so testing
  // savedGifs first could leave the loading state on screen for good. An undefined list means not
  // loaded yet, an empty one means that nothing is saved.
  function renderContent() {
    if (!canSendGifs)
      return <div className="picker-disabled">{translate('Sending GIFs is not allowed in this chat.')}</div>;
    if (!savedGifs) return <Loading onRetry={getActions().loadSavedGifs} />;
    if (!savedGifs.length) return <div className="picker-disabled">{translate('No saved GIFs.')}</div>;
    return (
      <div className="gif-grid" vexelFastList>
        {savedGifs.map((gif) => (
          <GifButton
            key={gif.id}
            gif={gif}
            tabIndex={-1}
            isSavedMessages={isSavedMessages}
            observe={observe}
            onClick={onGifSelect}
            onUnsaveClick={unsave}
            onContextMenuToggle={onContextMenuToggle}
          />
        ))}
      </div>
    );
  }

  return (
    <div ref={ref} className={joinClassNames('GifPicker custom-scroll', className)} role="toolbar" {...grid}>
      {renderContent()}
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ gifs }): StateProps => ({ savedGifs: gifs.saved.gifs }))(GifPicker));
