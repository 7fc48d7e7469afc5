/*
 * Resolves one name, from the peer or else from the hidden author's name in the forward info, and
 * lays it out with an optional inline bot and up to two role titles. Whether a peer exists decides
 * the icon, the styling and the status badge. The role texts come from getAdminTitle, plus a
 * second title for forwards inside a group.
 */
import Vexel, { memo, useTranslateFunction, type VexelNode } from '../../../framework';
import { getMainUsername, getSenderTitle, isPeerChat } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { EMOJI_STATUS_LOOP_LIMIT } from '../../../shared/constants';
import type { AppChatMember, AppMessage, AppPeer, AppUser } from '../../../shared/types';
import CustomEmojiView from '../../common/customEmoji/CustomEmojiView';
import { makeWordsPressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import FakeIcon from '../../common/peers/FakeIcon';
import PremiumIcon from '../../common/peers/PremiumIcon';
import { getRankLabel } from '../../common/peers/rankLabel';
import Icon from '../../ui/Icon';
import './MessageTitle.scss';

type OwnProps = {
  message: AppMessage;
  /** The person or chat whose name is shown. Missing if a forwarded message hides its author. */
  peer?: AppPeer;
  viaBot?: AppUser;
  adminMember?: AppChatMember;
  isForwarded: boolean;
  isGroup: boolean;
  onNameClick?: () => void;
  onBotClick?: () => void;
};

/**
 * A non-breaking space keeps the line at its height when there is neither a name nor a bot; an
 * ordinary space would collapse.
 */
const NO_NAME = '\u00A0';

/** The line above a message that tells who wrote it, or from whom it was forwarded. */
const MessageTitle = (props: OwnProps) => {
  const { message, peer, viaBot, isForwarded, isGroup, onNameClick, onBotClick } = props;
  const translate = useTranslateFunction();
  const { forwardInfo, content } = message;

  const name = peer ? getSenderTitle(translate, peer) : forwardInfo?.hiddenUserName;
  // True only if the name came from the forward info. An entirely missing name is not hidden, it
  // is replaced by the placeholder.
  const isHidden = Boolean(name && !peer);
  // A forward in a group can have two titles. If the original author is "Editor" and the
  // forwarding sender "Owner", getAdminTitle returns "Editor" and the second slot adds "Owner".
  const adminTitles = [getAdminTitle(translate, props), isForwarded && isGroup && message.postAuthorTitle];
  // A bot without a main username leaves this empty, so the bot part is dropped and the name part
  // is shown even if it is only the placeholder.
  const botName = viaBot && getMainUsername(viaBot);

  return (
    <div className="MessageTitle message-title" dir="auto">
      {(name || !botName) && (
        <span
          className={joinClassNames(
            'MessageTitle__name message-title-name',
            isHidden ? 'sender-hidden' : name && 'interactive',
          )}
          {...(name && makeWordsPressable(onNameClick))}
        >
          {isForwarded && <Icon name={isHidden ? 'forward' : 'share-filled'} />}
          {isForwarded && content.storyData && <Icon name="play-story" />}
          <span className="MessageTitle__text">{name ? renderText(name) : NO_NAME}</span>
          {peer && !isForwarded && renderStatus(peer)}
          {peer?.fakeType && <FakeIcon fakeType={peer.fakeType} />}
        </span>
      )}
      {botName && (
        <span className="MessageTitle__bot">
          <span className="via">{translate('ViaBot')}</span>{' '}
          <span className="interactive" {...makeWordsPressable(onBotClick)}>{`@${botName}`}</span>
        </span>
      )}
      {adminTitles.map(
        (title) => title && <span className="MessageTitle__admin admin-title">{renderText(title)}</span>,
      )}
    </div>
  );
};

function renderStatus(peer: AppPeer): VexelNode {
  // An emoji status replaces the premium badge, so at most one of them appears.
  if (peer.emojiStatus) {
    return <CustomEmojiView documentId={peer.emojiStatus.documentId} loopLimit={EMOJI_STATUS_LOOP_LIMIT} />;
  }
  return !isPeerChat(peer) && peer.isPremium ? <PremiumIcon /> : undefined;
}

/** Returns the text at the end of the line: the role of the sender in the group. */
function getAdminTitle(
  translate: (key: string) => string,
  { message, viaBot, adminMember, isForwarded, isGroup }: OwnProps,
) {
  const { forwardInfo, postAuthorTitle } = message;
  // Checked first, so a post from the linked channel gets this label whatever titles or rank
  // exist.
  if (forwardInfo?.isLinkedChannelPost) return translate('DiscussChannel');

  const authorTitle = isForwarded ? forwardInfo?.postAuthorTitle : postAuthorTitle;
  if (isGroup && authorTitle) return authorTitle;
  // The rank describes the sender in this group, so it is left out for forwarded text and for
  // messages sent via a bot.
  if (!adminMember || isForwarded || viaBot) return undefined;
  return getRankLabel(translate, adminMember);
}

export default memo(MessageTitle);
