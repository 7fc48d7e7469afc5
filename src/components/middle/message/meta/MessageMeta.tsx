/*
 * Draws the time of a message with the marks around it, such as views, answers and sending status,
 * and leaves out those whose value is missing or zero. The line as a whole has a click handler
 * from its parent, so the marks that can be pressed stop the event before they run their own
 * action. The full dates for the tooltip are put together by a separate function, and only once
 * the pointer has entered the line.
 */
import { useToday } from '../../../../app/hooks/useToday';
import Vexel, { memo, useBooleanState, useStableCallback, useTranslateFunction } from '../../../../framework';
import { getActions } from '../../../../global';
import { joinClassNames } from '../../../../shared/classNames';
import { formatFullDateTime, formatTime } from '../../../../shared/formats/dateFormats';
import { formatIntegerCompact } from '../../../../shared/formats/numberFormats';
import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppMessage, AppThreadInfo } from '../../../../shared/types';
import { makePressable } from '../../../common/helpers/makePressable';
import { renderText } from '../../../common/helpers/renderText';
import MessageOutgoingStatus, { type OutgoingStatus } from '../../../common/MessageOutgoingStatus';
import RollingCounter from '../../../ui/counters/RollingCounter';
import Icon from '../../../ui/Icon';
import './MessageMeta.scss';

type OwnProps = {
  message: AppMessage;
  /** Only set for outgoing messages. */
  outgoingStatus?: OutgoingStatus;
  /** The name of the author, in channels and groups that show it. */
  signature?: string;
  /**
   * Only its number of messages is read here.
   */
  repliesThreadInfo?: AppThreadInfo;
  /**
   * Hides the number of answers even if the thread info is given.
   */
  noReplies?: boolean;
  isTranslated?: boolean;
  isPinned?: boolean;
  /**
   * Gets the clicks on the line, except those that a pressable mark has stopped.
   */
  onClick?: (event: MouseEvent) => void;
  /**
   * Without it the translation mark is still shown, but as a plain icon that cannot be pressed.
   */
  onTranslationClick?: () => void;
  onOpenThread?: () => void;
};

/** The small line at the end of a message that shows its time and status. */
const MessageMeta = ({
  message,
  outgoingStatus,
  signature,
  repliesThreadInfo,
  noReplies,
  isTranslated,
  isPinned,
  onClick,
  onTranslationClick,
  onOpenThread,
}: OwnProps) => {
  const translate = useTranslateFunction();
  useToday();
  // The tooltip is only built when the pointer reaches the line, since every message has one.
  const [isTooltipWanted, wantTooltip] = useBooleanState();

  const { date, viewsCount, forwardInfo, isEdited } = message;
  const isImported = forwardInfo?.isImported;
  // Both 0 and undefined leave the counter out below, so a thread without answers looks the same
  // as a message without a thread.
  const repliesCount = noReplies ? 0 : repliesThreadInfo?.messagesCount;

  // The event is stopped first, or else the click would also run the handler of the whole line.
  const openThread = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    event.stopPropagation();
    onOpenThread?.();
  });
  const chooseLanguage = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    event.stopPropagation();
    onTranslationClick?.();
  });
  // Shared by both import notes, the date and the word, so either one opens the same explanation.
  const explainImport = useStableCallback((event: MouseEvent | KeyboardEvent) => {
    event.stopPropagation();
    getActions().showNotification({ message: translate('ImportedInfo') });
  });

  // May only be called for imported messages, since it relies on the forward info being there. The
  // stored date is in seconds and the formatter takes milliseconds. With true as its third
  // argument the result has no seconds, as in "Feb 29, 2024, 12:34", while the tooltip passes
  // false and gets "12:34:56".
  function renderImportNotes() {
    const importDate = formatFullDateTime(forwardInfo!.date * 1000, translate.code, true, translate.timeFormat);
    return [importDate, translate('ImportedMessage')].map((note) => (
      <span className="message-imported" {...makePressable(explainImport)}>
        {note}
      </span>
    ));
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: keyboard users can select the message in its menu
    <span
      className={joinClassNames('MessageMeta', isImported && 'is-imported')}
      dir={translate.isRtl ? 'rtl' : 'ltr'}
      data-ignore-on-paste
      onClick={onClick}
      onMouseEnter={wantTooltip}
    >
      {isTranslated && (
        <span
          className="message-translated"
          {...(onTranslationClick && {
            ...makePressable(chooseLanguage),
            'aria-label': translate('lng_settings_change_lang'),
          })}
        >
          <Icon name="language" />
        </span>
      )}
      {Boolean(viewsCount) && (
        <span className="message-views" role="img" aria-label={translate('Views', viewsCount, 'i')}>
          {formatIntegerCompact(viewsCount!)}
          <Icon name="channelviews" />
        </span>
      )}
      {Boolean(repliesCount) && (
        <span
          className="message-replies-wrapper"
          role="img"
          aria-label={translate('Replies', repliesCount, 'i')}
          {...makePressable(onOpenThread && openThread)}
        >
          <RollingCounter className="message-replies" text={formatIntegerCompact(repliesCount!)} />
          <Icon name="reply-filled" />
        </span>
      )}
      {isPinned && <Icon name="pinned-message" className="message-pinned" />}
      {signature && <span className="message-signature">{renderText(signature)}</span>}
      <span className="message-time" title={isTooltipWanted ? describeDates(translate, message) : undefined}>
        {isImported && renderImportNotes()}
        {isEdited && `${translate('EditedMessage')} `}
        <bdi>{formatTime(translate, date * 1000)}</bdi>
      </span>
      {outgoingStatus && <MessageOutgoingStatus status={outgoingStatus} />}
    </span>
  );
};

/**
 * Gives one line for each date that is known, in the order sent, edited, original. A missing date
 * leaves a falsy entry, which is filtered out before joining so that no empty line remains. A
 * message that is marked as edited but has no edit date therefore gets no line for it.
 */
function describeDates(translate: TranslateFunction, { date, isEdited, editDate, forwardInfo }: AppMessage) {
  const format = (seconds: number) => formatFullDateTime(seconds * 1000, translate.code, false, translate.timeFormat);

  return [
    format(date),
    isEdited && editDate && translate('lng_edited_date').replace('{date}', format(editDate)),
    forwardInfo?.date && translate('lng_forwarded_date').replace('{date}', format(forwardInfo.date)),
  ]
    .filter(Boolean)
    .join('\n');
}

export default memo(MessageMeta);
