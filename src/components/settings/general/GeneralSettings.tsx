/*
 * Lets the user change the text size, theme, time format and send key, and leads on to the screen
 * for the chat background. The values come in as props from the global state, and each control
 * writes its change back through setSettingOption, after which the new props move the selection.
 * The tray icon is the exception, since the desktop host stores it and useHostSetting keeps a
 * local copy. The theme needs a conversion in both directions, because one choice on the screen
 * stands for two stored settings.
 */
import { getSystemTheme } from '../../../app/theme/systemTheme';
import Vexel, {
  memo,
  PLATFORM_IS_ANDROID,
  PLATFORM_IS_IOS,
  PLATFORM_IS_MACOS,
  PLATFORM_IS_WINDOWS,
  scheduleAnimationFrame,
  useLayoutFlags,
  useStableCallback,
  useThrottledFunction,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import type { ThemeKey, TimeFormat, UserSettings } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import Checkbox from '../../ui/choices/Checkbox';
import RadioGroup from '../../ui/choices/RadioGroup';
import RangeSlider from '../../ui/choices/RangeSlider';
import ListItem from '../../ui/lists/ListItem';
import { useHostSetting } from './useHostSetting';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'onScreenSelect'>;
type StateProps = Pick<
  UserSettings,
  'messageTextSize' | 'theme' | 'shouldUseSystemTheme' | 'timeFormat' | 'messageSendKeyCombo'
>;
/**
 * The value 'auto' exists only in the radio group. It is never written to the theme setting, which
 * holds a real theme key.
 */
type ThemeChoice = ThemeKey | 'auto';

const MIN_TEXT_SIZE = 12;
const MAX_TEXT_SIZE = 20;
/**
 * The labels are keys for translate, which is available only inside the component, so they are
 * translated on each render.
 */
const TIME_FORMATS: { value: TimeFormat; label: string }[] = [
  { value: '12h', label: '12-hour' },
  { value: '24h', label: '24-hour' },
];

/** Settings for the look of the page, and for the key that sends a message. */
const GeneralSettings = ({
  onScreenSelect,
  messageTextSize,
  theme,
  shouldUseSystemTheme,
  timeFormat,
  messageSendKeyCombo,
}: OwnProps & StateProps) => {
  const { setSettingOption } = getActions();
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const { desktopBridge } = window;
  // The hook is called on all platforms, although the checkbox is shown only on Windows with a
  // desktop bridge.
  const [hasTrayIcon, setHasTrayIcon] = useHostSetting(
    desktopBridge?.getIsTrayIconEnabled,
    desktopBridge?.setIsTrayIconEnabled,
  );
  // Both parts must hold to hide the section. A narrow window on a Windows computer gives !(true
  // && false), so the choice stays, and so it does on an iOS or Android device with a wide layout.
  const hasSendKey = !(isMobile && (PLATFORM_IS_IOS || PLATFORM_IS_ANDROID));

  // The slider can fire several events per frame, and each change is sent to all other tabs.
  const setTextSize = useThrottledFunction(
    (size: number) => setSettingOption({ messageTextSize: size }),
    [],
    scheduleAnimationFrame,
  );

  // With a dark system, 'auto' stores { theme: 'dark', shouldUseSystemTheme: true }, while 'light'
  // stores { theme: 'light', shouldUseSystemTheme: false }. Both settings go in one call, so no
  // state in between has a new theme with the old flag.
  const setTheme = useStableCallback((choice: ThemeChoice) => {
    const isAuto = choice === 'auto';
    setSettingOption({ theme: isAuto ? getSystemTheme() : choice, shouldUseSystemTheme: isAuto });
  });
  // The flag records that the format was the user's own choice, so it has to be written together
  // with the value.
  const setTimeFormat = useStableCallback((value: TimeFormat) =>
    setSettingOption({ timeFormat: value, wasTimeFormatSetManually: true }),
  );

  // The theme group tests shouldUseSystemTheme first, because theme alone would mark light or dark
  // even in automatic mode. The send key is stored as 'ctrl-enter' on all platforms, and only its
  // label changes for Apple devices.
  return (
    <div className="custom-scroll">
      <section>
        <h4>{translate('SETTINGS')}</h4>
        <RangeSlider
          label={translate('TextSize')}
          min={MIN_TEXT_SIZE}
          max={MAX_TEXT_SIZE}
          value={messageTextSize}
          onChange={setTextSize}
        />
        <ListItem icon="photo" onClick={() => onScreenSelect(SettingsScreens.GeneralChatBackground)}>
          {translate('ChatBackground')}
        </ListItem>
        {desktopBridge && PLATFORM_IS_WINDOWS && (
          <Checkbox label={translate('GeneralSettings.StatusBarItem')} checked={hasTrayIcon} onCheck={setHasTrayIcon} />
        )}
      </section>
      <section>
        <h4>{translate('Theme')}</h4>
        <RadioGroup<ThemeChoice>
          name="theme"
          options={[
            { value: 'light', label: translate('EmptyChat.Appearance.Light') },
            { value: 'dark', label: translate('EmptyChat.Appearance.Dark') },
            { value: 'auto', label: translate('EmptyChat.Appearance.System') },
          ]}
          selected={shouldUseSystemTheme ? 'auto' : theme}
          onChange={setTheme}
        />
      </section>
      <section>
        <h4>{translate('Time Format')}</h4>
        <RadioGroup
          name="timeFormat"
          options={TIME_FORMATS.map(({ value, label }) => ({ value, label: translate(label) }))}
          selected={timeFormat}
          onChange={setTimeFormat}
        />
      </section>
      {hasSendKey && (
        <section>
          <h4>{translate('VoiceOver.Keyboard')}</h4>
          <RadioGroup
            name="messageSendKey"
            options={[
              {
                value: 'enter',
                label: translate('lng_settings_send_enter'),
                subLabel: translate('New line by Shift + Enter'),
              },
              {
                value: 'ctrl-enter',
                label: translate(
                  PLATFORM_IS_MACOS || PLATFORM_IS_IOS ? 'lng_settings_send_cmdenter' : 'lng_settings_send_ctrlenter',
                ),
                subLabel: translate('New line by Enter'),
              },
            ]}
            selected={messageSendKeyCombo}
            onChange={(value) => setSettingOption({ messageSendKeyCombo: value })}
          />
        </section>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(({ settings: { byKey } }): StateProps => {
    const { messageTextSize, theme, shouldUseSystemTheme, timeFormat, messageSendKeyCombo } = byKey;
    return { messageTextSize, theme, shouldUseSystemTheme, timeFormat, messageSendKeyCombo };
  })(GeneralSettings),
);
