/*
 * Shows one place where a post or story was shared publicly, and opens it on a click. A share is
 * either a story or a message, and the presence of storyId decides which fields are read.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { getMainUsername } from '../../../global/helpers';
import { isUserId } from '../../../shared/peerIds';
import type { AppPublicForward } from '../../../shared/types';
import { uncoverChat } from '../../common/helpers/showInChat';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = { share: AppPublicForward };

/** A public share of a post or story, with the number of its views. */
const PublicShare = ({ share }: OwnProps) => {
  const translate = useTranslateFunction();
  const isStory = 'storyId' in share;
  const peerId = isStory ? share.peerId : share.chat.id;
  const views = isStory ? share.viewsCount : share.views;
  // A story without views gets a text of its own, while a message without views shows the count 0.
  const infoProps = {
    status: isStory && !views ? translate('NoViews') : translate('ChannelStats.ViewsCount', views ?? 0, 'i'),
    withStory: isStory,
  };

  // A shared message is opened by the username of its chat, together with the message id. For a
  // story only the chat of the peer is opened.
  function open() {
    uncoverChat();
    if (isStory) getActions().openChat({ id: peerId });
    else getActions().openChatByUsername({ username: getMainUsername(share.chat)!, messageId: share.messageId });
  }

  return (
    <ListItem className="public-share chat-item-clickable" onClick={open}>
      {isUserId(peerId) ? (
        <PrivateChatInfo userId={peerId} {...infoProps} />
      ) : (
        <GroupChatInfo chatId={peerId} {...infoProps} />
      )}
    </ListItem>
  );
};

export default memo(PublicShare);
