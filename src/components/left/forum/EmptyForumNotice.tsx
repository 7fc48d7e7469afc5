import Vexel, { memo, REM, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getHasAdminRight } from '../../../global/helpers';
import { selectAnimatedEmoji, selectChat } from '../../../global/selectors';
import type { AppSticker } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import StickerIcon from '../../common/stickers/StickerIcon';
import Button from '../../ui/Button';

type OwnProps = { chatId: string };
type StateProps = { sticker?: AppSticker; canCreateTopic: boolean };

const EMOJI = '🐣';
const ICON_SIZE = 7 * REM;

/** Invites to open the first topic beside the general one. */
const EmptyForumNotice = ({ chatId, sticker, canCreateTopic }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="EmptyForumNotice">
      <div className="picture" aria-hidden>
        {sticker ? <StickerIcon sticker={sticker} size={ICON_SIZE} /> : renderText(EMOJI, ['hq_emoji'])}
      </div>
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
    const chat = selectChat(global, chatId);
    return {
      sticker: selectAnimatedEmoji(global, EMOJI),
      canCreateTopic: Boolean(chat && (chat.isCreator || getHasAdminRight(chat, 'manageTopics'))),
    };
  })(EmptyForumNotice),
);
