/*
 * Renders the items of the main menu. Some switch the left column through onContentChange, some
 * open a chat or a web page, and the theme and animation items change settings in place. The shown
 * state of those two comes back through the global state: a press only sends the action, and the
 * new value arrives as a prop. The archive, bots, beta changelog and install items depend on
 * conditions.
 */
import { useFolderUnreadCounters } from '../../../app/hooks/folderHooks';
import { getPromptInstall } from '../../../app/page/installPrompt';
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  PERFORMANCE_PRESET_MAX,
  PERFORMANCE_PRESET_MEDIUM,
  PERFORMANCE_PRESET_MIN,
} from '../../../global/initialState';
import { selectTabRecord, selectTheme } from '../../../global/selectors';
import type { ThemeKey } from '../../../global/types';
import { ARCHIVED_FOLDER_ID, IS_BETA } from '../../../shared/constants';
import { LeftColumnContent } from '../../../shared/enums';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import type { AppAttachBot } from '../../../shared/types';
import AttachMenuBotItem from '../../common/bots/AttachMenuBotItem';
import Switcher from '../../ui/choices/Switcher';
import Toggle from '../../ui/choices/Toggle';
import CounterBadge from '../../ui/counters/CounterBadge';
import MenuItem from '../../ui/menus/MenuItem';

const BETA_CHANGELOG_URL = 'https://parlevox.example/beta';
const BUG_REPORT_URL = 'https://bugs.parlevox.example';

type OwnProps = {
  onContentChange: (content: LeftColumnContent) => void;
  /** Called when the menu of one of the items opens or closes. */
  onItemMenuToggle: (isOpen: boolean) => void;
};

type StateProps = {
  currentUserId?: string;
  theme: ThemeKey;
  /**
   * An index into ANIMATION_LEVELS, so it must be 0, 1 or 2. The render reads the entry at this
   * index without a check and would fail for another number.
   */
  animationLevel: number;
  canInstall?: boolean;
  /**
   * The archive gets an item here only when this is true.
   */
  isArchiveHidden: boolean;
  /**
   * Only the bots marked with isForSideMenu appear in this menu; the others are filtered out while
   * rendering.
   */
  attachBots: Record<string, AppAttachBot>;
};

/** From the fewest animations to the most. */
const ANIMATION_LEVELS = [
  { value: 'min', preset: PERFORMANCE_PRESET_MIN },
  { value: 'mid', preset: PERFORMANCE_PRESET_MEDIUM },
  { value: 'max', preset: PERFORMANCE_PRESET_MAX },
] as const;

