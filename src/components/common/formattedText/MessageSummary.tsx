/*
 * Chooses between two ways to summarize a message. If the text has entities that need drawing, it
 * is rendered by MessageText and wrapped by describeMessageContent. Otherwise a plain string is
 * built, shortened and rendered with emoji and search marks only.
 */
import Vexel, { memo, type ObserveFn, useTranslateFunction } from '../../../framework';
import {
  buildMessageSummary,
  describeMessageContent,
  getMessageContentEmoji,
  getMessageTextWithCodeSpoiler,
  SUMMARY_TRUNCATE_LENGTH,
} from '../../../global/helpers';
import { truncateText } from '../../../shared/formats/truncateText';
import type { AppFormattedText, AppMessage } from '../../../shared/types';
import { renderText } from '../helpers/renderText';
import MessageText from './MessageText';
import { isDrawnEntity } from './renderTextWithEntities';

type OwnProps = {
  message: AppMessage;
  translatedText?: AppFormattedText;
  /** Omits the emoji that stands for the media of the message. */
  noEmoji?: boolean;
  /** The searched words, which are marked in the text. */
  highlight?: string;
  truncateLength?: number;
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  withTranslucentThumbs?: boolean;
  inChatList?: boolean;
  /** In px. */
  emojiSize?: number;
};

/** Summarizes a message in one line. */
const MessageSummary = ({
  message,
  translatedText,
  noEmoji = false,
  highlight,
  truncateLength = SUMMARY_TRUNCATE_LENGTH,
  inChatList,
  ...textProps
}: OwnProps) => {
  const translate = useTranslateFunction();

  // The empty object stands in for a message without text, for example one with only media, so
  // that both values are undefined and the plain way is taken.
  const { text, entities } = getMessageTextWithCodeSpoiler(message, inChatList) ?? {};
  if (!text || !entities?.some(isDrawnEntity)) {
    // An empty translation also falls back to the built summary, hence the || operator. The string
    // is shortened only afterwards, so truncateLength applies to the whole summary and not just to
    // the message's own text.
    const summary = translatedText?.text || buildMessageSummary(translate, message, noEmoji, 0);
    return <span>{renderText(truncateText(summary, truncateLength), ['emoji', 'highlight'], { highlight })}</span>;
  }

  // Here the emoji is put in front separately, outside the text that MessageText shortens, so it
  // doesn't count towards truncateLength.
  const emoji = noEmoji ? undefined : getMessageContentEmoji(message);
  return (
    <>
      {emoji && renderText(`${emoji} `)}
      {describeMessageContent(
        translate,
        message,
        <MessageText
          messageOrStory={message}
          translatedText={translatedText}
          highlight={highlight}
          isSimple
          truncateLength={truncateLength}
          inChatList={inChatList}
          {...textProps}
        />,
      )}
    </>
  );
};

export default memo(MessageSummary);
