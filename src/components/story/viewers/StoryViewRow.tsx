/*
 * Renders one entry of the viewer list and decides by its type what a click does: a repost opens
 * as a story, a forward leads to the message, and a plain view to the chat. The context menu can
 * hide stories from the person, block them or delete the contact. Blocking actions also update the
 * entry itself, whose two flags determine the row's style and the next menu.
 */
import Vexel, { memo, REM, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { formatRelativeDateTime } from '../../../shared/formats/dateFormats';
import { isUserId } from '../../../shared/peerIds';
import type { AppAvailableReaction, AppStoryView, AppUser } from '../../../shared/types';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ReactionStaticEmoji from '../../common/reactions/ReactionStaticEmoji';
import Icon from '../../ui/Icon';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';
import { isHeart } from '../heartReaction';
import './StoryViewRow.scss';

type OwnProps = { storyView: AppStoryView };
/**
 * Without a `user`, for example when a channel has reposted the story, the row has no context
 * menu.
 */
type StateProps = { user?: AppUser; availableReactions?: AppAvailableReaction[] };

const STATUS_ICONS = { user: 'message-read', forward: 'forward', repost: 'loop' } as const;
const REACTION_SIZE = 1.5 * REM;
/** The chat opens after the viewer has closed. */
const OPEN_CHAT_DELAY_MS = 100;

/** A person who has seen, forwarded or reposted the user's own story. */
const StoryViewRow = ({ storyView, user, availableReactions }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { type, peerId, date, isUserBlocked, areStoriesBlocked } = storyView;
  // Only entries of type `user` have a reaction, so the type must be checked before reading it.
  const reaction = type === 'user' ? storyView.reaction : undefined;
  const isEdited = type === 'repost' && storyView.story.forwardInfo?.isModified;

  const open = useStableCallback(() => {
    const actions = getActions();
    // A repost is shown in the story viewer too, so only the list closes. The other types lead to
    // a chat, for which the viewer itself has to close.
    if (storyView.type === 'repost') {
      actions.closeStoryViewModal();
      actions.openStoryViewer({ peerId, storyId: storyView.storyId });
      return;
    }
    actions.closeStoryViewer();
    // The timer isn't tied to the row, which may be gone by the time it fires.
    setTimeout(() => {
      if (storyView.type === 'forward') actions.focusMessage({ chatId: peerId, messageId: storyView.messageId });
      else actions.openChat({ id: peerId });
    }, OPEN_CHAT_DELAY_MS);
  });

  // `date` is in seconds, while the formatter takes milliseconds.
  const time = formatRelativeDateTime(translate, date * 1000);
  const infoProps = {
    status: isEdited ? `${time} • ${translate('lng_edited')}` : time,
    statusIcon: STATUS_ICONS[type],
    withStory: true,
  };

  return (
    <ListItem
      className={joinClassNames(
        'StoryViewRow chat-item-clickable small-icon',
        type !== 'user' && 'shared',
        (isUserBlocked || areStoriesBlocked) && 'blocked',
      )}
      menuBubbleClassName="component-theme-dark"
      contextActions={user && getViewerActions(user, storyView)}
      rightElement={
        reaction &&
        (isHeart(reaction) ? (
          <Icon name="heart" className="viewer-heart" />
        ) : (
          <ReactionStaticEmoji reaction={reaction} availableReactions={availableReactions} size={REACTION_SIZE} />
        ))
      }
      onClick={open}
    >
      {isUserId(peerId) ? (
        <PrivateChatInfo userId={peerId} noStatusOrTyping forceShowSelf {...infoProps} />
      ) : (
        <GroupChatInfo chatId={peerId} {...infoProps} />
      )}
    </ListItem>
  );

  // Builds the menu from the entry's flags and the contact status. A stranger with no blocks gets
  // "hide stories" and "block", a contact whose stories are hidden gets "show again" and "delete
  // contact", and a fully blocked stranger gets just "unblock".
  function getViewerActions({ id: userId, isContact }: AppUser, view: AppStoryView): ContextMenuAction[] {
    const { blockUser, deleteContact, unblockUser, updateStoryView } = getActions();
    const name = getUserFullName(user);
    const actions: ContextMenuAction[] = [];

    // Blocking a person entirely makes the separate choice for stories pointless, so it is left
    // out.
    if (!view.isUserBlocked) {
      // This is the state after the click, not the current one. It selects the text, the icon and
      // the action, and is also the value stored in the entry.
      const willBeHidden = !view.areStoriesBlocked;
      actions.push({
        title: translate(willBeHidden ? 'StoryHideFrom' : 'StoryShowBackTo', name),
        icon: willBeHidden ? 'hand-stop' : 'play-story',
        handler() {
          (willBeHidden ? blockUser : unblockUser)({ userId, isOnlyStories: true });
          // The list was loaded earlier, so its entry is changed here. The row and its menu then
          // show the new state without loading the views again.
          updateStoryView({ userId, areStoriesBlocked: willBeHidden });
        },
      });
    }
    if (isContact) {
      actions.push({
        title: translate('DeleteContact'),
        icon: 'delete-user',
        destructive: true,
        handler: () => deleteContact({ userId }),
      });
    } else {
      const willBeBlocked = !view.isUserBlocked;
      actions.push({
        title: translate(willBeBlocked ? 'BlockUser' : 'Unblock'),
        icon: willBeBlocked ? 'delete-user' : 'user',
        destructive: willBeBlocked,
        handler() {
          // Without `isOnlyStories`, this concerns the whole person, and so the other flag of the
          // entry is updated.
          (willBeBlocked ? blockUser : unblockUser)({ userId });
          updateStoryView({ userId, isUserBlocked: willBeBlocked });
        },
      });
    }
    return actions;
  }
};

export default memo(
  withGlobal<OwnProps>(
    (global, { storyView: { peerId } }): StateProps => ({
      user: selectUser(global, peerId),
      availableReactions: global.availableReactions,
    }),
  )(StoryViewRow),
);
