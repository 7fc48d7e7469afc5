/*
 * Lets the user pick the chats and chat types that a folder includes or excludes, with the screen
 * deciding which. The picks live in the `foldersState` of the tab, not in this component: each
 * change is dispatched and returns as a prop. They are compared with the folder held in the same
 * state to decide whether the save button appears. Saving takes the picks over, goes back and then
 * stores the folder.
 */
import { useFolderOrderedIds } from '../../../app/hooks/folderHooks';
import Vexel, {
  memo,
  useMemo,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { filterChatsByName } from '../../../global/helpers';
import { selectChatFolder, selectCurrentLimit, selectTabRecord } from '../../../global/selectors';
import type { FoldersState } from '../../../global/types';
import { dedupe, EMPTY_LIST } from '../../../shared/collections';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID } from '../../../shared/constants';
import { SettingsScreens } from '../../../shared/enums';
import { valuesDeepEqual } from '../../../shared/equality';
import Picker from '../../common/picker/Picker';
import type { ScreenProps } from '../../common/screens/screenTable';
import SaveButton from '../../ui/SaveButton';
import { CHAT_TYPES, type FolderChatType, selectChatFilters } from './chatFilters';

type OwnProps = ScreenProps<SettingsScreens>;
type StateProps = { state?: FoldersState; isChatList?: boolean };

const INCLUDING_SCREENS = [SettingsScreens.FoldersIncludedChats, SettingsScreens.FoldersIncludedChatsFromChatList];

/** Selects the chats and types of chats that a folder includes or excludes. */
const FolderChatPicker = ({ screen, isActive, onBack, state, isChatList }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const mode = INCLUDING_SCREENS.includes(screen) ? 'included' : 'excluded';
  const chosen = selectChatFilters(mode === 'included' ? state?.includeFilters : state?.excludeFilters, mode);
  const { selectedChatIds, selectedChatTypes } = chosen;
  // What the folder held before the current picks.
  const stored = selectChatFilters(state?.folder, mode);
  const search = state?.chatFilter;

  const allIds = useFolderOrderedIds(ALL_FOLDER_ID, isActive);
  const archivedIds = useFolderOrderedIds(ARCHIVED_FOLDER_ID, isActive);

  // The order of the chats isn't a dependency. Otherwise rows
  // would move away from under the pointer with each new message.
  const hasIds = Boolean(allIds);
  // Chats already in the folder come first, then all others, with the archived ones last. The
  // stored selection is used rather than the current one, so a row doesn't jump to the top when
  // it's ticked. `hasIds` triggers a new run once the chats have loaded.
  const offeredIds = useMemo(() => {
    if (!isActive || !allIds) return undefined;
    const ids = dedupe([...stored.selectedChatIds, ...allIds, ...(archivedIds ?? EMPTY_LIST)]);
    const { chats, currentUserId } = getGlobal();
    return filterChatsByName(translate, ids, chats.byId, search, currentUserId);
  }, [isActive, hasIds, search, translate]);
  // Keeps the last list while the screen is inactive, when the list above is undefined.
  const shownIds = usePreviousWhileEmpty(offeredIds, true);

  // Sends chats and types together, so each caller passes on the part that it doesn't change.
  // Selected types become flags set to true, and unselected ones are absent.
  const choose = useStableCallback((ids: string[], types: FolderChatType[]) => {
    const flags = Object.fromEntries(types.map((type) => [type, true]));
    getActions().foldersDispatch(
      mode === 'included'
        ? { type: 'setIncludeFilters', payload: { ...flags, includedChatIds: ids } }
        : { type: 'setExcludeFilters', payload: { ...flags, excludedChatIds: ids } },
    );
  });

  // Only additions to a full list of included chats are refused. With a limit of 100 and 100 chats
  // selected, 101 ids open the limit dialog, but 99 are accepted, so the user can still remove
  // chats. Excluded chats aren't limited here.
  const chooseChats = useStableCallback((ids: string[]) => {
    const isFull = selectedChatIds.length >= selectCurrentLimit(getGlobal(), 'dialogFiltersChats');
    if (mode === 'included' && isFull && ids.length > selectedChatIds.length) {
      getActions().openLimitReachedModal({ limit: 'dialogFiltersChats' });
      return;
    }
    choose(ids, selectedChatTypes);
  });
  const chooseTypes = useStableCallback((types: string[]) => choose(selectedChatIds, types as FolderChatType[]));

  const find = useStableCallback((text: string) =>
    getActions().foldersDispatch({ type: 'setChatFilter', payload: text }),
  );

  // `saveEditedFolder` gets no payload, so the picks must be taken over into the state before it
  // runs.
  const save = useStableCallback(() => {
    getActions().foldersDispatch({ type: 'saveFilters' });
    onBack();
    getActions().saveEditedFolder();
  });

  return (
    <div className="with-floating-button">
      <Picker
        isActive={isActive}
        isSearchable
        isRoundCheckbox
        types={isChatList ? undefined : CHAT_TYPES[mode]}
        selectedTypes={selectedChatTypes}
        typesTitle={translate('FilterChatTypes')}
        itemsTitle={translate('FilterChats')}
        itemIds={shownIds}
        selectedIds={selectedChatIds}
        filterValue={search}
        filterPlaceholder={translate('Search')}
        onSelectedTypesChange={chooseTypes}
        onSelectedIdsChange={chooseChats}
        onFilterChange={find}
      />
      <SaveButton isShown={isActive && !valuesDeepEqual(chosen, stored)} onClick={save} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // The comparison with undefined, rather than a check for truthiness, also lets a folder with
    // the id 0 be found. For a folder with `isChatList`, the picker offers no chat types.
    const state = selectTabRecord(global).foldersState;
    const folder = state?.folderId === undefined ? undefined : selectChatFolder(global, state.folderId);
    return { state, isChatList: folder?.isChatList };
  })(FolderChatPicker),
);
