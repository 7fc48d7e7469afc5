/*
 * Lets the user upload a wallpaper, go to the colour picker, reset or blur the background, or pick
 * one of the loaded wallpapers. Everything applies to the current theme, which `withGlobal`
 * selects together with its settings. The tiles do the choosing themselves; this component only
 * tells each one whether it is selected and where it stands in the list.
 */
import Vexel, {
  memo,
  openFileDialog,
  useMountEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectTheme } from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { SettingsScreens, UPLOADING_WALLPAPER_SLUG } from '../../../shared/enums';
import type { AppWallpaper } from '../../../shared/types';
import { makeRefresher } from '../../common/helpers/makeRefresher';
import { resetBackground } from '../../common/helpers/resetBackground';
import type { ScreenProps } from '../../common/screens/screenTable';
import Checkbox from '../../ui/choices/Checkbox';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import { dropAwaitedWallpaper } from './backgroundChoice';
import WallpaperTile from './WallpaperTile';
import './BackgroundSettings.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'onScreenSelect'>;
type StateProps = {
  theme: ThemeKey;
  background?: string;
  isBlurred?: boolean;
  wallpapers?: readonly AppWallpaper[];
};

/**
 * Made once for the module, so all mounts of the screen share one refresher.
 */
const refreshWallpapers = makeRefresher(() => getActions().loadWallpapers());

/** Settings for the background of chats in the current theme. */
const BackgroundSettings = ({ onScreenSelect, theme, background, isBlurred, wallpapers }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // While a picture is being uploaded, a placeholder with this slug stands at the head of the
  // list. Only the first entry is checked, so the placeholder must stay there. The upload item is
  // disabled meanwhile.
  const isUploading = wallpapers?.[0]?.slug === UPLOADING_WALLPAPER_SLUG;

  useMountEffect(() => refreshWallpapers(Boolean(wallpapers)));

  const upload = useStableCallback(() =>
    openFileDialog(
      'image/jpeg',
      ({ target }) => {
        // `files` can be null or empty, and then `file` is undefined and nothing is uploaded.
        const [file] = (target as HTMLInputElement).files ?? [];
        if (file) getActions().uploadWallpaper(file);
      },
      true,
    ),
  );
  // The wallpaper that is still being loaded is given up first. Otherwise it could arrive after
  // the reset and take the place of the default background.
  const reset = useStableCallback(() => {
    dropAwaitedWallpaper(theme);
    resetBackground(theme);
  });

  // An undefined list means that it hasn't loaded, so a placeholder with a retry is shown, whereas
  // an empty list gives an empty grid. Positions are counted from 1: of three wallpapers, the one
  // at index 0 is announced as 1 of 3.
  return (
    <div className="BackgroundSettings custom-scroll">
      <section>
        <ListItem icon="camera-add" disabled={isUploading} onClick={upload}>
          {translate('UploadImage')}
        </ListItem>
        <ListItem icon="edit" onClick={() => onScreenSelect(SettingsScreens.GeneralChatBackgroundColor)}>
          {translate('SetColor')}
        </ListItem>
        <ListItem icon="revote" onClick={reset}>
          {translate('ThemeResetToDefaults')}
        </ListItem>
        <Checkbox
          label={translate('BackgroundBlurred')}
          checked={Boolean(isBlurred)}
          onCheck={(isOn) => getActions().setThemeSettings({ theme, isBlurred: isOn })}
        />
      </section>
      {wallpapers ? (
        <div className="wallpapers">
          {wallpapers.map((wallpaper, index) => (
            <WallpaperTile
              key={wallpaper.slug}
              wallpaper={wallpaper}
              place={translate('%d of %d', [index + 1, wallpapers.length])}
              theme={theme}
              isSelected={wallpaper.slug === background}
            />
          ))}
        </div>
      ) : (
        <Loading onRetry={getActions().loadWallpapers} />
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // Both the theme and its background are read here, so a change of theme while the screen is
    // open also changes the selected tile and the blur checkbox.
    const theme = selectTheme(global);
    const { background, isBlurred } = global.settings.themes[theme];
    return { theme, background, isBlurred, wallpapers: global.settings.loadedWallpapers };
  })(BackgroundSettings),
);
