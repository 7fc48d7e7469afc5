/*
 * Shows a searchable picker for the members of a new group or channel. Typing writes the query to
 * the global search state, whose results come back as props and go, together with the contacts, to
 * the helper that makes the list of candidates. The chosen members belong to the parent, which
 * gets each change through a callback. The button to go on clears the query and then calls the
 * parent.
 */
import Vexel, { memo, useHistoryLayer, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectGlobalSearch } from '../../../global/selectors';
import { EMPTY_LIST } from '../../../shared/collections';
import { findPeopleToInvite } from '../../common/picker/findPeopleToInvite';
import Picker from '../../common/picker/Picker';
import ScreenHeader from '../../common/screens/ScreenHeader';
import FloatingActionButton from '../../ui/FloatingActionButton';
import Icon from '../../ui/Icon';

type OwnProps = {
  isActive: boolean;
  isChannel: boolean;
  memberIds: string[];
  onMemberIdsChange: (memberIds: string[]) => void;
  onNextStep: () => void;
  onBack: () => void;
};

type StateProps = {
  contactIds?: string[];
  query?: string;
  isSearching?: boolean;
  /** People whom the server has found for the query. `localUserIds` are those whom the account already knows. */
  localUserIds?: string[];
  globalUserIds?: string[];
};

/** Lets the user choose the members among contacts and search results. A chat can also be created without members. */
const NewChatStep1 = ({
  isActive,
  isChannel,
  memberIds,
  onMemberIdsChange,
  onNextStep,
  onBack,
  contactIds,
  query,
  isSearching,
  localUserIds = EMPTY_LIST,
  globalUserIds = EMPTY_LIST,
}: OwnProps & StateProps) => {
  const { setGlobalSearchQuery } = getActions();
  const translate = useTranslateFunction();
  // Both steps can be mounted at once, so the history layer follows `isActive` rather than the
  // mounting.
  useHistoryLayer({ isActive, onBack });

  // The chosen members aren't a dependency. Otherwise rows would move away from under the finger with each choice.
  const candidateIds = useMemo(
    () =>
      findPeopleToInvite(getGlobal(), {
        contactIds,
        query,
        foundIds: [...localUserIds, ...globalUserIds],
        chosenIds: memberIds,
      }),
    [contactIds, query, localUserIds, globalUserIds],
  );

  // The field has no state of its own here: its text is the query that comes back from the global
  // state.
  const search = useStableCallback((newQuery: string) => setGlobalSearchQuery({ query: newQuery }));
  const goOn = useStableCallback(() => {
    // The query is shared global state and would outlast this step, so coming back would show a
    // list still filtered by it. Nothing is sent if it's empty already.
    if (query) search('');
    onNextStep();
  });

  return (
    <div className="NewChatStep with-screen-header">
      <ScreenHeader title={translate('GroupAddMembers')} onBack={onBack} />
      <div>
        <Picker
          isActive={isActive}
          itemIds={candidateIds}
          selectedIds={memberIds}
          filterValue={query}
          filterPlaceholder={translate('SendMessageTo')}
          searchInputId="new-group-picker-search"
          isLoading={isSearching}
          isSearchable
          onSelectedIdsChange={onMemberIdsChange}
          onFilterChange={search}
        />
        <FloatingActionButton
          isShown={isActive}
          ariaLabel={translate(isChannel ? 'Continue To Channel Info' : 'Continue To Group Info')}
          onClick={goOn}
        >
          <Icon name="arrow-right" />
        </FloatingActionButton>
      </div>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    // Without a search state, the fields are undefined, and the default lists above let the spread
    // in the memo work.
    const { query, fetchingStatus, localResults, globalResults } = selectGlobalSearch(global) ?? {};
    return {
      contactIds: global.contactList?.userIds,
      query,
      isSearching: fetchingStatus?.chats,
      localUserIds: localResults?.userIds,
      globalUserIds: globalResults?.userIds,
    };
  })(NewChatStep1),
);
