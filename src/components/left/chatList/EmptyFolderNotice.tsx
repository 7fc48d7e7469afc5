import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectAnimatedEmoji } from '../../../global/selectors';
import type { AppSticker } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import StickerIcon from '../../common/stickers/StickerIcon';
import './EmptyFolderNotice.scss';

/** Whether the user has made the folder. */
type OwnProps = { isFolder: boolean };
type StateProps = { sticker?: AppSticker };

const EMOJI = '📂';
const ICON_SIZE = 96;

const EmptyFolderNotice = ({ isFolder, sticker }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="EmptyFolderNotice">
      <div className="picture" aria-hidden>
        {sticker ? <StickerIcon sticker={sticker} size={ICON_SIZE} /> : renderText(EMOJI, ['hq_emoji'])}
      </div>
      <h3 dir="auto">{translate('FilterNoChatsToDisplay')}</h3>
      <p dir="auto">{translate(isFolder ? 'ChatList.EmptyChatListFilterText' : 'Chat.EmptyChat')}</p>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => ({ sticker: selectAnimatedEmoji(global, EMOJI) }))(EmptyFolderNotice),
);
