/*
 * Builds the setting rows from the chat, its full info and the rights of the current user, and
 * hands them to ChatForm. Rows that channels and groups have in common are created once and placed
 * by renderChannelRows, renderGroupRows or the final markup. Most rows open another screen through
 * onScreenSelect, while checkboxes and the topics switch act directly. If the user may invite
 * others, an effect requests links and join requests, and the rows are updated through withGlobal.
 */
import Vexel, { memo, useBooleanState, useDeferredEffect, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanManage, isChatChannel, isChatPublic } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectManagement, selectTabRecord } from '../../../global/selectors';
import { ManagementProgress, ManagementScreens } from '../../../shared/enums';
import { formatInteger } from '../../../shared/formats/numberFormats';
import type { AppAvailableReaction, AppChat, AppChatFullInfo, IconName } from '../../../shared/types';
import Checkbox from '../../ui/choices/Checkbox';
import Switcher from '../../ui/choices/Switcher';
import ListItem from '../../ui/lists/ListItem';
import type { ManagementScreenProps } from '../screens';
import ChatForm from './ChatForm';
import LeaveChat from './LeaveChat';
import ScreenRow from './ScreenRow';
import { countPermissions, describeReactions } from './summaries';
import { useTopicsSwitch } from './useTopicsSwitch';

type StateProps = {
  chat?: AppChat;
  fullInfo?: AppChatFullInfo;
  /**
   * Undefined until the links are in the global state, while 0 means that the list is known to be
   * empty.
   */
  linksCount?: number;
  availableReactions?: AppAvailableReaction[];
  /**
   * Whether the management progress of this tab is an error. It is handed to useTopicsSwitch.
   */
  isRefused: boolean;
};

