/*
 * Shows the title of one archived chat and marks it if the chat is unread. It reads its own chat
 * from the global state, so a new name or message concerns this title and not the whole archive
 * row.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { getChatTitle } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { renderText } from '../../common/helpers/renderText';

type OwnProps = { chatId: string };
type StateProps = { title?: string; isUnread?: boolean };

const ArchivedChatTitle = ({ title, isUnread }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // Only a missing title renders nothing. An empty one is still passed on to getChatTitle.
  if (title === undefined) return undefined;
  return (
    <span className={joinClassNames('title', isUnread && 'unread')}>
      {renderText(getChatTitle(translate, { title }))}
    </span>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // The unread count is reduced to a yes or no, so going from 2 to 3 leaves the props equal.
    const chat = selectChat(global, chatId);
    // If the chat is missing because the chats are being reloaded, the row keeps its current title.
    return chat ? { title: chat.title, isUnread: Boolean(chat.unreadCount) } : {};
  })(ArchivedChatTitle),
);
