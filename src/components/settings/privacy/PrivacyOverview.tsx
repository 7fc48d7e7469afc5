/*
 * Draws the main privacy page: blocked users, locks, web sessions, a row for each listed privacy
 * topic, and a few checkboxes. It holds no state of its own. Effects request fresh data, the state
 * mapping turns the global state into props, and the controls either open another screen or
 * dispatch an action. A changed value therefore becomes visible when the global state changes.
 */
import Vexel, { memo, useDeferredEffect, useMountEffect, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectCanUseCacheApi, selectIsCurrentUserPremium } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { IconName } from '../../../shared/types';
import type { ScreenProps } from '../../common/screens/screenTable';
import Checkbox from '../../ui/choices/Checkbox';
import ListItem from '../../ui/lists/ListItem';
import PrivacyTopicRow from './PrivacyTopicRow';
import { PRIVACY_TOPICS } from './privacyTopics';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onScreenSelect'>;

type StateProps = {
  hasPassword?: boolean;
  hasPasscode?: boolean;
  canSetPasscode: boolean;
  /**
   * Comes from the stored total, not from the length of the list of blocked ids, so the two can be
   * loaded to different extents.
   */
  blockedCount: number;
  webSessionsCount: number;
  isSensitiveEnabled?: boolean;
  /**
   * Unless this is true, the section with the sensitive content checkbox isn't rendered.
   */
  canChangeSensitive?: boolean;
  /**
   * Read from the app config. While the config is missing this is undefined, and the section for
   * archiving new chats stays hidden.
   */
  canAutoarchive?: boolean;
  shouldAutoarchive?: boolean;
  canDisplayChatInTitle: boolean;
  isPremium: boolean;
  privacy: GlobalState['settings']['privacy'];
};

/**
 * Sets the order of the rows. Each screen here must have an entry in `PRIVACY_TOPICS`, because the
 * lookup in the render asserts it. `PrivacyAddByPhone` and `PrivacyPhoneP2P` are left out, since
 * they are parts of other screens and have none of their own.
 */
const TOPIC_SCREENS = [
  SettingsScreens.PrivacyPhoneNumber,
  SettingsScreens.PrivacyLastSeen,
  SettingsScreens.PrivacyProfilePhoto,
  SettingsScreens.PrivacyBio,
  SettingsScreens.PrivacyForwarding,
  SettingsScreens.PrivacyPhoneCall,
  SettingsScreens.PrivacyGroupChats,
  SettingsScreens.PrivacyVoiceMessages,
];

