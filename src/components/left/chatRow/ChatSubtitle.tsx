/*
 * Picks one text for the second line of a chat row and renders it. The checks run in order of
 * priority: a typing status newer than the last message, a draft with a text, then the last
 * message itself. The first that applies returns at once, so changing their order changes what
 * users see. An ordinary message goes through `Preview`, which adds the name of the sender and
 * icons.
 */
import Vexel, { memo, type ObserveFn, useTranslateFunction } from '../../../framework';
import { getSenderName, getStoryReplyInfo, isActionMessage } from '../../../global/helpers';
import type { AppDraft, AppMessage, AppPeer, AppTypingStatus } from '../../../shared/types';
import ActionMessageText from '../../common/formattedText/ActionMessageText';
import PicturedSummary from '../../common/formattedText/PicturedSummary';
import { renderTextWithEntities } from '../../common/formattedText/renderTextWithEntities';
import { renderText } from '../../common/helpers/renderText';
import TypingStatus from '../../common/peers/TypingStatus';
import Icon from '../../ui/Icon';
import './ChatSubtitle.scss';

type OwnProps = {
  chatId: string;
  lastMessage?: AppMessage;
  sender?: AppPeer;
  draft?: AppDraft;
  /**
   * Only used if there is a last message to compare it with. Its timestamp is in milliseconds and
   * the date of a message in seconds, so a status at 100500 is newer than a message at 100, and
   * one at 99000 is outdated.
   */
  typingStatus?: AppTypingStatus;
  observeIntersection?: ObserveFn;
};

/** The second line of a row: who is typing, the draft, or the last message. */
const ChatSubtitle = (props: OwnProps) => {
  const { lastMessage, draft, typingStatus, observeIntersection } = props;
  const translate = useTranslateFunction();

  // The typing status is outdated if a message has arrived since.
  if (lastMessage && typingStatus && typingStatus.timestamp > lastMessage.date * 1000) {
    return <TypingStatus typingStatus={typingStatus} />;
  }

  // A draft can consist of a reply alone. Without a text, it isn't shown.
  if (draft?.text) {
    return (
      <p className="ChatSubtitle">
        <span className="lead draft">{`${translate('Draft')}: `}</span>
        <span className="text" dir="auto">
          {renderTextWithEntities({
            ...draft.text,
            isSimple: true,
            withTranslucentThumbs: true,
            observeIntersectionForLoading: observeIntersection,
          })}
        </span>
      </p>
    );
  }

  // Without a message, a typing status hasn't been shown above either, so the line stays empty.
  if (!lastMessage) return undefined;
  // A service message gets no sender in front, as its own text can name the people, as in 'Ben
  // added Clara'.
  return (
    <p className="ChatSubtitle">
      {isActionMessage(lastMessage) ? (
        <span className="text" dir="auto">
          <ActionMessageText message={lastMessage} isEmbedded observeIntersectionForLoading={observeIntersection} />
        </span>
      ) : (
        <Preview {...props} lastMessage={lastMessage} />
      )}
    </p>
  );
};

/**
 * Makes the message required, so `Preview` needs no check of its own. The caller passes it again
 * after the spread to hand over the narrowed type.
 */
type PreviewProps = Omit<OwnProps, 'lastMessage'> & { lastMessage: AppMessage };

const Preview = ({ chatId, lastMessage, sender, observeIntersection }: PreviewProps) => {
  const translate = useTranslateFunction();
  const senderName = getSenderName(translate, chatId, sender);

  // `bdi` isolates the direction of the name, so a name written from right to left doesn't move
  // the colon. Without a name, the colon is left out too.
  return (
    <>
      {senderName && (
        <span className="lead sender-name">
          <bdi>{renderText(senderName)}</bdi>:{' '}
        </span>
      )}
      <span className="text" dir="auto">
        {lastMessage.forwardInfo && <Icon name="share-filled" />}
        {getStoryReplyInfo(lastMessage) && <Icon name="story-reply" />}
        <PicturedSummary message={lastMessage} observeIntersection={observeIntersection} inChatList />
      </span>
    </>
  );
};

/**
 * Spares the subtitle a new render when only other parts of the row change, such as the badge.
 */
export default memo(ChatSubtitle);