/** The first screen for a group or channel, with its title and a row for each setting. */
const ChatEditor = ({
  chatId,
  isActive,
  onScreenSelect,
  chat,
  fullInfo,
  linksCount,
  availableReactions,
  isRefused,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  // Everything below uses this value and not chat.isForum, so the switch, the count of permissions
  // and the form agree with each other.
  const [isForum, toggleTopics] = useTopicsSwitch(chatId, Boolean(chat?.isForum), isRefused);
  const [areLinksRefused, noteRefusedLinks] = useBooleanState();
  // A refusal also ends the wait. The row then becomes usable without a value, instead of showing
  // that it is loading for good.
  const areLinksComing = linksCount === undefined && !areLinksRefused;
  // Computed before the return for a missing chat, because the effect needs it and hooks cannot
  // come after that return.
  const canInvite = Boolean(chat && getCanManage(chat, 'inviteUsers'));

  useDeferredEffect(() => {
    // canInvite is a dependency, so the requests are also made when the chat arrives later or the
    // user is given the right.
    if (!canInvite) return;
    const { loadExportedChatInvites, loadChatJoinRequests } = getActions();
    // Only this request reports a refusal, because the loading state of the row depends on its
    // links and not on the revoked ones.
    loadExportedChatInvites({ chatId, onRefused: noteRefusedLinks });
    loadExportedChatInvites({ chatId, isRevoked: true });
    loadChatJoinRequests({ chatId });
  }, [chatId, canInvite]);

  if (!chat || chat.isRestricted || chat.isForbidden) return undefined;

  const { isSignaturesShown, defaultBannedRights, membersCount = 0 } = chat;
  const canChangeInfo = getCanManage(chat, 'changeInfo');
  const canBanUsers = getCanManage(chat, 'banUsers');

  // The title is also the key, so two rows next to each other must not have the same title.
  const renderRow = (
    icon: IconName,
    title: string,
    screen: ManagementScreens,
    value?: string,
    isDisabled?: boolean,
  ) => (
    <ScreenRow
      key={title}
      icon={icon}
      title={title}
      value={value}
      screen={screen}
      isDisabled={isDisabled}
      onSelect={onScreenSelect}
    />
  );

  const isChannel = isChatChannel(chat);
  const isPublic = isChatPublic(chat);
  const linkedChatId = fullInfo?.linkedChatId;
  // The count in the full info comes first, even if it is 0: with 0 there and 3 loaded requests,
  // the result is 0 and the row is hidden. The loaded list only counts while the full info has no
  // number.
  const requestsCount = fullInfo?.requestsPending ?? chat.joinRequests?.length ?? 0;

  // Only the creator sees this row. For others the expression is falsy and nothing is rendered.
  const typeRow =
    chat.isCreator &&
    renderRow(
      'lock',
      isChannel ? 'ChannelType' : 'GroupType',
      ManagementScreens.ChatPrivacyType,
      translate(isPublic ? 'TypePublic' : 'TypePrivate'),
    );
  // Without the right to change the info, the row is still shown with its summary, but disabled.
  const reactionsRow = renderRow(
    'heart-outline',
    'Reactions',
    ManagementScreens.Reactions,
    describeReactions(translate, fullInfo?.enabledReactions, availableReactions),
    !canChangeInfo,
  );
  // Shows 0 until the full info with the administrators is loaded.
  const administratorsRow = renderRow(
    'favorite',
    'ChannelAdministrators',
    ManagementScreens.ChatAdministrators,
    formatInteger(Object.keys(fullInfo?.adminMembersById ?? {}).length),
  );
  // The row for join requests only appears if there are some, while the row for links stays even
  // with a count of 0.
  const invitationRows = canInvite && (
    <>
      {renderRow(
        'link',
        'GroupInfo.InviteLinks',
        ManagementScreens.Invites,
        areLinksComing ? translate('Loading') : linksCount?.toString(),
        areLinksComing,
      )}
      {requestsCount > 0 &&
        renderRow(
          'add-user',
          isChannel ? 'SubscribeRequests' : 'MemberRequests',
          ManagementScreens.JoinRequests,
          formatInteger(requestsCount),
        )}
    </>
  );

  // The discussion row is shown with or without a linked group, and its value tells which: unlink
  // if there is one, add if not.
  function renderChannelRows() {
    return (
      <>
        {typeRow}
        {renderRow(
          'comments',
          'Discussion',
          ManagementScreens.Discussion,
          translate(linkedChatId ? 'DiscussionUnlink' : 'Add'),
          !canChangeInfo,
        )}
        {invitationRows}
        {reactionsRow}
        <Checkbox
          label={translate('ChannelSignMessages')}
          checked={isSignaturesShown}
          disabled={!canChangeInfo}
          onCheck={(isEnabled) => getActions().toggleSignatures({ chatId, isEnabled })}
        />
      </>
    );
  }

  // A linked channel and the topics switch exclude each other: the row for the channel needs
  // linkedChatId, and the switch needs its absence as well as the right to change the info. The
  // inner Switcher is inactive because the whole list item handles the click.
  function renderGroupRows() {
    return (
      <>
        {typeRow}
        {linkedChatId &&
          renderRow('channel', 'LinkedChannel', ManagementScreens.Discussion, translate('DiscussionUnlink'))}
        {renderRow(
          'permissions',
          'ChannelPermissions',
          ManagementScreens.GroupPermissions,
          countPermissions(defaultBannedRights, isForum),
          !canBanUsers,
        )}
        {reactionsRow}
        {administratorsRow}
        {invitationRows}
        {!linkedChatId && canChangeInfo && (
          <>
            <ListItem icon="comments" isChecked={isForum} onClick={toggleTopics}>
              <span>{translate('ChannelTopics')}</span>
              <Switcher label={translate('ChannelTopics')} checked={isForum} inactive />
            </ListItem>
            <p className="hint">{translate('ForumToggleDescription')}</p>
          </>
        )}
      </>
    );
  }

  // The checkbox for the history waits for the full info, since its state is unknown before, and
  // is left out for public groups and groups with a linked channel. It shows the opposite of the
  // stored flag: ticking it sends isEnabled: false to togglePreHistoryHidden.
  return (
    <ChatForm
      chatId={chatId}
      isActive={isActive}
      isForForum={isForum}
      rows={isChannel ? renderChannelRows() : renderGroupRows()}
    >
      {isChannel ? (
        <section>
          {administratorsRow}
          {renderRow(
            'group',
            'ChannelSubscribers',
            ManagementScreens.ChannelSubscribers,
            translate('Subscribers', membersCount, 'i'),
          )}
          {renderRow(
            'delete-user',
            'ChannelBlockedUsers',
            ManagementScreens.ChannelRemovedUsers,
            formatInteger(fullInfo?.kickedMembers?.length ?? 0),
          )}
        </section>
      ) : (
        <section>
          {renderRow('group', 'GroupMembers', ManagementScreens.GroupMembers, formatInteger(membersCount))}
          {fullInfo && !isPublic && !linkedChatId && (
            <Checkbox
              label={translate('ChatHistory')}
              checked={!fullInfo.isPreHistoryHidden}
              disabled={!canBanUsers}
              onCheck={(isShown) => getActions().togglePreHistoryHidden({ chatId, isEnabled: !isShown })}
            />
          )}
        </section>
      )}
      <LeaveChat chat={chat} />
    </ChatForm>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      chat: selectChat(global, chatId),
      fullInfo: selectChatFullInfo(global, chatId),
      linksCount: selectManagement(global, chatId)?.invites?.length,
      availableReactions: global.availableReactions,
      isRefused: selectTabRecord(global).management.progress === ManagementProgress.Error,
    }),
  )(ChatEditor),
);
