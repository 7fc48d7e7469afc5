/*
 * Previews an invite and lets the user accept or cancel it. The type of chat selects a set of
 * language keys, and `isRequestNeeded` selects between joining and asking to join within that set.
 * The button and the Enter key run the same function, which accepts the invite by its hash and
 * closes the dialog.
 */
import Vexel, { useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import type { AppInvitePreview } from '../../shared/types';
import Avatar from '../common/avatar/Avatar';
import { renderText } from '../common/helpers/renderText';
import AnswerButton from '../ui/dialogs/AnswerButton';
import Modal from '../ui/dialogs/Modal';
import IconButton from '../ui/IconButton';
import type { DialogProps } from './Dialogs';
import './InviteDialog.scss';

const GROUP_LANG_KEYS = {
  members: 'Members',
  join: 'JoinGroup',
  request: 'MemberRequests.RequestToJoinGroup',
  requestDescription: 'MemberRequests.RequestToJoinDescriptionGroup',
};

/**
 * The type demands the same keys as for groups, so the component can read any text without knowing
 * which set it has.
 */
const CHANNEL_LANG_KEYS: typeof GROUP_LANG_KEYS = {
  members: 'Subscribers',
  join: 'ChannelJoin',
  request: 'MemberRequests.RequestToJoinChannel',
  requestDescription: 'MemberRequests.RequestToJoinDescriptionChannel',
};

/** Shows the chat of an invite link before the user joins. */
const InviteDialog = ({ invite, onClose, ...modalProps }: DialogProps & { invite: AppInvitePreview }) => {
  const translate = useTranslateFunction();
  const { hash, title, about, photo, participantsCount, isChannel, isRequestNeeded } = invite;

  const langKeys = isChannel ? CHANNEL_LANG_KEYS : GROUP_LANG_KEYS;

  // Also used when a request is needed: the action is the same, and just the label of the button
  // differs.
  function join() {
    getActions().acceptInviteConfirmation({ hash, isChannel });
    onClose();
  }

  // Replaces a plain title, since the photo stands beside it. The modal therefore gets the title a
  // second time as its `ariaLabel`.
  const header = (
    <div className="modal-header">
      {photo && <Avatar size="small" photo={photo} withVideo />}
      <div className="modal-title" dir="auto">
        {renderText(title)}
      </div>
      <IconButton icon="close" ariaLabel={translate('Close')} onClick={onClose} />
    </div>
  );

  // The number of members is compared with undefined, so a count of 0 is still shown. An empty
  // description, however, leaves out its paragraph.
  return (
    <Modal
      {...modalProps}
      className="error InviteDialog"
      header={header}
      ariaLabel={title}
      onClose={onClose}
      onEnter={join}
    >
      {participantsCount !== undefined && (
        <p className="members">{translate(langKeys.members, participantsCount, 'i')}</p>
      )}
      {about && (
        <p className="about" dir="auto">
          {renderText(about, ['br'])}
        </p>
      )}
      {isRequestNeeded && <p>{translate(langKeys.requestDescription)}</p>}
      <div className="dialog-buttons mt-2">
        <AnswerButton onClick={join}>{translate(isRequestNeeded ? langKeys.request : langKeys.join)}</AnswerButton>
        <AnswerButton onClick={onClose}>{translate('Cancel')}</AnswerButton>
      </div>
    </Modal>
  );
};

export default InviteDialog;
