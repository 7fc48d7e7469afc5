/*
 * Draws one found peer as a clickable row with a context menu. The store wrapper at the end turns
 * the chat id into the menu state and a flag that tells whether the peer is known. The component
 * then renders nothing for an unknown peer, and otherwise picks the layout for a person or a group
 * by the id alone.
 */
import Vexel, { memo, useLayoutFlags, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectPeer } from '../../../global/selectors';
import { StoryViewerOrigin } from '../../../shared/enums';
import { isUserId } from '../../../shared/peerIds';
import { chatContextMenuItems } from '../../common/chatMenu/chatContextMenuItems';
import { selectChatMenuState } from '../../common/chatMenu/selectChatMenuState';
import GroupChatInfo from '../../common/peers/GroupChatInfo';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = { chatId: string; withUsername?: boolean; onClick: (chatId: string) => void };
/**
 * Derived from the selector, so whatever it returns also reaches `chatContextMenuItems` through
 * the rest props, without being listed here.
 */
type StateProps = ReturnType<typeof selectChatMenuState> & { isKnown: boolean };

/** A chat or person whose name matches the query. */
const SearchResultChat = ({ chatId, withUsername, onClick, isKnown, ...menuState }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  // Stands below the hooks, so they run on every render, whether or not the peer is known.
  if (!isKnown) return undefined;

  return (
    <ListItem
      className="search-result chat-item-clickable"
      ripple={!isMobile}
      contextActions={chatContextMenuItems(translate, menuState, true)}
      onClick={() => onClick(chatId)}
    >
      {isUserId(chatId) ? (
        <PrivateChatInfo
          userId={chatId}
          withUsername={withUsername}
          withStory
          storyViewerOrigin={StoryViewerOrigin.SearchResult}
          avatarSize="large"
        />
      ) : (
        <GroupChatInfo
          chatId={chatId}
          withUsername={withUsername}
          withStory
          storyViewerOrigin={StoryViewerOrigin.SearchResult}
          avatarSize="large"
        />
      )}
    </ListItem>
  );
};

/**
 * An id from the search may have no peer in the store, which is why `isKnown` is computed besides
 * the menu state.
 */
export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      isKnown: Boolean(selectPeer(global, chatId)),
      ...selectChatMenuState(global, chatId),
    }),
  )(SearchResultChat),
);
