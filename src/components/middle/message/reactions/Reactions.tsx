/*
 * Lays out the reactions of a message as a row of buttons, followed by the time line and the mark
 * for unread reactions. Whether people may be shown is decided once for the whole row, and each
 * button then gets the people found for its reaction. They are read from the global state during
 * rendering, without a subscription, so a change to a person alone does not draw the row again.
 */
import Vexel, { memo, useTranslateFunction, type VexelNode } from '../../../../framework';
import { getGlobal } from '../../../../global';
import { getMessageKey, getReactionKey, isReactionChosen, isSameReaction } from '../../../../global/helpers';
import { selectPeer } from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppMessage, AppReaction, AppReactions } from '../../../../shared/types';
import type { ListContext } from '../../messageList/listContext';
import ReactionButton from './ReactionButton';
import UnreadReactionMark from './UnreadReactionMark';
import './Reactions.scss';

type OwnProps = {
  message: AppMessage;
  list: ListContext;
  /** The reactions whose effect is playing. */
  activeReactions?: readonly AppReaction[];
  hasUnread: boolean;
  /** The reactions are below the bubble, or below content that has no bubble. */
  isOutside: boolean;
  /** In px. */
  maxWidth?: number;
  /** The time and status of the message, shown at the end of the last line. */
  children?: VexelNode;
};

/** Up to this number, people are shown by their pictures instead of being counted. */
const MAX_SHOWN_PEERS = 3;

const Reactions = ({ message, list, activeReactions, hasUnread, isOutside, maxWidth, children }: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  // The parent may only render this for a message that has reactions.
  const { results, recentReactions = [] } = message.reactions!;
  const containerId = getMessageKey(message);
  // The limit applies to the sum over all reactions: counts of 2 and 1 give 3 and still allow
  // pictures, while 2 and 2 give 4 and show numbers. Outside the bubble in a channel, numbers are
  // always used.
  const withPeers = !(isOutside && list.isChannel) && countReactions(results) <= MAX_SHOWN_PEERS;

  // People who are not in the global state are left out. The list is then shorter than the count,
  // and the button falls back to the number.
  function findPeers(reaction: AppReaction) {
    const global = getGlobal();
    return recentReactions
      .filter((recent) => isSameReaction(recent.reaction, reaction))
      .flatMap(({ peerId }) => selectPeer(global, peerId) ?? []);
  }

  return (
    <div
      className={joinClassNames('Reactions', isOutside && 'is-outside')}
      dir={isRtl ? 'rtl' : 'ltr'}
      style={maxWidth ? `max-width: ${maxWidth}px` : undefined}
      data-ignore-on-paste
    >
      {results.map((result) => (
        <ReactionButton
          key={getReactionKey(result.reaction)}
          chatId={message.chatId}
          messageId={message.id}
          containerId={containerId}
          reaction={result.reaction}
          count={result.count}
          isChosen={isReactionChosen(result)}
          isActive={Boolean(activeReactions?.some((active) => isSameReaction(active, result.reaction)))}
          peers={withPeers ? findPeers(result.reaction) : undefined}
          availableReactions={list.availableReactions}
          observeIntersection={list.observeIntersectionForPlaying}
        />
      ))}
      {children}
      {hasUnread && <UnreadReactionMark messageId={message.id} observe={list.observeIntersectionForReading} />}
    </div>
  );
};

function countReactions(results: AppReactions['results']) {
  return results.reduce((sum, { count }) => sum + count, 0);
}

export default memo(Reactions);
