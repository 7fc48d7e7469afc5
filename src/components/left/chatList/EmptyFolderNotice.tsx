/*
 * Fills an empty chat list with a picture and a text, and offers a button to edit the folder if
 * the user has created it.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import EmojiIcon from '../../common/stickers/EmojiIcon';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import './EmptyFolderNotice.scss';

/** `folderId` belongs to a folder that the user has created. */
type OwnProps = { folderId?: number };

const ICON_SIZE = 96;

/**
 * The id decides both the text and the button. `ChatList` leaves it out for the archive and for
 * the list of all chats, so these get the general text and nothing to edit.
 */
const EmptyFolderNotice = ({ folderId }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="EmptyFolderNotice">
      <EmojiIcon emoji="📂" size={ICON_SIZE} />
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

export default memo(EmptyFolderNotice);
