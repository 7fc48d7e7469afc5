/*
 * Shows the contacts that match a name filter as rows that open a chat on click, with a floating
 * button that opens the dialog for a new contact. The ids come from the global state and are
 * filtered and sorted here, after which each row gets nothing but its id. The filter text belongs
 * to the parent, so going back just calls onReset.
 */
import Vexel, { memo, useHistoryLayer, useMemo, usePersistentRef, useTranslateFunction } from '../../framework';
import { getActions, getGlobal, withGlobal } from '../../global';
import { filterUsersByName, sortUserIds } from '../../global/helpers';
import { CHAT_HEIGHT_PX } from '../../shared/constants';
import { StoryViewerOrigin } from '../../shared/enums';
import NothingFound from '../common/NothingFound';
import PrivateChatInfo from '../common/peers/PrivateChatInfo';
import RowList from '../common/rows/RowList';
import FloatingActionButton from '../ui/FloatingActionButton';
import Icon from '../ui/Icon';
import ListItem from '../ui/lists/ListItem';
import Loading from '../ui/placeholders/Loading';
import { openListedChat } from './openListedChat';
import './ContactList.scss';

type OwnProps = { isActive: boolean; filter: string; onReset: () => void };
type StateProps = { userIds?: string[] };

/** The user's contacts. People who were online most recently come first. */
const ContactList = ({ isActive, filter, onReset, userIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const containerRef = usePersistentRef<HTMLDivElement>();
  useHistoryLayer({ isActive, onBack: onReset });

  // The user records aren't a dependency. Otherwise thousands of
  // people would be sorted again whenever one of them comes online.
  const shownIds = useMemo(() => {
    // Reads the state at this moment, so the order is a snapshot: a change of status alone doesn't
    // move a row until the ids or the filter change. Missing ids give undefined, which shows the
    // loader, while an empty array shows the message.
    const { byId, statusesById } = getGlobal().users;
    return userIds && sortUserIds(filterUsersByName(userIds, byId, filter), byId, statusesById);
  }, [userIds, filter]);

  return (
    <div className="ContactList">
      <RowList
        ref={containerRef}
        className="chat-list"
        ids={shownIds}
        rowHeight={CHAT_HEIGHT_PX}
        renderRow={(userId) => <ContactRow userId={userId} />}
      >
        {!shownIds && <Loading />}
        {shownIds?.length === 0 && (
          <NothingFound text={translate(filter ? 'No contacts matched your search.' : 'Contact list is empty.')} />
        )}
      </RowList>
      <FloatingActionButton
        isShown
        ariaLabel={translate('CreateNewContact')}
        onClick={() => getActions().openNewContactDialog()}
      >
        <Icon name="add-user" />
      </FloatingActionButton>
    </div>
  );
};

/**
 * The id is the sole prop, so memo can skip rows of unchanged contacts although renderRow is a new
 * function on each render.
 */
const ContactRow = memo(({ userId }: { userId: string }) => (
  <ListItem className="chat-item-clickable contact-list-item" onClick={() => openListedChat(userId)}>
    <PrivateChatInfo
      userId={userId}
      forceShowSelf
      avatarSize="large"
      withStory
      storyViewerOrigin={StoryViewerOrigin.ChatList}
    />
  </ListItem>
));

export default memo(
  withGlobal<OwnProps>(({ contactList }): StateProps => ({ userIds: contactList?.userIds }))(ContactList),
);
