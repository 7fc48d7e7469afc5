/*
 * Edits one exception list of one privacy setting, either the allowed or the denied peers. The
 * screen id determines the setting and the list through `findList`, both for the component and for
 * its state mapping. Stored ids form the base, unsaved edits are kept on top of them, and saving
 * sends the result and returns to the privacy overview. Leaving the screen drops unsaved edits.
 */
import { useFolderOrderedIds } from '../../../app/hooks/folderHooks';
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { filterChatsByName } from '../../../global/helpers';
import { dedupe, EMPTY_LIST } from '../../../shared/collections';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID } from '../../../shared/constants';
import { SettingsScreens } from '../../../shared/enums';
import type { AppPrivacyRules } from '../../../shared/types';
import Picker from '../../common/picker/Picker';
import type { ScreenProps } from '../../common/screens/screenTable';
import { useEdits } from '../../ui/helpers/useEdits';
import SaveButton from '../../ui/SaveButton';
import { PRIVACY_TOPICS } from './privacyTopics';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'screen' | 'isActive' | 'onScreenSelect'>;
type StateProps = { rules?: AppPrivacyRules };

/** Selects the people and groups who are exceptions from a privacy setting. */
const ExceptionList = ({ screen, isActive, onScreenSelect, rules }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { key, isAllowList } = findList(screen);
  const [search, setSearch] = useState('');

  // Users and chats are joined into one array. It is memoized because the save button appears when
  // `chosenIds` is a different array from this one, which is a comparison by reference, not by
  // content.
  const storedIds = useMemo(() => {
    if (!rules) return EMPTY_LIST as string[];
    return isAllowList
      ? [...rules.allowUserIds, ...rules.allowChatIds]
      : [...rules.blockUserIds, ...rules.blockChatIds];
  }, [rules, isAllowList]);
  const { value: chosenIds, edit, forgetEdits } = useEdits(storedIds);

  // Without this, abandoned edits and the old search would still be there when the screen is
  // opened again.
  useDeferredEffect(() => {
    if (isActive) return;
    forgetEdits();
    setSearch('');
  }, [isActive]);

  // The order of the chats isn't a dependency. Otherwise rows
  // would move away from under the pointer with each new message.
  const allIds = useFolderOrderedIds(ALL_FOLDER_ID, isActive);
  const archivedIds = useFolderOrderedIds(ARCHIVED_FOLDER_ID, isActive);
  // Stands in for `allIds` and `rules` in the dependencies below. It changes when both become
  // available, but not when their contents change.
  const hasIds = Boolean(allIds && rules);
  // Stored exceptions are put ahead of the matches and don't pass through the name filter. With
  // stored id 7 and a search that matches just 5, both 7 and 5 are offered.
  const offeredIds = useMemo(() => {
    if (!isActive || !allIds || !rules) return undefined;
    const { chats, currentUserId } = getGlobal();
    const others = dedupe([...allIds, ...(archivedIds ?? EMPTY_LIST)]).filter((id) => id !== currentUserId);
    return dedupe([...storedIds, ...filterChatsByName(translate, others, chats.byId, search)]);
  }, [isActive, hasIds, search, translate]);
  const shownIds = usePreviousWhileEmpty(offeredIds, true);

  // Sends the whole selection, not the difference from the stored one.
  const save = useStableCallback(() => {
    getActions().setPrivacySettings({ privacyKey: key, isAllowList, updatedIds: chosenIds });
    onScreenSelect(SettingsScreens.Privacy);
  });

  return (
    <div className="with-floating-button">
      <Picker
        isActive={isActive}
        itemIds={shownIds}
        selectedIds={chosenIds}
        filterValue={search}
        filterPlaceholder={translate(isAllowList ? 'AlwaysAllowPlaceholder' : 'NeverAllowPlaceholder')}
        searchInputId="new-group-picker-search"
        isSearchable
        onSelectedIdsChange={(ids) => edit(() => ids)}
        onFilterChange={setSearch}
      />
      <SaveButton
        isShown={isActive && chosenIds !== storedIds}
        ariaLabel={translate(isAllowList ? 'AlwaysAllow' : 'NeverAllow')}
        onClick={save}
      />
    </div>
  );
};

/**
 * Finds the setting that names this screen as one of its lists. For `PrivacyBioDeniedContacts` it
 * returns the key 'bio' and `isAllowList` false. The screen must belong to some topic's
 * `exceptions`, otherwise destructuring the missing result throws.
 */
function findList(screen: SettingsScreens) {
  const topics = Object.values(PRIVACY_TOPICS);
  const { key, exceptions } = topics.find(
    ({ exceptions: lists }) => lists?.allowed === screen || lists?.denied === screen,
  )!;
  return { key, isAllowList: exceptions!.allowed === screen };
}

export default memo(
  withGlobal<OwnProps>(
    ({ settings: { privacy } }, { screen }): StateProps => ({ rules: privacy[findList(screen).key] }),
  )(ExceptionList),
);
