import Vexel, { makeSignal, useGetterState } from '../../../framework';
import { addGlobalListener } from '../../../global';
import { selectIsForumPanelOpen } from '../../../global/selectors';
import ChatBadge from './ChatBadge';
import type { Badge } from './chatBadgeParts';

/** One for all rows, of which there are many. */
const [getIsForumPanelOpen, setIsForumPanelOpen] = makeSignal(false);
addGlobalListener((global) => setIsForumPanelOpen(selectIsForumPanelOpen(global)));

/** Tells at the picture what waits in the chat, while the topics of a forum cover the rest of the row. */
const AvatarBadge = (badge: Badge) => {
  const isForumPanelOpen = useGetterState(getIsForumPanelOpen, [getIsForumPanelOpen]);
  return <ChatBadge {...badge} className="avatar-badge" isCompact isHidden={!isForumPanelOpen} />;
};

export default AvatarBadge;
