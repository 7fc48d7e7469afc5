/*
 * Shows one button labelled in the browser's language, and nothing while that label is missing or
 * the interface already uses that language. The label comes from a hook that loads it only while
 * connected. A click switches the language and, from the callback given to setLanguage, stores the
 * choice for signing in and in the settings.
 */
import { loadLangStringInLanguage, setLanguage } from '../../app/localization';
import { storeSignInLanguage } from '../../app/localization/signInLanguage';
import Vexel, { useDeferredEffect, useState } from '../../framework';
import { getActions, withGlobal } from '../../global';
import Button from '../ui/Button';

type StateProps = { isConnected: boolean; language: string };

/** Offers to continue in the browser's language. The text is in that language. */
const LanguageOffer = ({ isConnected, language }: StateProps) => {
  const [isLoading, setIsLoading] = useState(false);
  const browserLanguage = detectBrowserLanguage();
  const label = useLangStringInLanguage(isConnected ? browserLanguage : undefined, 'ContinueOnThisLanguage');

  if (!label || browserLanguage === language) return undefined;

  async function accept() {
    setIsLoading(true);
    await setLanguage(browserLanguage, () => {
      storeSignInLanguage(browserLanguage);
      getActions().setSettingOption({ language: browserLanguage });
    });
    setIsLoading(false);
  }

  return (
    <Button isText isLoading={isLoading} onClick={accept}>
      {label}
    </Button>
  );
};

function detectBrowserLanguage() {
  const language = navigator.language.toLowerCase();
  // 'pt-BR' stays 'pt-br', while 'pt-PT' becomes 'pt' and 'en-US' becomes 'en'.
  return language === 'pt-br' ? language : language.slice(0, 2);
}

function useLangStringInLanguage(langCode: string | undefined, key: string) {
  const [text, setText] = useState<string>();

  useDeferredEffect(() => {
    if (!langCode) return undefined;

    // The cleanup clears this flag, so a late answer for an earlier language or key can't replace
    // the current text.
    let isLatest = true;
    void loadLangStringInLanguage(langCode, key).then((loaded) => {
      if (isLatest) setText(loaded);
    });
    return () => {
      isLatest = false;
    };
  }, [langCode, key]);

  // The loaded text stays in the state while offline, so after a reconnect the label is back
  // without waiting.
  return langCode ? text : undefined;
}

export default withGlobal(
  ({ connectionState, settings }): StateProps => ({
    isConnected: connectionState === 'connectionStateReady',
    language: settings.byKey.language,
  }),
)(LanguageOffer);
