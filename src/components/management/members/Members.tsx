/*
 * Lists the members of a chat and doubles as the picker for a new administrator, depending on
 * `screen`. `withGlobal` collects the members, rights and search results, and `listMembers` turns
 * them into the ids that `RowList` shows. The search text isn't kept here: typing dispatches an
 * action, and the query and its results come back as props. Choosing a row leads to the rights
 * screen in the picker and to a chat otherwise, while removal goes through a modal.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getCanManage, isChatBasicGroup } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectIsChannel, selectTabRecord } from '../../../global/selectors';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { ManagementScreens } from '../../../shared/enums';
import type { AppChatMember } from '../../../shared/types';
import DeleteMemberModal from '../../common/DeleteMemberModal';
import NothingFound from '../../common/NothingFound';
import MemberRow from '../../common/peers/MemberRow';
import RowList from '../../common/rows/RowList';
import Switcher from '../../ui/choices/Switcher';
import SearchInput from '../../ui/fields/SearchInput';
import { SEARCH_TYPING } from '../../ui/focus/searchTyping';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import type { ManagementScreenProps } from '../screens';
import { listMembers } from './listMembers';
import './Members.scss';

type StateProps = {
  /**
   * Undefined until the members have loaded, which is different from an empty list: the first
   * shows a loading state, the second a message.
   */
  members?: AppChatMember[];
  /**
   * Handed to `listMembers` just while a new administrator is being chosen.
   */
  adminMembersById?: Record<string, AppChatMember>;
  contactIds?: string[];
  query?: string;
  isSearching?: boolean;
  localUserIds?: string[];
  globalUserIds?: string[];
  areHidden: boolean;
  isChannel: boolean;
  canHide: boolean;
  canRemove: boolean;
};

/** The members of a chat. When the user is choosing a new administrator, the search also finds other people. */
const Members = ({
  chatId,
  screen,
  isActive,
  onScreenSelect,
  onChatMemberSelect,
  members,
  adminMembersById,
  contactIds,
  query,
  isSearching,
  localUserIds,
  globalUserIds,
  areHidden,
  isChannel,
  canHide,
  canRemove,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  // Serves as both the person to remove and the open state of the modal. Closing the modal must
  // therefore clear it, or the modal would stay open.
  const [removedId, setRemovedId] = useState<string>();
  const isForNewAdmin = screen === ManagementScreens.GroupAddAdmins;

  const search = (newQuery: string) => getActions().setUserSearchQuery({ query: newQuery });
  // Another list may have left its query in the state.
  useDeferredEffect(() => {
    // Runs again each time the screen becomes active, so a search also starts empty when the user
    // returns to it.
    if (isForNewAdmin && isActive) search('');
  }, [isForNewAdmin, isActive]);

  // The user records aren't a dependency. Otherwise thousands of
  // people would be sorted again whenever one of them comes online.
  const ids = useMemo(
    () =>
      members &&
      listMembers(getGlobal(), {
        members,
        isChannel,
        admins: isForNewAdmin ? adminMembersById : undefined,
        search: isForNewAdmin && query ? { query, contactIds, foundIds: [localUserIds, globalUserIds] } : undefined,
      }),
    [members, isChannel, isForNewAdmin, adminMembersById, query, contactIds, localUserIds, globalUserIds],
  );

  // For a new administrator, the person is handed over before the screen changes, so the choice is
  // already made when the rights screen is requested. In the plain list, the management panel is
  // closed first and the chat opened after it.
  const select = useStableCallback((userId: string) => {
    if (isForNewAdmin) {
      onChatMemberSelect(userId, true);
      onScreenSelect(ManagementScreens.ChatNewAdminRights);
    } else {
      getActions().closeManagement();
      getActions().openChat({ id: userId });
    }
  });

  // Spreading `false` adds no props, so the plain list gets none of the search typing behaviour.
  // Below, an empty list has three cases: without `ids` it shows loading with a retry, during a
  // search it shows loading without one, and otherwise it says that nobody was found.
  return (
    <div className="Members" {...(isForNewAdmin && SEARCH_TYPING)}>
      {isForNewAdmin && (
        <div
          className="members-search"
          onKeyDown={({ key }) => {
            // Enter takes the first row, as if it had been clicked. The length check covers both a
            // list that is still loading and a search without results.
            if (key === 'Enter' && ids?.length) select(ids[0]);
          }}
        >
          <SearchInput
            value={query}
            isLoading={isSearching}
            parentContainerClassName="Members"
            autoFocusSearch={isActive}
            onChange={search}
          />
        </div>
      )}
      {canHide && !isForNewAdmin && (
        <section>
          <ListItem
            icon="group"
            isChecked={areHidden}
            onClick={() => getActions().toggleParticipantsHidden({ chatId, isEnabled: !areHidden })}
          >
            <span>{translate('ChannelHideMembers')}</span>
            <Switcher label={translate('ChannelHideMembers')} checked={areHidden} inactive />
          </ListItem>
          <p className="hint">
            {translate(areHidden ? 'GroupMembers.MembersHiddenOn' : 'GroupMembers.MembersHiddenOff')}
          </p>
        </section>
      )}
      <RowList
        ref={ref}
        label={translate(isChannel ? 'ChannelSubscribers' : 'GroupMembers')}
        ids={ids}
        rowHeight={CHAT_HEIGHT_PX}
        renderRow={(userId) => (
          <MemberRow
            key={userId}
            chatId={chatId}
            userId={userId}
            onSelect={select}
            onRemove={canRemove ? setRemovedId : undefined}
          />
        )}
        onEndNear={loadMore}
      >
        {!ids?.length &&
          (!ids || (isForNewAdmin && isSearching) ? (
            <Loading onRetry={ids ? undefined : loadMore} />
          ) : (
            <NothingFound text={translate(isChannel ? 'No subscribers found' : 'No members found')} />
          ))}
      </RowList>
      <DeleteMemberModal isOpen={Boolean(removedId)} userId={removedId} onClose={() => setRemovedId(undefined)} />
    </div>
  );
};

/**
 * Used for scrolling near the end and for retrying a failed first load. Standing outside the
 * component, it stays the same function across renders.
 */
function loadMore() {
  getActions().loadMoreMembers();
}

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }): StateProps => {
    const chat = selectChat(global, chatId);
    // The full info may not have loaded yet. The empty object then leaves all three values
    // undefined instead of making the destructuring throw.
    const { members, adminMembersById, areParticipantsHidden } = selectChatFullInfo(global, chatId) ?? {};
    const { query, fetchingStatus, localUserIds, globalUserIds } = selectTabRecord(global).userSearch;
    // False without a chat. `canHide` tests it first, which is what allows the non-null assertions
    // on `chat` after it.
    const canRemove = Boolean(chat && getCanManage(chat, 'banUsers'));
    // Without a configured minimum, the threshold is infinite. No member count reaches it, so the
    // switch for hiding members isn't offered.
    const minCountToHide = global.appConfig?.hiddenMembersMinCount ?? Infinity;

    return {
      members,
      adminMembersById,
      contactIds: global.contactList?.userIds,
      query,
      isSearching: fetchingStatus,
      localUserIds,
      globalUserIds,
      areHidden: Boolean(areParticipantsHidden),
      isChannel: selectIsChannel(global, chatId),
      canHide: canRemove && !isChatBasicGroup(chat!) && (chat!.membersCount ?? 0) >= minCountToHide,
      canRemove,
    };
  })(Members),
);
