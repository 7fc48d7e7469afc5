/*
 * Confirms the sending of a contact. Agreeing sends the contact as a message to the list named in
 * the dialog's data and then closes the dialog through the `onClose` of its parent, which also
 * handles a refusal.
 */
import Vexel, { useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import type { ContactRequestDialog } from '../../global/types';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import type { DialogProps } from './Dialogs';

/** Asks whether the user's phone number may be sent to a bot. */
const ContactRequest = ({
  contact,
  isOpen = false,
  onClose,
  onCloseAnimationEnd,
}: DialogProps & { contact: ContactRequestDialog }) => {
  const translate = useTranslateFunction();

  function share() {
    // The dialog's data mixes the target with the contact's own fields. The target is taken out,
    // so that it does not become part of the contact that is sent.
    const { messageList, ...ownContact } = contact;
    getActions().sendMessage({ contact: ownContact, messageList });
    onClose();
  }

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      title={translate('ShareYouPhoneNumberTitle')}
      text={translate('AreYouSureShareMyContactInfoBot')}
      confirmLabel={translate('OK')}
      confirmHandler={share}
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
    />
  );
};

export default ContactRequest;
