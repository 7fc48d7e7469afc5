/*
 * Renders a shared contact from the data in the message itself, so name and number don't depend on
 * a known user. The global state adds the user for the avatar and the country codes for formatting
 * the number.
 */
import Vexel from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { selectUser } from '../../../../../global/selectors';
import { joinClassNames } from '../../../../../shared/classNames';
import { formatPhoneNumberWithCode } from '../../../../../shared/formats/phoneNumbers';
import type { AppCountry, AppUser } from '../../../../../shared/types';
import Avatar from '../../../../common/avatar/Avatar';
import { makeWordsPressable } from '../../../../common/helpers/makePressable';
import { renderText } from '../../../../common/helpers/renderText';
import type { ContentProps } from '../contentKind';
import './Contact.scss';

type StateProps = { user?: AppUser; phoneCodeList: AppCountry[] };

/** The `userId` of a contact without an account. */
const NOBODY = '0';

/** The name and phone number of a person. If they have an account, a click opens the chat. */
const Contact = ({ message, meta, user, phoneCodeList }: ContentProps & StateProps) => {
  // Requires a message with a contact. If one of the names is empty, the avatar uses the other,
  // and `trim` removes the space left over in the full name.
  const { firstName, lastName, phoneNumber, userId } = message.content.contact!;
  // Without an account there is no handler, which also leaves out the `interactive` class. Both
  // must depend on the same value, or the contact would look clickable without being so.
  const openChat = userId === NOBODY ? undefined : () => getActions().openChat({ id: userId });

  return (
    <div className={joinClassNames('Contact', openChat && 'interactive')} {...makeWordsPressable(openChat)}>
      <Avatar size="large" peer={user} text={firstName || lastName} />
      <div className="contact-info">
        <div className="contact-name" dir="auto">
          {renderText(`${firstName} ${lastName}`.trim())}
        </div>
        <div className="contact-phone ends-with-meta">
          <bdi>{formatPhoneNumberWithCode(phoneCodeList, phoneNumber)}</bdi>
          {meta}
        </div>
      </div>
    </div>
  );
};

export default withGlobal<ContentProps>(
  (global, { message }): StateProps => ({
    user: selectUser(global, message.content.contact!.userId),
    phoneCodeList: global.countryList.phoneCodes,
  }),
)(Contact);
