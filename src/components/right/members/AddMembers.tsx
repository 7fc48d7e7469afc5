/*
 * Shows a searchable list of people and, once somebody is selected, a button that adds them to the
 * chat. The query makes a round trip through the global state: typing calls `search`, an action
 * stores the text, and `withGlobal` brings back the query and the ids that were found, from which
 * the candidates are computed. The selection is kept in the component itself, so it doesn't depend
 * on the current query. The title is a component of its own, because the column renders it in its
 * header.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePreviousValue,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectChatFullInfo, selectIsChannel, selectTabRecord } from '../../../global/selectors';
import { NewChatMembersProgress } from '../../../shared/enums';
import type { AppChatMember } from '../../../shared/types';
import { findPeopleToInvite } from '../../common/picker/findPeopleToInvite';
import Picker from '../../common/picker/Picker';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';
import Spinner from '../../ui/placeholders/Spinner';
import type { RightContentProps } from '../contents';
import './AddMembers.scss';

type StateProps = {
  isChannel: boolean;
  members?: AppChatMember[];
  contactIds?: string[];
  query?: string;
  isSearching?: boolean;
  /**
   * Both lists may be undefined. The component then takes them as empty, and `contactIds` can
   * still supply candidates.
   */
  localUserIds?: string[];
  globalUserIds?: string[];
  isLoading: boolean;
};

/** Lets the user add contacts and search results to a chat. Its present members aren't offered. */
const AddMembers = ({
  chatId,
  isActive,
  isChannel,
  members,
  contactIds,
  query,
  isSearching,
  localUserIds = [],
  globalUserIds = [],
  isLoading,
}: RightContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const [selectedIds, setSelectedIds] = useState<string[]>([]);
  // Comparing the two arrays by identity tells whether this render comes from a change of the
  // selection. The picker gets `noScrollRestore` when it doesn't.
  const previousSelectedIds = usePreviousValue(selectedIds);

  const search = useStableCallback((newQuery: string) => getActions().setUserSearchQuery({ query: newQuery }));
  // Another list may have left its query in the state.
  useDeferredEffect(() => search(''), []);

  // Present members are taken out last, so they are missing among contacts and search results
  // alike: with the members 1 and 2, the people 2 and 3 leave only 3. While `members` is undefined
  // nobody is taken out, and an undefined list of people stays undefined instead of becoming
  // empty. The global state is read inside, so a change elsewhere in it doesn't by itself
  // recompute the list.
  const candidateIds = useMemo(() => {
    const memberIds = new Set(members?.map(({ userId }) => userId));
    return findPeopleToInvite(getGlobal(), {
      contactIds,
      query,
      foundIds: [...localUserIds, ...globalUserIds],
      isForChannel: isChannel,
    })?.filter((id) => !memberIds.has(id));
  }, [members, contactIds, query, localUserIds, globalUserIds, isChannel]);

  // Clearing the query doesn't touch `selectedIds`, so the action still gets everyone who was
  // picked, even across several searches. While the request is loading the button is disabled,
  // which prevents adding the same people twice.
  const add = useStableCallback(() => {
    search('');
    getActions().addChatMembers({ chatId, memberIds: selectedIds });
  });

  return (
    <div className="AddMembers">
      <Picker
        isActive={isActive}
        itemIds={candidateIds}
        selectedIds={selectedIds}
        filterValue={query}
        filterPlaceholder={translate('lng_channel_add_users')}
        searchInputId="new-members-picker-search"
        isLoading={isSearching}
        isSearchable
        noScrollRestore={selectedIds === previousSelectedIds}
        onSelectedIdsChange={setSelectedIds}
        onFilterChange={search}
      />
      <FloatingActionButton
        isShown={selectedIds.length > 0}
        disabled={isLoading}
        ariaLabel={translate('lng_channel_add_users')}
        onClick={add}
      >
        {isLoading ? <Spinner color="white" /> : <Icon name="arrow-right" />}
      </FloatingActionButton>
    </div>
  );
};

export const AddMembersTitle = memo(
  withGlobal<RightContentProps>((global, { chatId }) => ({ isChannel: selectIsChannel(global, chatId) }))(
    ({ isChannel }: { isChannel: boolean }) => (
      <h3>{useTranslateFunction()(isChannel ? 'ChannelAddSubscribers' : 'GroupAddMembers')}</h3>
    ),
  ),
);

/**
 * The search and the progress belong to the tab, while members and contacts come from the shared
 * part of the state.
 */
export default memo(
  withGlobal<RightContentProps>((global, { chatId }): StateProps => {
    const { userSearch, newChatMembersProgress } = selectTabRecord(global);
    return {
      isChannel: selectIsChannel(global, chatId),
      members: selectChatFullInfo(global, chatId)?.members,
      contactIds: global.contactList?.userIds,
      query: userSearch.query,
      isSearching: userSearch.fetchingStatus,
      localUserIds: userSearch.localUserIds,
      globalUserIds: userSearch.globalUserIds,
      isLoading: newChatMembersProgress === NewChatMembersProgress.Loading,
    };
  })(AddMembers),
);
