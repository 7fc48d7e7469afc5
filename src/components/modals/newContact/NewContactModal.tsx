/*
 * Holds the form for adding a contact by phone number or for naming a user who is already known.
 * The `newContact` record of the tab state may name a user: if it does, the number and status are
 * shown as text and `updateContact` is called, otherwise there is a phone field and
 * `importContact` is called. Opening the dialog fills the local state, typing changes only that
 * state, and `submit` sends it with trimmed names.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  useFocusAfterOpen,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import { selectTabRecord, selectUser, selectUserStatus } from '../../../global/selectors';
import { formatPhoneNumberWithCode } from '../../../shared/formats/phoneNumbers';
import type { AppCountry, AppUser, AppUserStatus } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import { useUserStatusText } from '../../common/peers/useUserStatusText';
import Checkbox from '../../ui/choices/Checkbox';
import AnswerButton from '../../ui/dialogs/AnswerButton';
import Modal from '../../ui/dialogs/Modal';
import InputText from '../../ui/fields/InputText';
import { countDigits, showNumber } from '../../ui/fields/phoneNumberInput';
import './NewContactModal.scss';

type OwnProps = { isOpen: boolean };
type StateProps = {
  /** Undefined if the contact is added by phone number. */
  user?: AppUser;
  userStatus?: AppUserStatus;
  /**
   * Countries with their calling codes, needed to format typed and stored numbers alike.
   */
  phoneCodeList: AppCountry[];
};

/** Adds a contact, or changes the name of one. */
const NewContactModal = ({ isOpen, user, userStatus, phoneCodeList }: OwnProps & StateProps) => {
  const { closeNewContactDialog, importContact, updateContact } = getActions();
  const translate = useTranslateFunction();
  const statusText = useUserStatusText(user, userStatus);
  // Goes to whichever field comes first: the phone number if there is no user, otherwise the first
  // name.
  const firstFieldRef = usePersistentRef<HTMLInputElement>();
  useFocusAfterOpen(firstFieldRef, isOpen);

  const [firstName, setFirstName] = useState('');
  const [lastName, setLastName] = useState('');
  const [phoneNumber, setPhoneNumber] = useState('');
  const [shouldSharePhoneNumber, setShouldSharePhoneNumber] = useState(true);
  // Fills the fields on opening and when another user is shown, but not on closing, so the content
  // stays while the dialog goes away. The dependency is the user's id and not the object; an
  // update of the same user must not overwrite what is being typed.
  useDeferredEffect(() => {
    if (!isOpen) return;
    setFirstName(user?.firstName ?? '');
    setLastName(user?.lastName ?? '');
    setPhoneNumber('');
    setShouldSharePhoneNumber(true);
  }, [isOpen, user?.id]);

  // After trimming, a first name made of blanks is empty and therefore counts as missing. The last
  // name may be empty.
  const names = { firstName: firstName.trim(), lastName: lastName.trim() };
  // A number is required only if there is no user, and it needs at least one digit: "+" is not
  // enough, "+1" is. A known user with a hidden number can thus still be saved.
  const isComplete = Boolean(names.firstName && (user || countDigits(phoneNumber)));

  const close = useStableCallback(() => closeNewContactDialog());
  // The dialog only closes after the server has accepted the contact, so that the user can correct the number.
  const submit = useStableCallback(() => {
    // The Enter key calls this function through the modal and so bypasses the disabled button,
    // which makes the check necessary here too.
    if (!isComplete) return;
    // The number is passed on as it is displayed, spaces included, for example "+1 202 555 0104".
    if (user) updateContact({ userId: user.id, ...names, shouldSharePhoneNumber });
    else importContact({ phoneNumber, ...names });
  });

  const handlePhoneNumber = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    // A space after the calling code would be added again each time the user deletes it.
    const number = formatPhoneNumberWithCode(phoneCodeList, currentTarget.value).trimEnd();
    // The input element and the state get the same text. If they differed, the next render would
    // replace what the user sees.
    showNumber(currentTarget, number);
    setPhoneNumber(number);
  });

  // The number is renamed on destructuring because `phoneNumber` is already the content of the
  // input field in this component. A user without a number gets a text saying that it is hidden.
  function renderUser({ phoneNumber: userPhoneNumber }: AppUser) {
    return (
      <div className="contact-details">
        <p className="contact-phone">
          {userPhoneNumber ? formatPhoneNumberWithCode(phoneCodeList, userPhoneNumber) : translate('MobileHidden')}
        </p>
        <p className="contact-status">{statusText}</p>
      </div>
    );
  }

  // This part is rendered only for a known user, which is why only `updateContact` receives the
  // choice to share one's own number.
  function renderSharing(contact: AppUser) {
    const name = getUserFirstOrLastName(contact);
    return (
      <>
        {!contact.phoneNumber && (
          <p className="note">
            {renderText(translate('NewContact.Phone.Hidden.Text', name), ['emoji', 'simple_markdown'])}
          </p>
        )}
        <Checkbox
          label={translate('lng_new_contact_share')}
          checked={shouldSharePhoneNumber}
          onCheck={setShouldSharePhoneNumber}
        />
        <p className="note">{renderText(translate('AddContact.SharedContactExceptionInfo', name))}</p>
      </>
    );
  }

  // The avatar takes the typed names instead of the stored ones and so changes with the input.
  // Trimming removes the blank between the names if one is missing: "Dee" and "" give "Dee". The
  // typed text is passed separately as well, since there is no peer when a contact is added by
  // number.
  return (
    <Modal className="NewContactModal" title={translate('NewContact')} isOpen={isOpen} onClose={close} onEnter={submit}>
      <Avatar size="jumbo" peer={user && { ...user, firstName, lastName }} text={`${firstName} ${lastName}`.trim()} />
      {user ? (
        renderUser(user)
      ) : (
        <InputText
          ref={firstFieldRef}
          label={translate('lng_contact_phone')}
          value={phoneNumber}
          inputMode="tel"
          autoComplete="off"
          onInput={handlePhoneNumber}
        />
      )}
      <InputText
        ref={user && firstFieldRef}
        label={translate('FirstName')}
        value={firstName}
        autoComplete="off"
        onInput={({ currentTarget }) => setFirstName(currentTarget.value)}
      />
      <InputText
        label={translate('LastName')}
        value={lastName}
        autoComplete="off"
        onInput={({ currentTarget }) => setLastName(currentTarget.value)}
      />
      {user && renderSharing(user)}
      <div className="dialog-buttons">
        <AnswerButton disabled={!isComplete} onClick={submit}>
          {translate('Done')}
        </AnswerButton>
        <AnswerButton onClick={close}>{translate('Cancel')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // Without a user id both user props stay undefined, which switches the component to entry by
    // phone number.
    const { userId } = selectTabRecord(global).newContact ?? {};
    return {
      user: userId ? selectUser(global, userId) : undefined,
      userStatus: userId ? selectUserStatus(global, userId) : undefined,
      phoneCodeList: global.countryList.phoneCodes,
    };
  })(NewContactModal),
);
