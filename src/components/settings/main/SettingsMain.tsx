/*
 * Shows the user's profile, a row for each settings topic, an offer for premium, and links to
 * help. Most rows just pass their screen to onScreenSelect, and some show a current value at the
 * end. Data that the rows and the profile need is requested from here by effects, arrives in the
 * global state and returns as props. The question to support takes an extra step, because a prompt
 * has to be confirmed before the chat opens.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useMountEffect,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectIsPremiumPurchaseBlocked } from '../../../global/selectors';
import { FAQ_URL, PRIVACY_POLICY_URL } from '../../../shared/constants';
import { SettingsScreens } from '../../../shared/enums';
import type { AppLanguage, IconName } from '../../../shared/types';
import PremiumIcon from '../../common/peers/PremiumIcon';
import ChatExtra from '../../common/profile/ChatExtra';
import ProfileInfo from '../../common/profile/ProfileInfo';
import type { ScreenProps } from '../../common/screens/screenTable';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';
import './SettingsMain.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onScreenSelect'>;
/**
 * The user ID and the language list can be missing at first, so the profile and the language name
 * appear only once they are there.
 */
type StateProps = {
  currentUserId?: string;
  language: string;
  languages?: AppLanguage[];
  sessionsCount: number;
  canBuyPremium: boolean;
};

/** The first screen of the settings, with the user's profile and a row for each topic. */
const SettingsMain = ({
  isActive,
  onScreenSelect,
  currentUserId,
  language,
  languages,
  sessionsCount,
  canBuyPremium,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isAskingSupport, askSupport, stopAsking] = useBooleanState();

  // Runs again when the ID changes, and does nothing until there is one.
  useDeferredEffect(() => {
    if (currentUserId) getActions().loadProfilePhotos({ profileId: currentUserId });
  }, [currentUserId]);
  // The list is needed here just for the name in the language row. The language screen uses the
  // same setting, so a list that is already loaded isn't requested again.
  useMountEffect(() => {
    if (!languages) getActions().loadLanguages();
  });

  // The prompt is closed here explicitly, before the chat opens, so it doesn't stay over it.
  const openSupport = useStableCallback(() => {
    stopAsking();
    getActions().openSupportChat();
  });

  // The value is tested for truth, so 0 and an empty text leave the end of the row empty: 3
  // sessions show "3", but a count of 0 shows nothing.
  function renderScreen(icon: IconName, title: string, screen: SettingsScreens, value?: string | number) {
    return (
      <ListItem
        icon={icon}
        rightElement={value ? <span className="row-value">{value}</span> : undefined}
        onClick={() => onScreenSelect(screen)}
      >
        {translate(title)}
      </ListItem>
    );
  }

  // The profile may play video only while this screen is active. The language row looks up the
  // stored code in the list, so 'pl' shows the native name of Polish, and a missing list or an
  // unknown code shows no value.
  return (
    <div className="SettingsMain custom-scroll">
      <section>
        {currentUserId && <ProfileInfo userId={currentUserId} canPlayVideo={isActive} forceShowSelf />}
        {currentUserId && <ChatExtra chatOrUserId={currentUserId} forceShowSelf />}
      </section>
      <section>
        {renderScreen('settings', 'Parlevox.GeneralSettingsViewController', SettingsScreens.General)}
        {renderScreen('animations', 'Animations and Performance', SettingsScreens.Performance)}
        {renderScreen('unmute', 'Notifications', SettingsScreens.Notifications)}
        {renderScreen('data', 'DataSettings', SettingsScreens.DataStorage)}
        {renderScreen('lock', 'PrivacySettings', SettingsScreens.Privacy)}
        {renderScreen('folder', 'Filters', SettingsScreens.Folders)}
        {renderScreen('active-sessions', 'SessionsTitle', SettingsScreens.ActiveSessions, sessionsCount)}
        {renderScreen(
          'language',
          'Language',
          SettingsScreens.Language,
          languages?.find(({ langCode }) => langCode === language)?.nativeName,
        )}
        {renderScreen('stickers', 'StickersName', SettingsScreens.Stickers)}
      </section>
      {canBuyPremium && (
        <section>
          <ListItem leftElement={<PremiumIcon withGradient big />} onClick={() => getActions().openPremiumModal()}>
            {translate('ParlevoxPremium')}
          </ListItem>
        </section>
      )}
      <section>
        <ListItem icon="ask-support" onClick={askSupport}>
          {translate('AskAQuestion')}
        </ListItem>
        <ListItem icon="help" onClick={() => getActions().openUrl({ url: FAQ_URL })}>
          {translate('ParlevoxFaq')}
        </ListItem>
        <ListItem icon="privacy-policy" onClick={() => getActions().openUrl({ url: PRIVACY_POLICY_URL })}>
          {translate('PrivacyPolicy')}
        </ListItem>
      </section>
      <ConfirmPrompt
        isOpen={isAskingSupport}
        title={translate('AskAQuestion')}
        text={translate('lng_settings_ask_sure')}
        confirmLabel={translate('lng_settings_ask_ok')}
        confirmHandler={openSupport}
        onClose={stopAsking}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { language, languages } = global.settings.byKey;
    // Only the number of sessions is passed on, since the row needs nothing else about them. The
    // premium flag is turned round, so true means that the offer is shown.
    return {
      currentUserId: global.currentUserId,
      language,
      languages,
      sessionsCount: global.activeSessions.orderedHashes.length,
      canBuyPremium: !selectIsPremiumPurchaseBlocked(global),
    };
  })(SettingsMain),
);
