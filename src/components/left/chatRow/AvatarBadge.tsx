import Vexel, { makeSignal, useGetterState } from '../../../framework';
import { addGlobalListener } from '../../../global';
import { selectIsForumPanelOpen } from '../../../global/selectors';
import ChatBadge from './ChatBadge';
import type { Badge } from './chatBadgeParts';

/** All rows share one signal, since a list can have many of them. */
const [getIsForumPanelOpen, setIsForumPanelOpen] = makeSignal(false);
addGlobalListener((global) => setIsForumPanelOpen(selectIsForumPanelOpen(global)));

/** A badge on the avatar, for the time in which the forum panel covers the rest of the row. */
const AvatarBadge = (badge: Badge) => {
  const isForumPanelOpen = useGetterState(getIsForumPanelOpen, [getIsForumPanelOpen]);
  return <ChatBadge {...badge} className="avatar-badge" isCompact isHidden={!isForumPanelOpen} />;
};

export default AvatarBadge;
