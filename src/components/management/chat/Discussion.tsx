/*
 * Shows and changes the link between a channel and its discussion group, from either side. With a
 * link, the user can remove it and set the joining rules of the group, while a channel without one
 * gets a list of groups to choose from. Both linking and unlinking first open the same dialog, and
 * confirming it does one or the other, depending on whether a linked chat exists. The screen then
 * follows the global state.
 */
import Vexel, { memo, useDeferredEffect, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectIsSavingManagement } from '../../../global/selectors';
import type { AppChat } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { renderText } from '../../common/helpers/renderText';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import ScreenIntro from '../../common/screens/ScreenIntro';
import Checkbox from '../../ui/choices/Checkbox';
import ChoiceDialog from '../../ui/dialogs/ChoiceDialog';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import type { ManagementScreenProps } from '../screens';
import './Discussion.scss';

/**
 * `linkedChat` is the other side of the link: the group if the screen belongs to a channel, and
 * the channel if it belongs to a group.
 */
type StateProps = { chat?: AppChat; linkedChat?: AppChat; groupIds?: string[]; isSaving: boolean };

/** Links a channel with a discussion group. Also shows who can write in that group. */
const Discussion = ({
  chatId,
  isActive,
  onBack,
  chat,
  linkedChat,
  groupIds,
  isSaving,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  // Stays set when the dialog is closed, so that the name and avatar don't disappear from it while
  // it closes.
  const [askedFor, setAskedFor] = useState<AppChat>();
  const [isAsking, setIsAsking] = useState(false);
  const isChannel = Boolean(chat && isChatChannel(chat));
  // As a boolean, it makes the effects below run when a link appears or disappears, but not on
  // other updates of the linked chat.
  const isLinked = Boolean(linkedChat);

  // After a group was unlinked, it must appear in the list again.
  useDeferredEffect(() => {
    if (isChannel && !isLinked) getActions().loadGroupsForDiscussion();
  }, [isChannel, isLinked]);
  // Without a linked channel, a group has nothing to set here.
  useDeferredEffect(() => {
    // This also leaves the screen after the user has unlinked the channel from the group's side.
    // An inactive screen waits until it becomes active.
    if (isActive && !isChannel && !isLinked) onBack();
  }, [isActive, isChannel, isLinked]);

  const ask = useStableCallback((peer: AppChat) => {
    setAskedFor(peer);
    setIsAsking(true);
  });

  const confirm = useStableCallback(() => {
    setIsAsking(false);
    // Both actions need the ID of the channel. In a group, that is the linked chat and not the
    // current one. Linking is offered only in a channel, so `chatId` is the channel there, and
    // `ask` has set `askedFor` before the dialog opened.
    if (linkedChat) getActions().unlinkDiscussionGroup({ channelId: isChannel ? chatId : linkedChat.id });
    else getActions().linkDiscussionGroup({ channelId: chatId, chatId: askedFor!.id });
  });

  if (!chat) return undefined;

  function renderDialog() {
    // The dialog is rendered even before anything was picked, so the name needs a fallback.
    const name = askedFor?.title ?? '';
    const unlinkLabel = translate(isChannel ? 'DiscussionUnlinkGroup' : 'DiscussionUnlinkChannel');
    // The question about linking has two placeholders, filled in order: first the group, then the
    // channel.
    const question = linkedChat
      ? translate(isChannel ? 'DiscussionUnlinkChannelAlert' : 'DiscussionUnlinkGroupAlert', name)
      : translate('Do you want to make **%@** the discussion board for **%@**?', [name, chat!.title]);
    // Applies only before linking, and only to a group without a private link. Otherwise this is
    // false or undefined, and the dialog gets that in place of a text.
    const warning =
      !linkedChat &&
      askedFor &&
      !askedFor.hasPrivateLink &&
      translate('Anyone from the channel will be able to see messages in this group.');

    return (
      <ChoiceDialog
        isOpen={isAsking}
        className="DiscussionDialog"
        title={
          <>
            <Avatar size="tiny" peer={askedFor} />
            <span>{linkedChat ? unlinkLabel : translate('Channel.DiscussionGroup.LinkGroup')}</span>
          </>
        }
        texts={[renderText(question, ['br', 'simple_markdown', 'emoji']), warning]}
        choices={[
          {
            label: linkedChat ? unlinkLabel : translate('DiscussionLinkGroup'),
            isDestructive: isLinked,
            onSelect: confirm,
          },
        ]}
        onClose={() => setIsAsking(false)}
      />
    );
  }

  // Requiring people to join before they write is the main setting here. The checkbox for join
  // requests appears only while it is on, and the hint changes with it.
  function renderLinkedChat(linked: AppChat) {
    const { toggleJoinToSend, toggleJoinRequest } = getActions();
    // These settings always belong to the group, not to the channel.
    const { id, isJoinToSend, isJoinRequest } = isChannel ? linked : chat!;
    return (
      <>
        <section>
          <ListItem className="chat-item-clickable" inactive isStatic>
            <GroupChatInfo chatId={linked.id} />
          </ListItem>
          <ListItem icon="delete" destructive disabled={isSaving} onClick={() => ask(linked)}>
            {translate(isChannel ? 'DiscussionUnlinkGroup' : 'DiscussionUnlinkChannel')}
          </ListItem>
        </section>
        <section>
          <h4>{translate('ChannelSettingsJoinTitle')}</h4>
          <Checkbox
            label={translate('ChannelSettingsJoinToSend')}
            checked={isJoinToSend}
            onCheck={(isEnabled) => toggleJoinToSend({ chatId: id, isEnabled })}
          />
          {isJoinToSend && (
            <Checkbox
              label={translate('ChannelSettingsJoinRequest')}
              checked={isJoinRequest}
              onCheck={(isEnabled) => toggleJoinRequest({ chatId: id, isEnabled })}
            />
          )}
          <p className="hint">
            {translate(isJoinToSend ? 'ChannelSettingsJoinRequestInfo' : 'ChannelSettingsJoinToSendInfo')}
          </p>
        </section>
      </>
    );
  }

  // The groups are disabled during a save, so that a second one can't be picked before the first
  // is linked.
  function renderGroups() {
    return (
      <section>
        <ListItem icon="group" disabled>
          {translate('DiscussionCreateGroup')}
        </ListItem>
        {groupIds?.map((id) => (
          <Group key={id} chatId={id} isDisabled={isSaving} onSelect={ask} />
        ))}
        {!groupIds?.length && <p className="hint">{translate('No discussion groups found')}</p>}
        {isSaving && <Loading />}
        <p className="hint">{translate('DiscussionChannelHelp2')}</p>
      </section>
    );
  }

  // A linked chat takes precedence over the list of groups. A group without a link gets neither,
  // as the effect above leaves the screen.
  return (
    <div className="custom-scroll">
      <section>
        <ScreenIntro animation="DiscussionGroups">
          {!linkedChat && <p>{translate('DiscussionChannelHelp')}</p>}
        </ScreenIntro>
      </section>
      {linkedChat ? renderLinkedChat(linkedChat) : isChannel && renderGroups()}
      {renderDialog()}
    </div>
  );
};

type GroupProps = { chatId: string; isDisabled: boolean; onSelect: (group: AppChat) => void };

/**
 * Looks up its own chat, so that the list needs only IDs and a change to one group doesn't concern
 * the other rows. A click has no effect while the chat isn't in the global state.
 */
const Group = memo(
  withGlobal<GroupProps>((global, { chatId }) => ({ group: selectChat(global, chatId) }))(
    ({ chatId, isDisabled, onSelect, group }: GroupProps & { group?: AppChat }) => (
      <ListItem className="chat-item-clickable" disabled={isDisabled} onClick={() => group && onSelect(group)}>
        <GroupChatInfo chatId={chatId} />
      </ListItem>
    ),
  ),
);

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }): StateProps => {
    const linkedChatId = selectChatFullInfo(global, chatId)?.linkedChatId;
    return {
      chat: selectChat(global, chatId),
      linkedChat: linkedChatId ? selectChat(global, linkedChatId) : undefined,
      groupIds: global.chats.forDiscussionIds,
      isSaving: selectIsSavingManagement(global),
    };
  })(Discussion),
);
