import { useFolderChatsCount } from '../../../app/hooks/folderHooks';
import Vexel, { memo, useMemo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getFolderDescriptionText, getFolderIdsOfTabs } from '../../../global/helpers';
import { selectCurrentLimit, selectIsCurrentUserPremium } from '../../../global/selectors';
import { arraysEqual } from '../../../shared/collections';
import { ALL_FOLDER_ID } from '../../../shared/constants';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import type { ScreenProps } from '../../common/screens/screenTable';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import DragSortItem from '../../ui/lists/DragSortItem';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import SettingsIntro from '../SettingsIntro';
import { moveFolder } from './moveFolder';
import SuggestedFolders from './SuggestedFolders';
import './FolderList.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onScreenSelect'>;
type StateProps = {
  foldersById: Record<number, AppChatFolder>;
  orderedIds?: number[];
  maxFolders: number;
  isPremium: boolean;
};

const ROW_HEIGHT_PX = 68;

/** All folders, in the order of their tabs. */
const FolderList = ({
  isActive,
  onScreenSelect,
  foldersById,
  orderedIds,
  maxFolders,
  isPremium,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const chatsCountById = useFolderChatsCount();
  const shownIds = useMemo(
    () => orderedIds && getFolderIdsOfTabs({ byId: foldersById, orderedIds }),
    [foldersById, orderedIds],
  );
  // While a row is on its way, the others make room for it.
  const [dragged, setDragged] = useState<{ id: number; newIds: number[] }>();
  // The list of all chats counts as well.
  const isFull = Object.keys(foldersById).length + 1 >= maxFolders;

  const openLimit = () => getActions().openLimitReachedModal({ limit: 'dialogFilters' });

  const createFolder = useStableCallback(() => {
    if (isFull) {
      openLimit();
      return;
    }
    getActions().foldersDispatch({ type: 'reset' });
    onScreenSelect(SettingsScreens.FoldersCreateFolder);
  });

  const openFolder = useStableCallback((_event: Event, id: number) => {
    if (shownIds!.indexOf(id) >= maxFolders) {
      openLimit();
      return;
    }
    getActions().foldersDispatch({ type: 'editFolder', payload: foldersById[id] });
    onScreenSelect(SettingsScreens.FoldersEditFolder);
  });

  const getNewIds = (id: number, y: number) => moveFolder(shownIds!, id, Math.round(y / ROW_HEIGHT_PX), isPremium);

  const drag = useStableCallback(({ y }: { y: number }, id: number) => {
    setDragged({ id, newIds: getNewIds(id, y) });
  });

  const drop = useStableCallback(({ y }: { y: number }, id: number) => {
    setDragged(undefined);
    const folderIds = getNewIds(id, y);
    if (!arraysEqual(folderIds, shownIds!)) getActions().sortChatFolders({ folderIds });
  });

  function renderFolder(id: number, index: number) {
    const isAllChats = id === ALL_FOLDER_ID;
    const isLocked = !isAllChats && index >= maxFolders;
    const folder = foldersById[id];
    // The dragged row itself is moved from its old place.
    const place = dragged && dragged.id !== id ? dragged.newIds.indexOf(id) : index;

    return (
      <DragSortItem
        key={id}
        id={id}
        style={`top: ${place * ROW_HEIGHT_PX}px`}
        isDisabled={!isActive || isLocked || (isAllChats && !isPremium)}
        onDrag={drag}
        onDragEnd={drop}
      >
        {isAllChats ? (
          <ListItem className="folder drag-item" multiline inactive isStatic icon="folder">
            <span className="title">{translate('FilterAllChats')}</span>
            <span className="subtitle">{translate('FoldersAllChatsDesc')}</span>
          </ListItem>
        ) : (
          <ListItem
            className="folder drag-item"
            multiline
            icon="folder"
            clickArg={id}
            onClick={openFolder}
            contextActions={[
              {
                title: translate('Delete'),
                icon: 'delete',
                destructive: true,
                handler: () => getActions().openDeleteChatFolderModal({ folderId: id }),
              },
            ]}
          >
            <span className="title">
              {renderText(folder.title)}
              {folder.isChatList && <Icon name="link" />}
              {isLocked && <Icon name="lock-badge" />}
            </span>
            <span className="subtitle">{getFolderDescriptionText(translate, folder, chatsCountById[id])}</span>
          </ListItem>
        )}
      </DragSortItem>
    );
  }

  return (
    <div className="FolderList custom-scroll">
      <section>
        <SettingsIntro animation="FoldersAll">
          <p>{translate('CreateNewFilterInfo')}</p>
          {(!isPremium || !isFull) && (
            <Button pill fluid size="smaller" onClick={createFolder}>
              <Icon name="add" />
              {translate('CreateNewFilter')}
            </Button>
          )}
        </SettingsIntro>
      </section>
      <section>
        <h4>{translate('Filters')}</h4>
        {!shownIds && <Loading />}
        {shownIds?.length === 1 && <p className="no-folders">You have no folders yet.</p>}
        {shownIds && shownIds.length > 1 && (
          <div className="folders" style={`height: ${shownIds.length * ROW_HEIGHT_PX}px`}>
            {shownIds.map(renderFolder)}
          </div>
        )}
      </section>
      <SuggestedFolders />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      foldersById: global.chatFolders.byId,
      orderedIds: global.chatFolders.orderedIds,
      maxFolders: selectCurrentLimit(global, 'dialogFilters'),
      isPremium: selectIsCurrentUserPremium(global),
    }),
  )(FolderList),
);
