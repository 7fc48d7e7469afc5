import Vexel, {
  memo,
  useBooleanState,
  useHistoryLayer,
  useMountEffect,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectCanUseCacheApi } from '../../global/selectors';
import type { AppLanguage } from '../../shared/types';
import ScreenHeader from '../common/ScreenHeader';
import SignOutPrompt from '../common/SignOutPrompt';
import Button from '../ui/Button';
import RadioGroup from '../ui/choices/RadioGroup';
import InputText from '../ui/fields/InputText';
import ListItem from '../ui/ListItem';
import './Settings.scss';

type OwnProps = { isActive: boolean; onReset: () => void };
type StateProps = { canSetPasscode: boolean; hasPasscode?: boolean; languages?: AppLanguage[]; language: string };

/** What the user decides about this client. */
const Settings = ({
  isActive,
  onReset,
  canSetPasscode,
  hasPasscode,
  languages = [],
  language,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [passcode, setPasscode] = useState('');
  const [isSigningOut, askToSignOut, stopAsking] = useBooleanState();
  useHistoryLayer({ isActive, onBack: onReset });
  useMountEffect(() => getActions().loadLanguages());

  const savePasscode = useStableCallback((event: SubmitEvent) => {
    event.preventDefault();
    if (!passcode) return;
    getActions().setPasscode({ passcode });
    setPasscode('');
  });
  const setLanguage = useStableCallback((langCode: string) => getActions().setSettingOption({ language: langCode }));

  return (
    <div id="Settings" className="left-screen" dir={translate.isRtl ? 'rtl' : undefined}>
      <ScreenHeader title={translate('Settings')} onBack={onReset} />
      <div className="custom-scroll">
        {canSetPasscode && (
          <section>
            <h4>{translate('Passcode')}</h4>
            {hasPasscode ? (
              <>
                <ListItem icon="lock" onClick={() => getActions().lockScreen()}>
                  {translate('ShortcutsController.Others.LockByPasscode')}
                </ListItem>
                <ListItem icon="password-off" onClick={() => getActions().clearPasscode()}>
                  {translate('Passcode.TurnOff')}
                </ListItem>
              </>
            ) : (
              <form className="passcode-form" autoComplete="off" onSubmit={savePasscode}>
                <InputText
                  label={translate('Passcode')}
                  value={passcode}
                  onInput={({ currentTarget }) => setPasscode(currentTarget.value)}
                />
                <Button type="submit" disabled={!passcode}>
                  {translate('EnablePasscode')}
                </Button>
              </form>
            )}
          </section>
        )}
        <section>
          <h4>{translate('Language')}</h4>
          <RadioGroup
            name="language"
            options={languages.map(({ langCode, nativeName, name }) => ({
              label: nativeName,
              subLabel: name,
              value: langCode,
            }))}
            selected={language}
            onChange={setLanguage}
          />
        </section>
        <section>
          <ListItem icon="logout" destructive onClick={askToSignOut}>
            {translate('AccountSettings.Logout')}
          </ListItem>
        </section>
      </div>
      <SignOutPrompt isOpen={isSigningOut} onClose={stopAsking} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      canSetPasscode: selectCanUseCacheApi(global),
      hasPasscode: global.passcode.hasPasscode,
      languages: global.settings.byKey.languages,
      language: global.settings.byKey.language,
    }),
  )(Settings),
);
