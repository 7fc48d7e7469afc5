/*
 * Shows one member as a clickable list item, with a context menu for removing them where that is
 * possible. The global state supplies their admin entry and tells whether the row belongs to the
 * current user. Both callbacks receive the user's id.
 */
import { usePeerStoriesMaxIdsLoader } from '../../../app/hooks/usePeerStoriesMaxIdsLoader';
import Vexel, { memo, useMemo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectChatFullInfo, selectIsCurrentUser } from '../../../global/selectors';
import type { AppChatMember } from '../../../shared/types';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';
import PrivateChatInfo from './PrivateChatInfo';

type OwnProps = {
  /**
   * Only read by the selector below, to find the admin entry.
   */
  chatId: string;
  userId: string;
  onSelect: (userId: string) => void;
  /** Only set if the user may remove members. The row of the user has no such button. */
  onRemove?: (userId: string) => void;
};

/**
 * `admin` is undefined for members without an admin entry, and while the full info of the chat is
 * absent.
 */
type StateProps = { admin?: AppChatMember; isSelf: boolean };

/** A member of a group or channel, with their title. */
const MemberRow = ({ userId, onSelect, onRemove, admin, isSelf }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  usePeerStoriesMaxIdsLoader([userId]);

  // The list is kept until a dependency changes, so an `onRemove` that is new on each render would
  // rebuild it each time.
  const contextActions = useMemo((): ContextMenuAction[] | undefined => {
    if (!onRemove || isSelf) return undefined;
    return [{ title: translate('lng_context_remove_from_group'), icon: 'stop', handler: () => onRemove(userId) }];
  }, [translate, onRemove, isSelf, userId]);

  return (
    <ListItem
      className="chat-item-clickable contact-list-item"
      contextActions={contextActions}
      onClick={() => onSelect(userId)}
    >
      <PrivateChatInfo userId={userId} adminMember={admin} forceShowSelf withStory />
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, userId }): StateProps => ({
      admin: selectChatFullInfo(global, chatId)?.adminMembersById?.[userId],
      isSelf: selectIsCurrentUser(global, userId),
    }),
  )(MemberRow),
);
