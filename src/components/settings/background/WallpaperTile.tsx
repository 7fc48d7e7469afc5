/*
 * Draws one wallpaper as a button with its thumbnail, its preview and, while something is in
 * progress, a spinner. A press hands the wallpaper to `chooseWallpaper` and waits for it; a press
 * during that time cancels it. The selected state comes from the parent, since the choice itself
 * is stored elsewhere.
 */
import Vexel, { memo, useMediaHashUrl, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import type { ThemeKey } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { UPLOADING_WALLPAPER_SLUG } from '../../../shared/enums';
import { getComma } from '../../../shared/formats/comma';
import type { AppWallpaper } from '../../../shared/types';
import ProgressSpinner from '../../ui/placeholders/ProgressSpinner';
import Spinner from '../../ui/placeholders/Spinner';
import { chooseWallpaper, dropAwaitedWallpaper } from './backgroundChoice';
import './WallpaperTile.scss';

type OwnProps = { wallpaper: AppWallpaper; place: string; theme: ThemeKey; isSelected: boolean };

/** A preview of a wallpaper. A press loads the whole picture and uses it as the background. */
const WallpaperTile = ({ wallpaper, place, theme, isSelected }: OwnProps) => {
  const translate = useTranslateFunction();
  const { id, thumbnail, previewBlobUrl } = wallpaper.document;
  const isUploading = wallpaper.slug === UPLOADING_WALLPAPER_SLUG;
  const loadedUrl = useMediaHashUrl(`wallpaper${id}?size=m`, Boolean(previewBlobUrl));
  // A preview that the document already carries takes precedence over the loaded one.
  const previewUrl = previewBlobUrl ?? loadedUrl;
  // Undefined means that nothing is being loaded. 0 is already a running load, so the check below
  // must not be for a truthy value.
  const [progress, setProgress] = useState<number>();
  const isLoading = progress !== undefined;

  // The second press only drops the wallpaper. The first call is still waiting; when its promise
  // settles, it clears the progress and the spinner goes.
  const handleClick = useStableCallback(async () => {
    if (isUploading) return;
    if (isLoading) {
      dropAwaitedWallpaper(theme);
      return;
    }
    setProgress(0);
    // `theme` is the one at the time of the press, even if the user switches to another before the
    // picture has arrived.
    await chooseWallpaper(theme, wallpaper, (loaded) => setProgress(loaded));
    setProgress(undefined);
  });

  return (
    <button
      type="button"
      className={joinClassNames('WallpaperTile', isSelected && 'selected')}
      aria-label={`${translate('Wallpaper')}${getComma(translate)}${place}`}
      aria-pressed={isSelected}
      onClick={handleClick}
    >
      {thumbnail && <img className="thumbnail" src={thumbnail.dataUri} alt="" draggable={false} />}
      {previewUrl && <img className="preview" src={previewUrl} alt="" draggable={false} />}
      {isUploading && (
        <span className="uploading">
          <Spinner color="white" />
        </span>
      )}
      {isLoading && <ProgressSpinner progress={progress} />}
    </button>
  );
};

export default memo(WallpaperTile);
