import Vexel, { memo, useHistoryLayer, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import type { LeftColumnContent } from '../../shared/enums';
import ScreenHeader from '../common/screens/ScreenHeader';
import DropdownMenu from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import type { ArchiveSettings } from './chatList/ArchiveRow';
import ChatList from './chatList/ChatList';

type OwnProps = {
  isActive: boolean;
  onReset: () => void;
  onLeftColumnContentChange: (content: LeftColumnContent) => void;
};
type StateProps = { archiveSettings: ArchiveSettings };

const ArchivedChats = ({ isActive, onReset, onLeftColumnContentChange, archiveSettings }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  useHistoryLayer({ isActive, onBack: onReset });

  return (
    <div className="ArchivedChats with-screen-header">
      <ScreenHeader title={translate('ArchivedChats')} onBack={onReset}>
        {archiveSettings.isHidden && (
          <DropdownMenu positionX={translate.isRtl ? 'left' : 'right'}>
            <MenuItem icon="archive-from-main" onClick={() => getActions().updateArchiveSettings({ isHidden: false })}>
              {translate('lng_context_archive_to_list')}
            </MenuItem>
          </DropdownMenu>
        )}
      </ScreenHeader>
      <ChatList
        folderType="archived"
        isActive={isActive}
        archiveSettings={archiveSettings}
        onLeftColumnContentChange={onLeftColumnContentChange}
      />
    </div>
  );
};

export default memo(withGlobal<OwnProps>(({ archiveSettings }): StateProps => ({ archiveSettings }))(ArchivedChats));
