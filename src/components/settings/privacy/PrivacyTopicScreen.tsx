/*
 * Composes a privacy screen from one or more subsections. The topic of the screen itself comes
 * first, and some topics add a related part below, depending on the chosen visibility.
 */
import Vexel, { memo } from '../../../framework';
import { withGlobal } from '../../../global';
import type { GlobalState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';
import PrivacySubsection from './PrivacySubsection';
import PublicPhoto from './PublicPhoto';
import { PRIVACY_TOPICS } from './privacyTopics';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'onScreenSelect'>;
type StateProps = Pick<GlobalState['settings'], 'privacy'>;

const { PrivacyPhoneNumber, PrivacyAddByPhone, PrivacyProfilePhoto, PrivacyPhoneCall, PrivacyPhoneP2P } =
  SettingsScreens;

/** The screen of a privacy setting, with others that belong to the same topic. */
const PrivacyTopicScreen = ({ screen, onScreenSelect, privacy }: OwnProps & StateProps) => {
  // Looks up the rules by the topic's own key, so an added subsection shows and changes its own
  // setting, not that of the screen.
  const render = (topic: SettingsScreens) => (
    <PrivacySubsection
      key={topic}
      screen={topic}
      rules={privacy[PRIVACY_TOPICS[topic]!.key]}
      onScreenSelect={onScreenSelect}
    />
  );

  // The public photo needs loaded rules, since it is of use only if some people can't see the real
  // one. The subsection for calls is added regardless of visibility.
  return (
    <div className="custom-scroll">
      {render(screen)}
      {screen === PrivacyProfilePhoto && privacy.profilePhoto && privacy.profilePhoto.visibility !== 'everybody' && (
        <PublicPhoto />
      )}
      {screen === PrivacyPhoneNumber && privacy.phoneNumber?.visibility === 'nobody' && render(PrivacyAddByPhone)}
      {screen === PrivacyPhoneCall && render(PrivacyPhoneP2P)}
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ settings: { privacy } }): StateProps => ({ privacy }))(PrivacyTopicScreen));
