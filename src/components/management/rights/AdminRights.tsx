/*
 * Shows a form for the rights and title of one administrator, and serves both to promote somebody
 * and to edit an existing administrator. The global state supplies the chat, the stored
 * administrator and the saving flag; from these the component derives a `member`, whose values
 * seed the edits. Saving and dismissing both go through `updateChatAdmin`, and neither one
 * navigates. The screen goes back to the list of administrators by itself when the updated state
 * leaves it without a `member`.
 */
import Vexel, { memo, useBooleanState, useDeferredEffect, useMemo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { type AdminRight, getCanManage, isChatBasicGroup, isChatChannel } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectIsCurrentUser,
  selectIsSavingManagement,
  selectUser,
} from '../../../global/selectors';
import { ManagementScreens } from '../../../shared/enums';
import type { AppChat, AppChatAdminRights, AppChatMember } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import Checkbox from '../../ui/choices/Checkbox';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import InputText from '../../ui/fields/InputText';
import { useEdits } from '../../ui/helpers/useEdits';
import ListItem from '../../ui/lists/ListItem';
import SaveButton from '../../ui/SaveButton';
import type { ManagementScreenProps } from '../screens';
import AdminRow from './AdminRow';
import { areAdminRightsEqual, getOfferedRights } from './adminRights';

type StateProps = {
  chat?: AppChat;
  hasFullInfo: boolean;
  admin?: AppChatMember;
  isUserKnown: boolean;
  /**
   * Hides the dismiss button, so that users can't remove themselves here.
   */
  isSelf: boolean;
  isSaving: boolean;
};

/**
 * Limits both the input and the stored title, so that the two can be compared.
 */
const MAX_RANK_LENGTH = 16;
const NO_RIGHTS: AppChatAdminRights = {};

