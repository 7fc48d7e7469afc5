/*
 * Shows the user's folders as a sortable list, with a button for a new folder above and
 * suggestions below. Opening or creating a folder first puts it into the editor's state through
 * `foldersDispatch` and then switches the screen. The limit on the number of folders applies in
 * several places: it blocks creation, locks the rows beyond it and keeps them from being dragged.
 * The list of all chats is a row too, but has its own rules.
 */
import { useFolderChatsCount } from '../../../app/hooks/folderHooks';
import Vexel, { memo, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getFolderDescriptionText, getFolderIdsOfTabs } from '../../../global/helpers';
import { selectCurrentLimit, selectIsCurrentUserPremium } from '../../../global/selectors';
import { ALL_FOLDER_ID } from '../../../shared/constants';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import ScreenIntro from '../../common/screens/ScreenIntro';
import type { ScreenProps } from '../../common/screens/screenTable';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import DragSortList from '../../ui/lists/DragSortList';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import SuggestedFolders from './SuggestedFolders';
import './FolderList.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'onScreenSelect'>;
type StateProps = {
  foldersById: Record<number, AppChatFolder>;
  /**
   * Undefined until the folders are loaded. `shownIds` is then undefined too, and the loading
   * placeholder appears.
   */
  orderedIds?: number[];
  maxFolders: number;
  isPremium: boolean;
};

const ROW_HEIGHT_PX = 68;

/** The list of all folders, in the order of their tabs. */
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
  // The list of all chats also counts towards the limit.
  const isFull = Object.keys(foldersById).length + 1 >= maxFolders;

  const openLimit = () => getActions().openLimitReachedModal({ limit: 'dialogFilters' });

  const createFolder = useStableCallback(() => {
    if (isFull) {
      openLimit();
      return;
    }
    // Clears the state of the folder edited before, so that the new screen doesn't start with its
    // content. The dispatch has to come before the switch of the screen.
    getActions().foldersDispatch({ type: 'reset' });
    onScreenSelect(SettingsScreens.FoldersCreateFolder);
  });

  const openFolder = useStableCallback((_event: Event, id: number) => {
    // Positions include the list of all chats. With a limit of 10, the rows at 0 to 9 can be
    // opened, and a click on the row at 10 shows the limit instead. `shownIds` is set here because
    // rows only exist once it is.
    if (shownIds!.indexOf(id) >= maxFolders) {
      openLimit();
      return;
    }
    getActions().foldersDispatch({ type: 'editFolder', payload: foldersById[id] });
    onScreenSelect(SettingsScreens.FoldersEditFolder);
  });

  const sortFolders = useStableCallback((folderIds: number[]) => getActions().sortChatFolders({ folderIds }));

  function renderFolder(id: number, index: number) {
    // The list of all chats has no entry in `foldersById`, so it must be handled before the lookup
    // below. It can't be opened or deleted.
    if (id === ALL_FOLDER_ID) {
      return (
        <ListItem className="drag-item" multiline inactive isStatic icon="folder">
          <span className="title">{translate('FilterAllChats')}</span>
          <span className="subtitle">{translate('FoldersAllChatsDesc')}</span>
        </ListItem>
      );
    }
    const folder = foldersById[id];

    // The lock icon follows the same condition as `openFolder` and `isFixed`, so these three have
    // to change together.
    return (
      <ListItem
        className="drag-item"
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
          {index >= maxFolders && <Icon name="lock-badge" />}
        </span>
        <span className="subtitle">{getFolderDescriptionText(translate, folder, chatsCountById[id])}</span>
      </ListItem>
    );
  }

  // At the limit, only premium users lose the create button; for others it stays and leads to the
  // limit modal. One shown id means that there is just the list of all chats, hence the "no
  // folders" text. Without premium that list is fixed and `firstPlace` is 1, so no folder can be
  // dropped above it. With a limit of 10, rows from position 10 on are fixed, and on an inactive
  // screen all rows are.
  return (
    <div className="FolderList custom-scroll">
      <section>
        <ScreenIntro animation="FoldersAll">
          <p>{translate('CreateNewFilterInfo')}</p>
          {(!isPremium || !isFull) && (
            <Button pill fluid size="smaller" onClick={createFolder}>
              <Icon name="add" />
              {translate('CreateNewFilter')}
            </Button>
          )}
        </ScreenIntro>
      </section>
      <section>
        <h4>{translate('Filters')}</h4>
        {!shownIds && <Loading />}
        {shownIds?.length === 1 && <p className="no-folders">{translate('You have no folders yet.')}</p>}
        {shownIds && shownIds.length > 1 && (
          <DragSortList
            ids={shownIds}
            rowHeight={ROW_HEIGHT_PX}
            firstPlace={isPremium ? 0 : 1}
            isFixed={(id, index) => !isActive || (id === ALL_FOLDER_ID ? !isPremium : index >= maxFolders)}
            renderRow={renderFolder}
            onSort={sortFolders}
          />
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
