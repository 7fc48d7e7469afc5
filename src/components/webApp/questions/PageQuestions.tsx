/*
 * Maps the current question of a page to one of three dialogs and passes the user's choice to the
 * matching answer function. At most one dialog is open, because all three depend on the type of
 * the same `question`. Closing a dialog counts as a refusal, so the page still gets its answer.
 */
import Vexel, { useTranslateFunction } from '../../../framework';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import type { PageQuestion } from '../bridge/usePageQuestions';
import PagePopupModal from './PagePopupModal';

type OwnProps = {
  isOpen: boolean;
  botName?: string;
  question?: PageQuestion;
  answerPopup: (buttonId?: string) => void;
  answerPhone: (isShared: boolean) => void;
  answerWriteAccess: (isAllowed: boolean) => void;
};

const PageQuestions = ({ isOpen, botName, question, answerPopup, answerPhone, answerWriteAccess }: OwnProps) => {
  const translate = useTranslateFunction();
  // While `isChecking` is true, the question exists but no prompt is shown. This covers both the
  // check before the prompt and the wait after the user's answer.
  const isWriteAccessAsked = question?.type === 'writeAccess' && !question.isChecking;

  return (
    <>
      <PagePopupModal
        isOpen={isOpen && question?.type === 'popup'}
        popup={question?.type === 'popup' ? question.popup : undefined}
        botName={botName}
        onAnswer={answerPopup}
      />
      <ConfirmPrompt
        isOpen={isOpen && question?.type === 'phone'}
        title={translate('ShareYouPhoneNumberTitle')}
        text={translate('AreYouSureShareMyContactInfoBot')}
        confirmLabel={translate('ContactShare')}
        confirmHandler={() => answerPhone(true)}
        onClose={() => answerPhone(false)}
      />
      <ConfirmPrompt
        isOpen={isOpen && isWriteAccessAsked}
        title={translate('lng_bot_allow_write_title')}
        text={translate('lng_bot_allow_write')}
        confirmLabel={translate('lng_bot_allow_write_confirm')}
        confirmHandler={() => answerWriteAccess(true)}
        onClose={() => answerWriteAccess(false)}
      />
    </>
  );
};

export default PageQuestions;