/** Edits the rights of an administrator, and their title in a group. */
const AdminRights = ({
  screen,
  isActive,
  selectedChatMemberId: userId,
  isPromotedByCurrentUser,
  onScreenSelect,
  chat,
  hasFullInfo,
  admin,
  isUserKnown,
  isSelf,
  isSaving,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const isNewAdmin = screen === ManagementScreens.ChatNewAdminRights;
  const [isDismissing, askToDismiss, stopDismissing] = useBooleanState();

  const ownRights = chat?.adminRights;
  const adminWord = translate('ChannelAdmin');
  // When editing, this is the stored administrator. When promoting, it is a draft that starts with
  // the current user's own rights and the translated word for an administrator as title. The draft
  // disappears as soon as the person is found among the administrators, which is how a successful
  // promotion is noticed. It is also undefined if the user isn't known.
  const member = useMemo((): AppChatMember | undefined => {
    if (!isNewAdmin) return admin;
    return admin || !isUserKnown ? undefined : { userId: userId!, adminRights: ownRights, customTitle: adminWord };
  }, [isNewAdmin, admin, isUserKnown, userId, ownRights, adminWord]);

  // A missing member means that the work is finished only once the full info has loaded; before
  // that, an existing administrator would look removed and the screen would close at once. The
  // `isActive` check keeps a screen in the background from navigating.
  const isDone = isActive && hasFullInfo && Boolean(userId) && !member;
  useDeferredEffect(() => {
    if (isDone) onScreenSelect(ManagementScreens.ChatAdministrators);
  }, [isDone]);

  // The title is cut here rather than in the input alone. A stored title of 20 characters becomes
  // one of 16, and `hasChanged` compares with that, so the cut itself doesn't count as an edit.
  const stored = {
    rights: member?.adminRights ?? NO_RIGHTS,
    rank: member?.customTitle?.slice(0, MAX_RANK_LENGTH) ?? '',
  };
  const { value, edit } = useEdits(stored);

  // This return has to stay below the hooks, which must run in the same order in every render.
  if (!chat || !member) return undefined;
  const { id: chatId } = chat;
  const isChannel = isChatChannel(chat);
  // Apart from the chat's creator, only the person who promoted this administrator can edit them.
  const isFormFullyDisabled = !chat.isCreator && !isPromotedByCurrentUser;

  const { rights, rank } = value;
  // A new administrator can be saved without any edit, since the suggested rights are already a
  // valid choice. Otherwise spaces around the typed title are ignored, and a right that is false
  // equals one that is absent.
  const hasChanged = isNewAdmin || rank.trim() !== stored.rank || !areAdminRightsEqual(rights, stored.rights);

  // The basic group check comes first, so no checkbox is locked there. In other chats a right is
  // locked if the whole form is, or if `getCanManage` denies the current user that right.
  const getIsLocked = (right: AdminRight) =>
    !isChatBasicGroup(chat) && (isFormFullyDisabled || !getCanManage(chat, right));

  // Empty rights stand for the removal of an administrator. The prompt closes first, while the
  // screen stays until the person is gone from `adminMembersById`. The assertion on `member` is
  // needed because the check in the early return doesn't narrow types inside a hoisted function.
  function dismiss() {
    stopDismissing();
    getActions().updateChatAdmin({ chatId, userId: member!.userId, adminRights: {} });
  }

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section inert={isSaving}>
          {isNewAdmin ? (
            <PrivateChatInfo userId={member.userId} className="managed-peer" forceShowSelf />
          ) : (
            <AdminRow admin={member} className="managed-peer" />
          )}
          <h4>{translate('EditAdminWhatCanDo')}</h4>
          {getOfferedRights(isChannel, chat.isForum).map(({ right, label }) => (
            <Checkbox
              key={right}
              name={right}
              label={translate(label)}
              checked={Boolean(rights[right])}
              disabled={getIsLocked(right)}
              onCheck={(isGranted) =>
                edit((latest) => ({ ...latest, rights: { ...latest.rights, [right]: isGranted } }))
              }
            />
          ))}
          {isFormFullyDisabled && <p className="hint">{translate('Channel.EditAdmin.CannotEdit')}</p>}
        </section>
        {!isChannel && (
          <section inert={isSaving}>
            <InputText
              id="admin-title"
              label={translate('EditAdminRank')}
              value={rank}
              maxLength={MAX_RANK_LENGTH}
              autoComplete="off"
              disabled={isFormFullyDisabled}
              onInput={({ currentTarget }) => edit((latest) => ({ ...latest, rank: currentTarget.value }))}
            />
          </section>
        )}
        {!isNewAdmin && !isSelf && !isFormFullyDisabled && (
          <section>
            <ListItem icon="delete" destructive ripple onClick={askToDismiss}>
              {translate('EditAdminRemoveAdmin')}
            </ListItem>
          </section>
        )}
      </div>
      <SaveButton
        isShown={isActive && hasChanged}
        isSaving={isSaving}
        onClick={() =>
          getActions().updateChatAdmin({
            chatId,
            userId: member.userId,
            adminRights: rights,
            customTitle: isChannel ? undefined : rank.trim(),
          })
        }
      />
      <ConfirmPrompt
        isOpen={isDismissing}
        text={translate('Are you sure you want to dismiss this admin?')}
        confirmLabel={translate('Channel.Admin.Dismiss')}
        confirmIsDestructive
        confirmHandler={dismiss}
        onClose={stopDismissing}
      />
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId, selectedChatMemberId }): StateProps => {
    // Whether the full info exists is passed on separately, because an undefined `admin` alone
    // can't tell "not loaded yet" from "not an administrator".
    const fullInfo = selectChatFullInfo(global, chatId);
    return {
      chat: selectChat(global, chatId),
      hasFullInfo: Boolean(fullInfo),
      admin: fullInfo?.adminMembersById?.[selectedChatMemberId!],
      isUserKnown: Boolean(selectUser(global, selectedChatMemberId!)),
      isSelf: selectIsCurrentUser(global, selectedChatMemberId!),
      isSaving: selectIsSavingManagement(global),
    };
  })(AdminRights),
);
