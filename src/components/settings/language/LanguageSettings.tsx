/*
 * Lets the user choose the interface language and decide what can be translated. The translation
 * switches write their settings directly, but a new interface language passes through
 * useLanguageChoice, which first waits for its texts. Meanwhile the list marks the awaited
 * language with a loading state, and afterwards it shows the stored one again. The list of
 * languages is requested on mount if it is missing, with a loading placeholder in its place.
 */
import { setLanguage } from '../../../app/localization';
import Vexel, {
  HAS_DISPLAY_NAMES,
  memo,
  useMemo,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectIsCurrentUserPremium } from '../../../global/selectors';
import type { UserSettings } from '../../../global/types';
import { splitByPredicate } from '../../../shared/collections';
import { SettingsScreens } from '../../../shared/enums';
import { sleep } from '../../../shared/schedulers';
import type { AppLanguage } from '../../../shared/types';
import type { ScreenProps } from '../../common/screens/screenTable';
import Checkbox from '../../ui/choices/Checkbox';
import DeliberateRadioGroup from '../../ui/choices/DeliberateRadioGroup';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import './LanguageSettings.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'onScreenSelect'>;
type StateProps = Pick<
  UserSettings,
  'languages' | 'language' | 'canTranslate' | 'canTranslateChats' | 'doNotTranslate'
> & { isPremium: boolean };

/** Without a limit, the client would wait for the language pack as long as it is offline. */
const PATIENCE_MS = 15_000;

/** Settings for the language of the interface and for translations. */
const LanguageSettings = ({
  onScreenSelect,
  languages,
  language,
  canTranslate,
  canTranslateChats,
  doNotTranslate,
  isPremium,
}: OwnProps & StateProps) => {
  const { setSettingOption } = getActions();
  const translate = useTranslateFunction();
  const { awaited, choose } = useLanguageChoice();
  // Stays undefined as long as there are no languages, and this is what selects the placeholder
  // below.
  const options = useMemo(
    () =>
      languages &&
      putOwnFirst(languages).map(({ langCode, nativeName, name }) => ({
        value: langCode,
        label: nativeName,
        subLabel: name,
      })),
    [languages],
  );

  useMountEffect(() => {
    if (!languages?.length) getActions().loadLanguages();
  });

  // The stored switch can still be on for a user without premium. It then counts as off, both for
  // the checkbox and for showing the row of excluded languages.
  const areChatsTranslated = isPremium && canTranslateChats;
  // Text at the end of the row: nothing for an empty list, the name for a single language, and a
  // count for more. With an English interface, ['pl'] gives "Polish", and three codes give the
  // text for 3 languages.
  const excluded = useMemo(() => {
    if (doNotTranslate.length !== 1) return doNotTranslate.length ? translate('Languages', doNotTranslate.length) : '';
    return new Intl.DisplayNames([translate.code ?? 'en'], { type: 'language' }).of(doNotTranslate[0]);
  }, [doNotTranslate, translate]);

  return (
    <div className="custom-scroll">
      {HAS_DISPLAY_NAMES && (
        <section>
          <Checkbox
            label={translate('ShowTranslateButton')}
            checked={canTranslate}
            onCheck={(isOn) => setSettingOption({ canTranslate: isOn })}
          />
          <Checkbox
            className="premium-only"
            label={translate('ShowTranslateChatButton')}
            checked={areChatsTranslated}
            disabled={!isPremium}
            rightIcon={isPremium ? undefined : 'lock'}
            onClickLabel={
              isPremium ? undefined : () => getActions().openPremiumModal({ initialSection: 'translations' })
            }
            onCheck={(isOn) => setSettingOption({ canTranslateChats: isOn })}
          />
          {(canTranslate || areChatsTranslated) && (
            <ListItem
              rightElement={<span className="row-value">{excluded}</span>}
              onClick={() => onScreenSelect(SettingsScreens.DoNotTranslate)}
            >
              {translate('DoNotTranslate')}
            </ListItem>
          )}
          <p className="hint">{translate('lng_translate_settings_about')}</p>
        </section>
      )}
      <section>
        <h4>{translate('Localization.InterfaceLanguage')}</h4>
        {options ? (
          <DeliberateRadioGroup
            name="language-settings"
            options={options}
            selected={awaited ?? language}
            loadingOption={awaited}
            onChange={choose}
          />
        ) : (
          <Loading onRetry={getActions().loadLanguages} />
        )}
      </section>
    </div>
  );
};

/**
 * Stores the chosen language after its texts have loaded. If
 * the user quickly chooses another one, only that one counts.
 */
function useLanguageChoice() {
  // Both hold the same language code. The state redraws the list, while the ref lets a call that
  // resumes after its wait see the newest choice, which its own variables can't show.
  const awaitedRef = usePersistentRef<string>();
  const [awaited, setAwaited] = useState<string>();

  // Ref and state must change together, so they are set only through here.
  function wait(langCode: string | undefined) {
    awaitedRef.current = langCode;
    setAwaited(langCode);
  }

  const choose = useStableCallback(async (langCode: string) => {
    wait(langCode);
    // Handed to setLanguage and not called here, because the setting must not change before the
    // texts are there. If the time limit comes first, it may not have run yet.
    const store = () => {
      getActions().setSettingOption({ language: langCode });
      // Bots in the attachment menu have a name in each language, so they are loaded again.
      getActions().loadAttachBots();
    };
    // The race only ends the waiting. It doesn't stop the loading itself.
    await Promise.race([setLanguage(langCode, store), sleep(PATIENCE_MS)]);
    // If 'ar' is chosen and then 'pl', the call for 'ar' finds 'pl' in the ref and stops here.
    // Going on would remove the loading state that belongs to 'pl'.
    if (awaitedRef.current !== langCode) return;

    // From here on the list marks the stored language: the new one if store has run, otherwise the
    // old one.
    wait(undefined);
    // Sets the stored language again. This cancels a language pack that is still loading after the time limit.
    void setLanguage(getGlobal().settings.byKey.language);
  });

  return { awaited, choose };
}

/** Moves the language of the browser to the top of the list. */
function putOwnFirst(languages: readonly AppLanguage[]) {
  // The browser value 'pt-BR' becomes 'pt-br' and matches the codes 'pt-br' and 'pt'. Without a
  // browser language, English moves to the top.
  const browserLanguage = (navigator.language || 'en').toLowerCase();
  const [own, others] = splitByPredicate(
    languages,
    ({ langCode }) => langCode === browserLanguage || langCode === browserLanguage.slice(0, 2),
  );
  return [...own, ...others];
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { languages, language, canTranslate, canTranslateChats, doNotTranslate } = global.settings.byKey;
    return {
      languages,
      language,
      canTranslate,
      canTranslateChats,
      doNotTranslate,
      isPremium: selectIsCurrentUserPremium(global),
    };
  })(LanguageSettings),
);
