import Vexel, { memo, usePersistentRef, useStableCallback, useTranslateFunction } from '../../../framework';
import type { AppUser } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import { freezeWhenClosed } from '../../ui/helpers/freezeWhenClosed';
import ListItem from '../../ui/lists/ListItem';
import ComposerTooltip from '../tooltips/ComposerTooltip';
import { useKeyboardNavigation } from '../tooltips/useKeyboardNavigation';
import { useSelectionInView } from '../tooltips/useSelectionInView';

type OwnProps = {
  isOpen: boolean;
  filteredUsers: AppUser[];
  onInsertUserName: (user: AppUser) => boolean;
  onClose: () => void;
};

/** Suggests people for the name after an at sign. */
const MentionTooltip = ({ isOpen, filteredUsers, onInsertUserName, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();
  const selectedIndex = useKeyboardNavigation({
    isActive: isOpen,
    items: filteredUsers,
    shouldSelectOnTab: true,
    onSelect: onInsertUserName,
    onClose,
  });
  useSelectionInView(listRef, '.ListItem', selectedIndex);

  const handleClick = useStableCallback((_event: Event, user: AppUser) => {
    onInsertUserName(user);
  });

  return (
    <ComposerTooltip ref={listRef} className="MentionTooltip" isOpen={isOpen} ariaLabel={translate('Mentions')}>
      {filteredUsers.map((user, index) => (
        <ListItem
          key={user.id}
          className="chat-item-clickable scroll-item smaller-icon"
          focus={selectedIndex === index}
          clickArg={user}
          onClick={handleClick}
        >
          <PrivateChatInfo userId={user.id} avatarSize="small" withUsername />
        </ListItem>
      ))}
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(MentionTooltip));
