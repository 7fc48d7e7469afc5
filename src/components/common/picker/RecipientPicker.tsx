import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  useMemo,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import {
  filterChatsByName,
  filterUsersByName,
  getCanPostInChat,
  isDeletedUser,
  sortChatIds,
} from '../../../global/helpers';
import { filterChatIdsByType, selectChat, selectUser } from '../../../global/selectors';
import { dedupe } from '../../../shared/collections';
import { ATTACH_BOT_PEER_TYPES } from '../../../shared/constants';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppAttachMenuPeerType } from '../../../shared/types';
import ChatOrUserPicker from './ChatOrUserPicker';

type OwnProps = {
  isOpen: boolean;
  /** The types of peers to choose from. */
  filter?: readonly AppAttachMenuPeerType[];
  searchPlaceholder: string;
  onSelectRecipient: (peerId: string, topicId?: number) => void;
  onClose: () => void;
};

type StateProps = {
  activeListIds?: string[];
  archivedListIds?: string[];
  pinnedIds?: string[];
  contactIds?: string[];
  currentUserId?: string;
  hasOwnChat: boolean;
};

const NO_IDS: string[] = [];

/** Lets the user choose a chat in which they can write. */
const RecipientPicker = ({
  isOpen,
  filter = ATTACH_BOT_PEER_TYPES,
  searchPlaceholder,
  onSelectRecipient,
  onClose,
  ...lists
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [search, setSearch] = useState('');
  const { activeListIds, archivedListIds, pinnedIds, contactIds, currentUserId, hasOwnChat } = lists;

  // The picker stays rendered until it has faded out. Then the search text is cleared.
  const [isShown, show, hide] = useBooleanState(isOpen);
  useDeferredEffect(() => {
    if (isOpen) show();
  }, [isOpen]);
  const handleCloseAnimationEnd = useStableCallback(() => {
    hide();
    setSearch('');
  });

  // The chat with oneself is loaded, so that it can be chosen even if it has never been used.
  useDeferredEffect(() => {
    if (isOpen && currentUserId && !hasOwnChat) getActions().fetchChat({ chatId: currentUserId });
  }, [isOpen, currentUserId, hasOwnChat]);

  // Changes of the chat records aren't followed. Otherwise, each new message could move the rows while the user is
  // choosing.
  const ids = useMemo(
    () => (isOpen && activeListIds ? listRecipients(translate, search, filter, lists) : undefined),
    [
      isOpen,
      translate,
      search,
      filter,
      activeListIds,
      archivedListIds,
      pinnedIds,
      contactIds,
      currentUserId,
      hasOwnChat,
    ],
  );

  if (!isOpen && !isShown) return undefined;

  return (
    <ChatOrUserPicker
      isOpen={isOpen}
      currentUserId={currentUserId}
      chatOrUserIds={ids}
      search={search}
      searchPlaceholder={searchPlaceholder}
      onSearchChange={setSearch}
      onSelectChatOrUser={onSelectRecipient}
      onClose={onClose}
      onCloseAnimationEnd={handleCloseAnimationEnd}
    />
  );
};

/**
 * Lists the chat with oneself first, then pinned chats, then the others by their last message. Archived chats only
 * appear in searches.
 */
function listRecipients(
  translate: TranslateFunction,
  search: string,
  filter: readonly AppAttachMenuPeerType[],
  { activeListIds = NO_IDS, archivedListIds = NO_IDS, pinnedIds = NO_IDS, contactIds, currentUserId }: StateProps,
) {
  const global = getGlobal();
  const listedIds = search ? [...activeListIds, ...archivedListIds] : activeListIds;
  const candidateIds = dedupe(currentUserId ? [currentUserId, ...listedIds] : listedIds).filter((id) => {
    const chat = selectChat(global, id);
    const user = selectUser(global, id);
    return chat && !(user && isDeletedUser(user)) && getCanPostInChat(chat);
  });
  const chatsById = global.chats.byId;
  const foundIds = filterChatsByName(translate, candidateIds, chatsById, search, currentUserId);
  const foundContactIds =
    contactIds && filter.includes('users') ? filterUsersByName(contactIds, global.users.byId, search) : NO_IDS;

  const priorityIds = currentUserId ? dedupe([currentUserId, ...pinnedIds]) : pinnedIds;
  const sortedIds = sortChatIds(dedupe([...foundIds, ...foundContactIds]), chatsById, false, priorityIds);
  return filterChatIdsByType(global, sortedIds, filter);
}

export default memo(
  withGlobal<OwnProps>(
    ({ chats, contactList, currentUserId }): StateProps => ({
      activeListIds: chats.listIds.active,
      archivedListIds: chats.listIds.archived,
      pinnedIds: chats.orderedPinnedIds.active,
      contactIds: contactList?.userIds,
      currentUserId,
      hasOwnChat: Boolean(currentUserId && chats.byId[currentUserId]),
    }),
  )(RecipientPicker),
);
