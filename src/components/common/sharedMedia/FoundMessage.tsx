/*
 * Shows one search result as a list item with the avatar and name of a peer, the date and a
 * summary of the message. The text goes through `cutToMatch` first, so that the match is within
 * the visible part of the line, and the query is then passed on for highlighting. A click hands
 * the original message to the caller, not the shortened copy.
 */
import Vexel, { memo, useLayoutFlags, useMemo } from '../../../framework';
import type { AppMessage, AppPeer } from '../../../shared/types';
import ListItem from '../../ui/lists/ListItem';
import Avatar from '../avatar/Avatar';
import PicturedSummary from '../formattedText/PicturedSummary';
import LastMessageMeta from '../LastMessageMeta';
import type { OutgoingStatus } from '../MessageOutgoingStatus';
import FullNameTitle from '../peers/FullNameTitle';
import { cutToMatch } from './cutToMatch';
import './FoundMessage.scss';

type OwnProps = {
  message: AppMessage;
  /** The peer whose name and avatar are shown. */
  peer: AppPeer;
  isSavedMessages?: boolean;
  outgoingStatus?: OutgoingStatus;
  /** The searched text. */
  query?: string;
  onClick: (message: AppMessage) => void;
};

/** A message in a list of search results. */
const FoundMessage = ({ message, peer, isSavedMessages, outgoingStatus, query, onClick }: OwnProps) => {
  const { isMobile } = useLayoutFlags();
  // The copy replaces just the text and leaves the message from the global state unchanged.
  // Without a text or a query, the message itself is used.
  const shownMessage = useMemo(() => {
    const { text } = message.content;
    return text && query ? { ...message, content: { ...message.content, text: cutToMatch(text, query) } } : message;
  }, [message, query]);

  return (
    <ListItem className="FoundMessage chat-item-clickable" ripple={!isMobile} onClick={() => onClick(message)}>
      <Avatar peer={peer} isSavedMessages={isSavedMessages} />
      <div className="info">
        <div className="info-row">
          <FullNameTitle peer={peer} withEmojiStatus isSavedMessages={isSavedMessages} />
          <LastMessageMeta date={message.date} outgoingStatus={outgoingStatus} />
        </div>
        <p className="summary" dir="auto">
          <PicturedSummary message={shownMessage} highlight={query} />
        </p>
      </div>
    </ListItem>
  );
};

export default memo(FoundMessage);
