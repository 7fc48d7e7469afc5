/*
 * Shows a one-line description in place of the content, from the action if there is one and from a
 * summary otherwise.
 */
import Vexel, { useMemo } from '../../../../../framework';
import ActionMessageText from '../../../../common/formattedText/ActionMessageText';
import MessageSummary from '../../../../common/formattedText/MessageSummary';
import type { ContentProps } from '../contentKind';
import './SummaryContent.scss';

/** Describes content that has no component of its own. The text of the message is shown below. */
const SummaryContent = ({ message, list, meta }: ContentProps) => {
  // The copy lacks the text, which would otherwise appear twice. The message itself stays
  // unchanged, and the memo keeps the copy identical until the message changes.
  const wordless = useMemo(() => ({ ...message, content: { ...message.content, text: undefined } }), [message]);
  const observers = {
    observeIntersectionForLoading: list.observeIntersectionForLoading,
    observeIntersectionForPlaying: list.observeIntersectionForPlaying,
  };
  return (
    <div className="content-summary" dir="auto">
      {message.content.action ? (
        <ActionMessageText message={message} {...observers} />
      ) : (
        <MessageSummary message={wordless} {...observers} />
      )}
      {meta}
    </div>
  );
};

export default SummaryContent;
