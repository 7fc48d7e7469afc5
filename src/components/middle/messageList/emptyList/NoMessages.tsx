/*
 * Picks one note or card that fits the kind of list and chat. The conditions are tried from top to
 * bottom and the first match returns: the type of the list goes before the chat with oneself, then
 * come a new group and a topic, and a plain note covers the rest. Short texts go through
 * `renderNote`, and cards with a title through `renderCard`.
 */
import Vexel, { REM, useTranslateFunction, type VexelNode } from '../../../../framework';
import type { MessageListType } from '../../../../global/types';
import type { AppTopic } from '../../../../shared/types';
import { renderText } from '../../../common/helpers/renderText';
import TopicIcon from '../../../common/topics/TopicIcon';
import Icon from '../../../ui/Icon';
import './NoMessages.scss';

type OwnProps = {
  type: MessageListType;
  isChatWithSelf: boolean;
  isGroupChatJustCreated: boolean;
  topic?: AppTopic;
};

const TOPIC_ICON_SIZE = 3 * REM;
/**
 * The numbers complete translation keys: 3 gives `EmptyGroupInfo.Line3`. The cloud storage card
 * and the group card share them, so another number needs a text for both.
 */
const LINES = [1, 2, 3, 4];

/** Explains what the user can do with an empty list. */
const NoMessages = ({ type, isChatWithSelf, isGroupChatJustCreated, topic }: OwnProps) => {
  const translate = useTranslateFunction();

  // The list types are checked before the chat, so an empty scheduled list in the chat with
  // oneself shows this note and not the cloud storage card.
  if (type === 'scheduled') return renderNote(translate('ScheduledMessages.EmptyPlaceholder'));
  if (type === 'pinned') return renderNote(translate('NoMessages'));

  if (isChatWithSelf) {
    return renderCard(
      <>
        <Icon name="cloud-download" className="no-messages-icon" />
        <h3 className="title">{translate('Conversation.CloudStorageInfo.Title')}</h3>
        <ul className="description">
          {LINES.map((line) => (
            <li>{translate(`Conversation.ClousStorageInfo.Description${line}`)}</li>
          ))}
        </ul>
      </>,
    );
  }

  if (isGroupChatJustCreated) {
    return renderCard(
      <>
        <h3 className="title">{translate('EmptyGroupInfo.Title')}</h3>
        <p className="description">{translate('EmptyGroupInfo.Subtitle')}</p>
        <ul className="list-checkmarks">
          {LINES.map((line) => (
            <li>
              <Icon name="check" />
              {translate(`EmptyGroupInfo.Line${line}`)}
            </li>
          ))}
        </ul>
      </>,
    );
  }

  if (topic) {
    return renderCard(
      <>
        <TopicIcon topic={topic} size={TOPIC_ICON_SIZE} className="no-messages-icon topic-icon" />
        <h3 className="title">{translate('Chat.EmptyTopicPlaceholder.Title')}</h3>
        <p className="description topic-description">
          {renderText(translate('Chat.EmptyTopicPlaceholder.Text'), ['br'])}
        </p>
      </>,
    );
  }

  // Also reached by a chat with a person in which the user can't post, since `EmptyList` shows no
  // greeting there.
  return renderNote(translate('NoMessages'));

  // As a function declaration it is hoisted, so the returns above can call it. It stays inside the
  // component because it reads the text direction from `translate`.
  function renderCard(content: VexelNode) {
    return (
      <div className="empty">
        <div className="NoMessages" dir={translate.isRtl ? 'rtl' : undefined}>
          {content}
        </div>
      </div>
    );
  }
};

/**
 * Expects a text that is already translated, and therefore needs nothing from the component.
 */
function renderNote(text: string) {
  return (
    <div className="empty">
      <span className="note">{text}</span>
    </div>
  );
}

export default NoMessages;