/** The items of the main menu. */
const MainMenu = ({
  onContentChange,
  onItemMenuToggle,
  currentUserId,
  theme,
  animationLevel,
  canInstall,
  isArchiveHidden,
  attachBots,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The archive may have no entry in the counters, which gives undefined. Both undefined and 0
  // leave the badge without text, so an archive with nothing unread shows no number.
  const archivedUnreadCount = useFolderUnreadCounters()[ARCHIVED_FOLDER_ID]?.chatsCount;
  const isDark = theme === 'dark';

  // Saved messages are the user's chat with themselves, so the user's own id is enough to open
  // them.
  const openSavedMessages = useStableCallback(() => {
    getActions().openChat({ id: currentUserId, shouldReplaceHistory: true });
  });

  // Opens the same chat as the saved messages, but with the profile shown at its stories tab.
  const openOwnStories = useStableCallback(() => {
    getActions().openChatWithInfo({ id: currentUserId, shouldReplaceHistory: true, profileTab: 'stories' });
  });

  // The username comes from the translations, so each language can lead to its own tips channel.
  const openTips = useStableCallback(() => {
    getActions().openChatByUsername({ username: translate('Settings.TipsUsername') });
  });

  const toggleTheme = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    // Keeps the press from reaching the elements around the item, so that they don't react to it
    // as to a choice that ends the use of the menu. The user can then see the effect and press
    // again.
    event.stopPropagation();
    const { setSettingOption } = getActions();
    setSettingOption({ theme: isDark ? 'light' : 'dark' });
    // A theme picked by hand has to switch off the use of the system theme. Otherwise the two
    // settings would contradict each other.
    setSettingOption({ shouldUseSystemTheme: false });
  });

  const changeAnimationLevel = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    event.stopPropagation();
    // Steps to the next level and wraps around after the last: 0 becomes 1, 1 becomes 2, and 2
    // becomes (2 + 1) % 3 = 0.
    const level = (animationLevel + 1) % ANIMATION_LEVELS.length;
    getActions().setSettingOption({ animationLevel: level });
    // The level is only the position shown in the menu, while the preset holds the detailed
    // settings. Both have to be sent together, or the toggle would show a level that is not in
    // effect.
    getActions().updatePerformanceSettings(ANIMATION_LEVELS[level].preset);
  });

  // The hidden text announces the animation level to screen readers, counted from 1: level 0 reads
  // as "1 / 3". The switch for the dark theme is inactive because the item around it handles the
  // press. The install prompt is fetched at the moment of the click, not while rendering, and
  // nothing happens if there is none by then.
  return (
    <>
      <MenuItem icon="saved-messages" onClick={openSavedMessages}>
        {translate('SavedMessages')}
      </MenuItem>
      {isArchiveHidden && (
        <MenuItem
          icon="archive"
          clickArg={LeftColumnContent.Archived}
          onClick={(_, content) => onContentChange(content)}
        >
          <span className="menu-item-name">{translate('ArchivedChats')}</span>
          <CounterBadge text={archivedUnreadCount ? formatIntegerCompact(archivedUnreadCount) : undefined} />
        </MenuItem>
      )}
      <MenuItem icon="user" onClick={() => onContentChange(LeftColumnContent.Contacts)}>
        {translate('Contacts')}
      </MenuItem>
      {Object.values(attachBots)
        .filter(({ isForSideMenu }) => isForSideMenu)
        .map((bot) => (
          <AttachMenuBotItem key={bot.id} bot={bot} onMenuToggle={onItemMenuToggle} />
        ))}
      <MenuItem icon="play-story" onClick={openOwnStories}>
        {translate('Settings.MyStories')}
      </MenuItem>
      <MenuItem icon="settings" onClick={() => onContentChange(LeftColumnContent.Settings)}>
        {translate('Settings')}
      </MenuItem>
      <MenuItem icon="darkmode" isChecked={isDark} onClick={toggleTheme}>
        <span className="menu-item-name">{translate('lng_menu_night_mode')}</span>
        <Switcher
          id="darkmode"
          checked={isDark}
          label={translate(isDark ? 'lng_settings_disable_night_theme' : 'lng_settings_enable_night_theme')}
          inactive
        />
      </MenuItem>
      <MenuItem icon="animations" onClick={changeAnimationLevel}>
        <span className="menu-item-name capitalize">{translate('Appearance.Animations').toLowerCase()}</span>
        <span className="visually-hidden" aria-live="polite">
          {`${animationLevel + 1} / ${ANIMATION_LEVELS.length}`}
        </span>
        <Toggle value={ANIMATION_LEVELS[animationLevel].value} />
      </MenuItem>
      <MenuItem icon="help" onClick={openTips}>
        {translate('ParlevoxFeatures')}
      </MenuItem>
      <MenuItem icon="bug" href={BUG_REPORT_URL}>
        {translate('Report Bug')}
      </MenuItem>
      {IS_BETA && (
        <MenuItem icon="permissions" href={BETA_CHANGELOG_URL}>
          {translate('Beta Changelog')}
        </MenuItem>
      )}
      {canInstall && (
        <MenuItem icon="install" onClick={() => getPromptInstall()?.()}>
          {translate('Install App')}
        </MenuItem>
      )}
    </>
  );
};

/**
 * The install flag is read from the tab's own record, while the theme, animation level, archive
 * setting and bots come from state that isn't kept per tab here.
 */
export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      currentUserId: global.currentUserId,
      theme: selectTheme(global),
      animationLevel: global.settings.byKey.animationLevel,
      canInstall: selectTabRecord(global).canInstall,
      isArchiveHidden: global.archiveSettings.isHidden,
      attachBots: global.attachMenu.bots,
    }),
  )(MainMenu),
);