/** The list of all settings for privacy and security. */
const PrivacyOverview = ({
  isActive,
  onScreenSelect,
  hasPassword,
  hasPasscode,
  canSetPasscode,
  blockedCount,
  webSessionsCount,
  isSensitiveEnabled,
  canChangeSensitive,
  canAutoarchive,
  shouldAutoarchive,
  canDisplayChatInTitle,
  isPremium,
  privacy,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const actions = getActions();

  // Requested once per mount. The blocked users and web authorizations are needed here for the
  // counts in the first section.
  useMountEffect(() => {
    actions.loadBlockedUsers();
    actions.loadPrivacySettings();
    actions.loadContentSettings();
    actions.loadWebAuthorizations();
  });
  // Requested each time the screen becomes active, not just on mount. Coming back from the
  // password screens thus asks again whether a password is set.
  useDeferredEffect(() => {
    if (!isActive) return;
    actions.loadGlobalPrivacySettings();
    actions.loadPasswordInfo();
  }, [isActive]);

  // A count of zero leaves the right side empty instead of showing "0".
  function renderCount(icon: IconName, title: string, count: number, screen: SettingsScreens) {
    return (
      <ListItem
        icon={icon}
        rightElement={count ? <span className="row-value">{count}</span> : undefined}
        onClick={() => onScreenSelect(screen)}
      >
        {translate(title)}
      </ListItem>
    );
  }

  // An undefined `isOn` reads as off, so a lock whose state isn't known yet is shown as
  // "PasswordOff".
  function renderLock(icon: IconName, title: string, isOn: boolean | undefined, screen: SettingsScreens) {
    return (
      <ListItem icon={icon} multiline onClick={() => onScreenSelect(screen)}>
        <span className="title">{translate(title)}</span>
        <span className="subtitle">{translate(isOn ? 'PasswordOn' : 'PasswordOff')}</span>
      </ListItem>
    );
  }

  // The state of a lock also selects its target: with a passcode the row opens `PasscodeEnabled`,
  // without one `PasscodeDisabled`. The web sessions row vanishes at zero, while the row for
  // blocked users stays. Only voice messages can be locked, and only without Premium. The
  // checkboxes with possibly undefined values convert them with `Boolean`, so unknown is shown as
  // unchecked.
  return (
    <div className="custom-scroll">
      <section>
        {renderCount('delete-user', 'BlockedUsers', blockedCount, SettingsScreens.PrivacyBlockedUsers)}
        {canSetPasscode &&
          renderLock(
            'key',
            'Passcode',
            hasPasscode,
            hasPasscode ? SettingsScreens.PasscodeEnabled : SettingsScreens.PasscodeDisabled,
          )}
        {renderLock(
          'lock',
          'TwoStepVerification',
          hasPassword,
          hasPassword ? SettingsScreens.TwoFaEnabled : SettingsScreens.TwoFaDisabled,
        )}
        {webSessionsCount > 0 &&
          renderCount('web', 'PrivacySettings.WebSessions', webSessionsCount, SettingsScreens.ActiveWebsites)}
      </section>
      <section>
        <h4>{translate('PrivacyTitle')}</h4>
        {TOPIC_SCREENS.map((screen) => (
          <PrivacyTopicRow
            key={screen}
            screen={screen}
            rules={privacy[PRIVACY_TOPICS[screen]!.key]}
            isLocked={screen === SettingsScreens.PrivacyVoiceMessages && !isPremium}
            onScreenSelect={onScreenSelect}
          />
        ))}
      </section>
      {canAutoarchive && (
        <section>
          <h4>{translate('NewChatsFromNonContacts')}</h4>
          <Checkbox
            label={translate('ArchiveAndMute')}
            subLabel={translate('ArchiveAndMuteInfo')}
            checked={Boolean(shouldAutoarchive)}
            onCheck={(shouldArchiveAndMuteNewNonContact) =>
              actions.updateGlobalPrivacySettings({ shouldArchiveAndMuteNewNonContact })
            }
          />
        </section>
      )}
      <section>
        <h4>{translate('lng_settings_window_system')}</h4>
        <Checkbox
          label={translate('lng_settings_title_chat_name')}
          checked={canDisplayChatInTitle}
          onCheck={(isShown) => actions.setSettingOption({ canDisplayChatInTitle: isShown })}
        />
      </section>
      {canChangeSensitive && (
        <section>
          <h4>{translate('lng_settings_sensitive_title')}</h4>
          <Checkbox
            label={translate('lng_settings_sensitive_disable_filtering')}
            subLabel={translate('lng_settings_sensitive_about')}
            checked={Boolean(isSensitiveEnabled)}
            onCheck={actions.updateContentSettings}
          />
        </section>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // The password flag is among the general settings, but the passcode flag has its own part of
    // the state. `privacy` is passed whole, and the render picks the rules for each row by the
    // topic's key.
    const { byKey, privacy } = global.settings;
    return {
      hasPassword: byKey.hasPassword,
      hasPasscode: global.passcode.hasPasscode,
      canSetPasscode: selectCanUseCacheApi(global),
      blockedCount: global.blocked.totalCount,
      webSessionsCount: global.activeWebSessions.orderedHashes.length,
      isSensitiveEnabled: byKey.isSensitiveEnabled,
      canChangeSensitive: byKey.canChangeSensitive,
      canAutoarchive: global.appConfig?.canDisplayAutoarchiveSetting,
      shouldAutoarchive: byKey.shouldArchiveAndMuteNewNonContact,
      canDisplayChatInTitle: byKey.canDisplayChatInTitle,
      isPremium: selectIsCurrentUserPremium(global),
      privacy,
    };
  })(PrivacyOverview),
);
