/*
 * Renders a notice with an icon, a title and a description, and adds a button that opens the panel
 * for a new topic if the user has the right to manage topics. It doesn't check whether the forum
 * is empty, so the parent decides when to render it.
 */
import Vexel, { memo, REM, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanManage } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import EmojiIcon from '../../common/stickers/EmojiIcon';
import Button from '../../ui/Button';

type OwnProps = { chatId: string };
type StateProps = { canCreateTopic: boolean };

const ICON_SIZE = 7 * REM;

/** Shown in a forum that has no topics besides the general one. */
const EmptyForumNotice = ({ chatId, canCreateTopic }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="EmptyForumNotice">
      <EmojiIcon emoji="🐣" size={ICON_SIZE} />
      <h3 dir="auto">{translate('ChatList.EmptyTopicsTitle')}</h3>
      <p dir="auto">{translate('ChatList.EmptyTopicsDescription')}</p>
      {canCreateTopic && (
        <Button pill fluid size="smaller" onClick={() => getActions().openCreateTopicPanel({ chatId })}>
          {translate('ChatList.EmptyTopicsCreate')}
        </Button>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // The chat may be absent from the state. The notice then still appears, but without the
    // button.
    const chat = selectChat(global, chatId);
    return { canCreateTopic: Boolean(chat && getCanManage(chat, 'manageTopics')) };
  })(EmptyForumNotice),
);
