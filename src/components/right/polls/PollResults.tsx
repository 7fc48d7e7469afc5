/*
 * Shows the question of a poll and a section for each answer. The tab's `pollResults` only names
 * the chat and the message. The poll itself is read from that message, so new votes reach the
 * answers as changed props.
 */
import Vexel, { memo, useDeferredEffect, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectChat, selectChatMessage, selectTabRecord } from '../../../global/selectors';
import type { AppChat, AppMessage } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import Loading from '../../ui/placeholders/Loading';
import type { RightContentProps } from '../contents';
import PollAnswerVoters from './PollAnswerVoters';
import './PollResults.scss';

type StateProps = { chat?: AppChat; message?: AppMessage };

/** The answers of a poll with their voters. */
const PollResults = ({ isActive, chat, message, onClose }: RightContentProps & StateProps) => {
  const translate = useTranslateFunction();
  // A missing message counts as deleted only if its chat is known. Otherwise the placeholder
  // stays.
  const isDeleted = Boolean(chat) && !message;
  useDeferredEffect(() => {
    // `onClose` closes whatever content is on top of the column, so a poll that is hidden or
    // sliding out must not call it.
    if (isActive && isDeleted) onClose();
  }, [isActive, isDeleted]);
  if (!chat || !message) return <Loading />;

  const { summary, results } = message.content.poll ?? {};
  // The answers and their counts come separately and are matched by `option`. An answer without an
  // entry in the results gets 0 voters.
  if (!summary || !results?.results) return undefined;

  return (
    <div className="PollResults custom-scroll" dir={translate.isRtl ? 'rtl' : undefined}>
      <h3 dir="auto">{renderText(summary.question, ['emoji', 'br'])}</h3>
      {summary.answers.map(({ text, option }) => (
        <PollAnswerVoters
          key={`${message.id}-${option}`}
          chat={chat}
          messageId={message.id}
          text={text}
          option={option}
          votersCount={results.results!.find((votes) => votes.option === option)?.votersCount ?? 0}
          totalVoters={results.totalVoters ?? 0}
          onClose={onClose}
        />
      ))}
    </div>
  );
};

export default memo(
  withGlobal<RightContentProps>(
    (global): StateProps => {
      const { chatId, messageId } = selectTabRecord(global).pollResults;
      // With no ids both props stay undefined, which shows the placeholder and doesn't count as a
      // deleted message.
      if (!chatId || !messageId) return {};
      return { chat: selectChat(global, chatId), message: selectChatMessage(global, chatId, messageId) };
    },
    // While the column closes, it keeps its content.
    (global) => Boolean(selectTabRecord(global).pollResults.messageId),
  )(PollResults),
);
