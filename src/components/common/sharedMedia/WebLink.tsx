/*
 * Shows the link of a message with its title, a text and its address, and a picture if the page
 * has one. `getSharedLink` supplies the details, either from the web page of the message or from
 * the first link in its text. A sender title marks a list that shows senders: it adds the name and
 * date, and the description of the page makes room for them. The title, text and date open the
 * message, while the address leads to the page.
 */
import Vexel, { memo, type ObserveFn, useStableCallback, useTranslateFunction } from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import { formatPastTimeShort } from '../../../shared/formats/dateFormats';
import { truncateText } from '../../../shared/formats/truncateText';
import type { AppMessage } from '../../../shared/types';
import Link from '../../ui/Link';
import MessageSummary from '../formattedText/MessageSummary';
import SafeLink from '../formattedText/SafeLink';
import { renderText } from '../helpers/renderText';
import { getSharedLink } from './getSharedLink';
import Media from './Media';
import './WebLink.scss';

type OwnProps = {
  message: AppMessage;
  /** The name of the sender, if the list shows it. */
  senderTitle?: string;
  isProtected?: boolean;
  observeIntersection?: ObserveFn;
  onMessageClick: (messageId: number, chatId: string) => void;
};

const MAX_TEXT_LENGTH = 170;

/** A link in a list of shared links. */
const WebLink = ({ message, senderTitle, isProtected, observeIntersection, onMessageClick }: OwnProps) => {
  const translate = useTranslateFunction();
  // Has to stay above the early return, since hooks must run in the same order in each render.
  const openMessage = useStableCallback(() => onMessageClick(message.id, message.chatId));

  const link = getSharedLink(message);
  if (!link) return undefined;

  const { siteName, url, displayUrl, title, photo, video, isWithMessageText } = link;
  // This only drops the description of the page. If `isWithMessageText` is set, the text of the
  // message is shown even beside a sender.
  const description = senderTitle ? undefined : link.description;
  const shownDescription = isWithMessageText ? (
    <MessageSummary message={message} truncateLength={MAX_TEXT_LENGTH} />
  ) : (
    description && renderText(truncateText(description, MAX_TEXT_LENGTH))
  );

  // `Array.from` splits the name by code points, so an initial outside the basic plane, such as an
  // emoji, isn't cut in half. The picture gets no `onClick` and therefore doesn't react to clicks.
  return (
    <div
      className={joinClassNames('WebLink scroll-item', !photo && !video && 'without-media')}
      data-initial={Array.from(siteName || displayUrl)[0]}
    >
      {(photo || video) && (
        <Media message={message} isProtected={isProtected} observeIntersection={observeIntersection} />
      )}
      <div className="content">
        <Link className="site-title" onClick={openMessage}>
          {renderText(title || siteName || displayUrl)}
        </Link>
        {shownDescription && (
          <Link className="site-description" onClick={openMessage}>
            {shownDescription}
          </Link>
        )}
        <SafeLink className="site-name" url={url} text={url.replace('mailto:', '') || displayUrl} />
        {senderTitle && <div className="sender-name">{renderText(senderTitle)}</div>}
      </div>
      {senderTitle && (
        <Link className="message-date" onClick={openMessage}>
          {formatPastTimeShort(translate, message.date * 1000)}
        </Link>
      )}
    </div>
  );
};

export default memo(WebLink);
