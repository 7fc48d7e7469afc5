/*
 * Draws the checkboxes and the volume slider for notifications in the browser, for three kinds of
 * chats and for contacts who join. The values come from the global settings, and each change goes
 * out as an action, so what is drawn is the stored state and not a local copy. The browser's
 * abilities are checked as well: they decide which of the web controls can be used and whether a
 * hint is shown.
 */
import { checkIfNotificationsSupported, hasPushSubscribeFailed, playNotificationSound } from '../../app/notifications';
import Vexel, {
  memo,
  useDebouncedFunction,
  useMemo,
  useMountEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { UserSettings } from '../../global/types';
import type { SettingsScreens } from '../../shared/enums';
import type { AppNotifyPeerType } from '../../shared/types';
import type { ScreenProps } from '../common/screens/screenTable';
import Checkbox from '../ui/choices/Checkbox';
import RangeSlider from '../ui/choices/RangeSlider';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = { settings: UserSettings };

const MAX_VOLUME = 10;
/** A sample of the sound is played this long after the slider has stopped. */
const SAMPLE_DELAY_MS = 500;

/**
 * Each entry names two keys of the user settings, and one section is drawn from it. `as const`
 * keeps those keys as literal types, so that `settings[notifications]` can be checked by the
 * compiler, while `satisfies` still checks each `peerType`.
 */
const PEER_TYPES = [
  {
    peerType: 'contact',
    titleLangKey: 'AutodownloadPrivateChats',
    labelLangKey: 'NotificationsForPrivateChats',
    notifications: 'hasPrivateChatsNotifications',
    previews: 'hasPrivateChatsMessagePreview',
  },
  {
    peerType: 'group',
    titleLangKey: 'FilterGroups',
    labelLangKey: 'NotificationsForGroups',
    notifications: 'hasGroupNotifications',
    previews: 'hasGroupMessagePreview',
  },
  {
    peerType: 'broadcast',
    titleLangKey: 'FilterChannels',
    labelLangKey: 'NotificationsForChannels',
    notifications: 'hasBroadcastNotifications',
    previews: 'hasBroadcastMessagePreview',
  },
] as const satisfies { peerType: AppNotifyPeerType; [key: string]: string }[];

/** Settings for notifications, on this device and for the whole account. */
const NotificationSettings = ({ isActive, settings }: OwnProps & StateProps) => {
  const { updateWebNotificationSettings, updateNotificationSettings, updateContactSignUpNotification } = getActions();
  const translate = useTranslateFunction();
  const { hasWebNotifications, hasPushNotifications, notificationSoundVolume, hasContactJoinedNotifications } =
    settings;
  // `isActive` is a dependency because the user may have changed the browser's permission in the meantime.
  const areSupported = useMemo(checkIfNotificationsSupported, [isActive, hasWebNotifications]);
  // If the browser blocks notifications, these settings have no effect.
  const areShown = areSupported && hasWebNotifications;
  // The hint is meant for a browser that has the `Notification` API although the check above
  // fails. Without the API there is nothing to allow, so only the disabled checkbox is left.
  const areBlocked = !areSupported && 'Notification' in window;
  // Push needs the general support first, so a failed check above also turns this off. The result
  // disables the second checkbox and replaces its state with a text that says so.
  const isPushSupported = areSupported && !hasPushSubscribeFailed();

  useMountEffect(() => getActions().loadNotificationSettings());

  // The volume comes in as an argument, so the sample has the level just chosen and needn't wait
  // until the new setting has come back as a prop.
  const playSampleLater = useDebouncedFunction(
    (volume: number) => playNotificationSound(undefined, volume),
    [],
    SAMPLE_DELAY_MS,
    true,
  );
  const setVolume = useStableCallback((volume: number) => {
    // The setting is stored on each step of the slider, and only the sample waits. A move from 3
    // to 5 over 4 stores 4 and 5, but if it is quick, only 5 is heard.
    updateWebNotificationSettings({ notificationSoundVolume: volume });
    playSampleLater(volume);
  });

  // A setting that is still undefined is described as disabled, like one that is false.
  const describe = (isOn?: boolean) =>
    translate(isOn ? 'UserInfo.NotificationsEnabled' : 'UserInfo.NotificationsDisabled');

  // Turning web notifications off also turns push off in the same update. Turning them on spreads
  // `false`, which adds no key, so the push setting stays as it is.
  return (
    <div className="custom-scroll">
      <section>
        <h4>{translate('Web notifications')}</h4>
        <Checkbox
          label={translate('Web notifications')}
          subLabel={describe(areShown)}
          checked={areShown}
          disabled={!areSupported}
          // The browser may refuse the permission before the next render.
          // Then no prop has changed, but the checkbox must still be reset.
          vexelExperimentControlled
          onCheck={(isOn) =>
            updateWebNotificationSettings({
              hasWebNotifications: isOn,
              ...(!isOn && { hasPushNotifications: false }),
            })
          }
        />
        {areBlocked && (
          <p className="hint">
            {translate('Your browser blocks notifications. You can allow them in its settings for this site.')}
          </p>
        )}
        <Checkbox
          label={translate('Offline notifications')}
          subLabel={isPushSupported ? describe(hasPushNotifications) : translate('Not supported')}
          checked={isPushSupported && hasPushNotifications}
          disabled={!areShown || !isPushSupported}
          // The browser may refuse push notifications, too. Then this checkbox must also be reset.
          vexelExperimentControlled
          onCheck={(isOn) => updateWebNotificationSettings({ hasPushNotifications: isOn })}
        />
        <RangeSlider label={translate('Sound')} max={MAX_VOLUME} value={notificationSoundVolume} onChange={setVolume} />
      </section>
      {PEER_TYPES.map(({ peerType, titleLangKey, labelLangKey, notifications, previews }) => {
        // The action takes both values of a peer type at once, so each checkbox sends its own new
        // value along with the present one of the other. `isSilent` is the reverse of what is
        // shown: with notifications on and previews off, unticking the first sends `isSilent:
        // true, shouldShowPreviews: false`.
        const hasNotifications = Boolean(settings[notifications]);
        const hasPreviews = Boolean(settings[previews]);
        return (
          <section key={peerType} aria-label={translate(titleLangKey)}>
            <h4>{translate(titleLangKey)}</h4>
            <Checkbox
              label={translate(labelLangKey)}
              subLabel={describe(hasNotifications)}
              checked={hasNotifications}
              onCheck={(isOn) =>
                updateNotificationSettings({ peerType, isSilent: !isOn, shouldShowPreviews: hasPreviews })
              }
            />
            <Checkbox
              label={translate('MessagePreview')}
              subLabel={describe(hasPreviews)}
              checked={hasPreviews}
              disabled={!hasNotifications}
              onCheck={(isOn) =>
                updateNotificationSettings({ peerType, isSilent: !hasNotifications, shouldShowPreviews: isOn })
              }
            />
          </section>
        );
      })}
      <section>
        <h4>{translate('PhoneOther')}</h4>
        <Checkbox
          label={translate('ContactJoined')}
          checked={Boolean(hasContactJoinedNotifications)}
          onCheck={(isOn) => updateContactSignUpNotification({ isSilent: !isOn })}
        />
      </section>
    </div>
  );
};

/**
 * The whole settings object is passed on because the sections look up their keys in it by name.
 */
export default memo(
  withGlobal<OwnProps>(({ settings }): StateProps => ({ settings: settings.byKey }))(NotificationSettings),
);
