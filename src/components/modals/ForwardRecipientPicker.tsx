/*
 * Lets the user pick where the content of the tab's forward state goes. The choice has three
 * outcomes: a story is sent at once, messages to the user's own chat are saved at once, and for
 * other chats the target is merely stored in the state. The first two confirm the result with a
 * notification.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions, getGlobal, withGlobal } from '../../global';
import { getUserFirstOrLastName } from '../../global/helpers';
import { selectChat, selectTabRecord, selectUser } from '../../global/selectors';
import { isUserId } from '../../shared/peerIds';
import type { TranslateFunction } from '../../shared/translateFunction';
import RecipientPicker from '../common/picker/RecipientPicker';

type OwnProps = { isOpen: boolean };
/**
 * Derived from the forward state, so that the component renders again when these answers change
 * and not with each change of the ids.
 */
type StateProps = { isStory: boolean; areManyMessages: boolean; currentUserId?: string };

/** Asks for the chat to which messages or a story shall be forwarded. */
const ForwardRecipientPicker = ({ isOpen, isStory, areManyMessages, currentUserId }: OwnProps & StateProps) => {
  const { exitForwardMode, forwardStory, forwardToSavedMessages, setForwardChatOrTopic, showNotification } =
    getActions();
  const translate = useTranslateFunction();

  const select = useStableCallback((peerId: string, topicId?: number) => {
    const isSelf = peerId === currentUserId;
    // Stories are checked first, because they are forwarded by the same action even if the target
    // is the user's own chat. The topic plays no part here.
    if (isStory) {
      forwardStory({ toChatId: peerId });
      const message = isSelf
        ? translate('Conversation.StoryForwardTooltip.SavedMessages.One')
        : describeSharedStory(translate, peerId);
      // The text is missing if the name of the chat is unknown. The story is forwarded all the
      // same, but without a notification.
      if (message) showNotification({ message });
    } else if (isSelf) {
      forwardToSavedMessages();
      showNotification({
        message: translate(`Conversation.ForwardTooltip.SavedMessages.${areManyMessages ? 'Many' : 'One'}`),
      });
    } else {
      // Nothing has been sent at this point, so no notification is shown.
      setForwardChatOrTopic({ chatId: peerId, topicId });
    }
  });

  return (
    <RecipientPicker
      isOpen={isOpen}
      searchPlaceholder={translate('ForwardTo')}
      onSelectRecipient={select}
      onClose={exitForwardMode}
    />
  );
};

/**
 * Reads the state at the moment of the choice, since the name is needed just once. Users are named
 * by their first or last name, other chats by their title.
 */
function describeSharedStory(translate: TranslateFunction, peerId: string) {
  const global = getGlobal();
  const name = isUserId(peerId)
    ? getUserFirstOrLastName(selectUser(global, peerId))
    : selectChat(global, peerId)?.title;
  return name && translate('StorySharedTo', name);
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { storyId, messageIds } = selectTabRecord(global).forwardMessages;
    return {
      isStory: Boolean(storyId),
      areManyMessages: Boolean(messageIds && messageIds.length > 1),
      currentUserId: global.currentUserId,
    };
  })(ForwardRecipientPicker),
);
