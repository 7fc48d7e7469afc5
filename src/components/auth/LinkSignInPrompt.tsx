import { clearWebAuthToken } from '../../app/page/locationHash';
import { expectOutsideQuestion } from '../../app/page/outsideQuestions';
import Vexel, { useMountEffect, useStableCallback, useState, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import LanguageOffer from './LanguageOffer';

/**
 * Asks before the link that has opened the page signs the user in. Anybody can make such
 * a link to an account of their own, and then read there what the user writes.
 */
const LinkSignInPrompt = () => {
  const translate = useTranslateFunction();
  const [isOpen, setIsOpen] = useState(false);

  useMountEffect(() => {
    expectOutsideQuestion();
    setIsOpen(true);
  });

  const accept = useStableCallback(() => {
    setIsOpen(false);
    getActions().signInByLink();
  });

  const refuse = useStableCallback(() => {
    setIsOpen(false);
    clearWebAuthToken();
  });

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate('Login.Link.Title')}
      confirmLabel={translate('Login.Link.Confirm')}
      confirmHandler={accept}
      onClose={refuse}
    >
      <p>{translate('Login.Link.Text')}</p>
      <LanguageOffer />
    </ConfirmPrompt>
  );
};

export default LinkSignInPrompt;
