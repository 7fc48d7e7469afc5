/*
 * Shows a bar with up to two offers, adding a contact and blocking or reporting, together with a
 * button to hide it. The settings of the chat decide which offers apply, and the panel opens and
 * closes as they change. Blocking or reporting goes through a prompt, whose answer leads to
 * different actions for a user and for a group or channel. The two checkboxes of the prompt matter
 * for a user only, and their state is kept here.
 */
import Vexel, {
  memo,
  useBooleanState,
  useOpenCloseTransition,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFirstOrLastName, getUserFullName, isChatBasicGroup } from '../../../global/helpers';
import { selectChat, selectIsUserBlocked, selectUser } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { ARCHIVED_FOLDER_ID } from '../../../shared/constants';
import type { AppChat, AppChatSettings, AppUser } from '../../../shared/types';
import Button from '../../ui/Button';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import IconButton from '../../ui/IconButton';
import './ChatReportPanel.scss';

type OwnProps = { chatId: string };

type StateProps = {
  currentUserId?: string;
  settings?: AppChatSettings;
  title?: string;
  isArchived: boolean;
  isBasicGroup: boolean;
  user?: AppUser;
};

/** Offers to add or block a stranger who has written, or to report a chat that the user was added to. */
const ChatReportPanel = ({
  chatId,
  currentUserId,
  settings,
  title,
  isArchived,
  isBasicGroup,
  user,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isAsked, ask, drop] = useBooleanState();
  // Both extra steps are chosen in advance, so confirming without a change also reports, where
  // that is possible, and deletes the chat.
  const [shouldReport, setShouldReport] = useState(true);
  const [shouldDelete, setShouldDelete] = useState(true);

  const canAdd = Boolean(user && settings?.canAddContact);
  const canBlock = Boolean(user && settings?.canBlockContact);
  const canReport = Boolean(settings?.canReportSpam);
  const shouldShow = canAdd || canBlock || canReport;
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(shouldShow);
  // Blocking takes precedence over reporting. If both are possible, the button says block, and the
  // report becomes a checkbox in the prompt. Without either, there is no second button.
  const blockingKey = canBlock ? 'lng_new_contact_block' : canReport ? 'lng_report_spam_and_leave' : undefined;
  // Keeps the buttons visible until the panel has closed.
  const shown = usePreviousWhileEmpty(shouldShow ? { canAdd, blockingKey } : undefined);

  const handleAdd = useStableCallback(() => {
    getActions().openAddContactDialog({ userId: chatId });
    // The user may have taken the chat out since.
    if (settings?.isAutoArchived && isArchived) getActions().toggleChatArchived({ id: chatId });
  });
  const handleHide = useStableCallback(() => getActions().hideChatReportPanel({ chatId }));
  // Resets the checkboxes along with closing, so that choices from a cancelled prompt do not show
  // up in the next one.
  const cancel = useStableCallback(() => {
    drop();
    setShouldReport(true);
    setShouldDelete(true);
  });
  const handleConfirm = useStableCallback(() => {
    drop();
    const actions = getActions();
    // In a private chat the block comes first, followed by the chosen extras. With the report
    // unchecked and the deletion checked, the calls are blockUser and deleteChat. The report is
    // sent before the chat is deleted, while the chat is still there to refer to.
    if (user) {
      actions.blockUser({ userId: user.id });
      if (canReport && shouldReport) actions.reportSpam({ chatId });
      if (shouldDelete) actions.deleteChat({ chatId });
      return;
    }

    // A group or channel is reported without a further choice, and before the user leaves it.
    actions.reportSpam({ chatId });
    // Leaving a basic group means removing oneself as a member, which takes the user's own id. The
    // history is then deleted for this user alone, and the other members keep theirs. Other chats
    // are left with a single action.
    if (isBasicGroup) {
      actions.deleteChatUser({ chatId, userId: currentUserId! });
      actions.deleteHistory({ chatId, shouldDeleteForAll: false });
    } else {
      actions.leaveChannel({ chatId });
    }
  });

  // Stands after the hooks so that they run on each render. The panel is still rendered while its
  // closing animation runs.
  if (!shouldRender) return undefined;

  return (
    <div className={joinClassNames('ChatReportPanel', transitionClassNames)}>
      {shown?.canAdd && (
        <Button isText fluid size="tiny" className="add-action" onClick={handleAdd}>
          {translate('lng_new_contact_add')}
        </Button>
      )}
      {shown?.blockingKey && (
        <Button isText fluid size="tiny" color="danger" className="report-action" onClick={ask}>
          {translate(shown.blockingKey)}
        </Button>
      )}
      <IconButton icon="close" ariaLabel={translate('Close')} onClick={handleHide} />
      <ConfirmPrompt
        isOpen={isAsked}
        title={translate('BlockUserTitle', user ? getUserFirstOrLastName(user) : title)}
        confirmLabel={translate('Block')}
        confirmIsDestructive
        confirmHandler={handleConfirm}
        onClose={cancel}
      >
        {user ? (
          <>
            <p>{translate('UserInfo.BlockConfirmationTitle', getUserFullName(user))}</p>
            <Checkbox label={translate('DeleteThisChat')} checked={shouldDelete} onCheck={setShouldDelete} />
            {canReport && <Checkbox label={translate('ReportChat')} checked={shouldReport} onCheck={setShouldReport} />}
          </>
        ) : (
          <p>{translate('Chat.Confirm.ReportSpam.Channel')}</p>
        )}
      </ConfirmPrompt>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // Without settings, none of the offers applies. Blocking the user therefore closes the panel
    // as soon as the block is in the global state, with no separate call to hide it.
    const chat = selectChat(global, chatId) as AppChat | undefined;
    return {
      currentUserId: global.currentUserId,
      // The stored settings still offer to block a user who was blocked after they were loaded.
      settings: selectIsUserBlocked(global, chatId) ? undefined : chat?.settings,
      title: chat?.title,
      isArchived: chat?.folderId === ARCHIVED_FOLDER_ID,
      isBasicGroup: Boolean(chat && isChatBasicGroup(chat)),
      user: selectUser(global, chatId),
    };
  })(ChatReportPanel),
);
