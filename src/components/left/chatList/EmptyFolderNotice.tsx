import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectAnimatedEmoji } from '../../../global/selectors';
import type { AppSticker } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import StickerIcon from '../../common/stickers/StickerIcon';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import './EmptyFolderNotice.scss';

/** Of a folder that the user has made. */
type OwnProps = { folderId?: number };
type StateProps = { sticker?: AppSticker };

const EMOJI = '📂';
const ICON_SIZE = 96;

const EmptyFolderNotice = ({ folderId, sticker }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="EmptyFolderNotice">
      <div className="picture" aria-hidden>
        {sticker ? <StickerIcon sticker={sticker} size={ICON_SIZE} /> : renderText(EMOJI, ['hq_emoji'])}
      </div>
      <h3 dir="auto">{translate('FilterNoChatsToDisplay')}</h3>
      <p dir="auto">{translate(folderId ? 'ChatList.EmptyChatListFilterText' : 'Chat.EmptyChat')}</p>
      {folderId && (
        <Button pill fluid size="smaller" onClick={() => getActions().openEditChatFolder({ folderId })}>
          <Icon name="settings" />
          {translate('ChatList.EmptyChatListEditFilter')}
        </Button>
      )}
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ sticker: selectAnimatedEmoji(global, EMOJI) }))(EmptyFolderNotice),
);
