/*
 * Shows a dialog in which one press chooses a chat, and a forum leads on to a second page with its
 * topics. The owner holds the search text and the list of ids; the picker itself holds just the id
 * of the open forum, which decides the page. A press on a row goes through selectPeer, which
 * either reports the peer or opens the topics, and TopicPage reports its choice straight to the
 * owner.
 */
import Vexel, {
  memo,
  useHistoryLayer,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectChat } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { CHAT_HEIGHT_PX } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import Modal from '../../ui/dialogs/Modal';
import { useOutsideQuestion } from '../../ui/helpers/useReadingTime';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import Transition from '../../ui/transitions/Transition';
import NothingFound from '../NothingFound';
import GroupChatInfo from '../peers/GroupChatInfo';
import PrivateChatInfo from '../peers/PrivateChatInfo';
import RowList from '../rows/RowList';
import SearchablePage from './SearchablePage';
import TopicPage from './TopicPage';
import './ChatOrUserPicker.scss';

/**
 * The owner passes these through the picker unchanged, so the list it supplies has to match the
 * search text already.
 */
type ChatPageProps = {
  currentUserId?: string;
  /** Undefined while the chats are loading. */
  chatOrUserIds?: string[];
  search: string;
  searchPlaceholder: string;
  onSearchChange: (search: string) => void;
  /** Called when more chats have to be loaded. */
  onEndNear?: () => void;
  onClose: () => void;
};

type OwnProps = ChatPageProps & {
  isOpen: boolean;
  onSelectChatOrUser: (peerId: string, topicId?: number) => void;
  onCloseAnimationEnd?: () => void;
};

/** Lets the user choose a chat, or a topic of a forum. */
const ChatOrUserPicker = ({ isOpen, onSelectChatOrUser, onCloseAnimationEnd, ...chatPageProps }: OwnProps) => {
  const { searchPlaceholder, onSearchChange, onClose } = chatPageProps;
  // Undefined means that the page with the chats is shown.
  const [forumId, setForumId] = useState<string>();
  const closeForum = useStableCallback(() => setForumId(undefined));
  // Going back while topics are shown calls closeForum, which returns to the chats and leaves the
  // picker open.
  useHistoryLayer({ isActive: isOpen && Boolean(forumId), onBack: closeForum });

  // Only the chats have to wait. The search and the button that closes the picker work at once.
  const { isReadable } = useOutsideQuestion(isOpen);
  // The stable identity matters because the function reaches each memoized row; it still sees the
  // current value of isReadable.
  const selectPeer = useStableCallback((peerId: string) => {
    if (!isReadable) return;
    // Reads the global state at the time of the press, so the picker needn't rerender when chats
    // change. A peer without a chat isn't a forum and is reported at once.
    if (!selectChat(getGlobal(), peerId)?.isForum) {
      onSelectChatOrUser(peerId);
      return;
    }
    setForumId(peerId);
    // TopicPage doesn't receive this search text. Clearing it here means that the text that led to
    // the forum no longer filters the chats after going back.
    onSearchChange('');
  });

  // During the transition both pages can be rendered. A page is active only if the transition says
  // so and the picker is open.
  return (
    <Modal
      isOpen={isOpen}
      className={joinClassNames('ChatOrUserPicker', !isReadable && 'just-opened')}
      ariaLabel={searchPlaceholder}
      onClose={onClose}
      onCloseAnimationEnd={onCloseAnimationEnd}
    >
      <Transition name="slideFade" activeKey={forumId ? 1 : 0} shouldCleanup>
        {(isActive) =>
          forumId ? (
            <TopicPage
              isActive={isOpen && isActive}
              forumId={forumId}
              searchPlaceholder={searchPlaceholder}
              onSelect={onSelectChatOrUser}
              onBack={closeForum}
            />
          ) : (
            <ChatPage {...chatPageProps} isActive={isOpen && isActive} onSelect={selectPeer} />
          )
        }
      </Transition>
    </Modal>
  );
};

const ChatPage = ({
  isActive,
  currentUserId,
  chatOrUserIds,
  search,
  searchPlaceholder,
  onSearchChange,
  onEndNear,
  onSelect,
  onClose,
}: ChatPageProps & { isActive: boolean; onSelect: (peerId: string) => void }) => {
  const translate = useTranslateFunction();
  // Shared by both components below: RowList attaches the list element, and SearchablePage gets
  // the same ref to reach it.
  const listRef = usePersistentRef<HTMLDivElement>();

  // The ids have three states: undefined shows the loading indicator, an empty array shows that
  // nothing was found, and otherwise there are rows.
  return (
    <SearchablePage
      isActive={isActive}
      listRef={listRef}
      buttonLabel={translate('Close')}
      buttonIcon="close"
      search={search}
      searchPlaceholder={searchPlaceholder}
      ids={chatOrUserIds}
      onButtonClick={onClose}
      onSearchChange={onSearchChange}
      onSelect={onSelect}
    >
      <RowList
        ref={listRef}
        ids={chatOrUserIds}
        rowHeight={CHAT_HEIGHT_PX}
        renderRow={(peerId) => <PeerRow peerId={peerId} isSelf={peerId === currentUserId} onClick={onSelect} />}
        onEndNear={onEndNear}
      >
        {!chatOrUserIds && <Loading />}
        {chatOrUserIds?.length === 0 && <NothingFound text={translate('lng_blocked_list_not_found')} />}
      </RowList>
    </SearchablePage>
  );
};

type PeerRowProps = { peerId: string; isSelf: boolean; onClick: (peerId: string) => void };

/**
 * Memoized because renderRow is a new function on each render of the page. The peer id, the flag
 * and the stable handler stay equal, so typing in the search doesn't rerender rows that remain.
 * The current user's row passes a status, since Saved Messages would otherwise have no second
 * line.
 */
const PeerRow = memo(({ peerId, isSelf, onClick }: PeerRowProps) => {
  const translate = useTranslateFunction();
  return (
    <ListItem className="chat-item-clickable" ripple onClick={() => onClick(peerId)}>
      {isUserId(peerId) ? (
        <PrivateChatInfo userId={peerId} status={isSelf ? translate('SavedMessagesInfo') : undefined} />
      ) : (
        <GroupChatInfo chatId={peerId} />
      )}
    </ListItem>
  );
});

export default memo(ChatOrUserPicker);
