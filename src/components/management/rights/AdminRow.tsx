/*
 * Shows one administrator as a row whose status line tells how they got their role. The wrapper
 * looks up the promoter in the global state and passes on just the name, from which the row builds
 * the translated status.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { getUserFullName } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import type { AppChatMember } from '../../../shared/types';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';

type OwnProps = { admin: AppChatMember; className?: string };
type StateProps = { promoterName?: string };

/** An administrator, with the name of the person who has promoted them. */
const AdminRow = ({ admin, className, promoterName }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Ownership wins over a promoter. Without a promoter's name, the plain word for an administrator
  // is shown.
  function getStatus() {
    if (admin.isOwner) return translate('ChannelCreator');
    return promoterName ? translate('EditAdminPromotedBy', promoterName) : translate('ChannelAdmin');
  }

  return <PrivateChatInfo userId={admin.userId} className={className} status={getStatus()} forceShowSelf />;
};

export default memo(
  withGlobal<OwnProps>((global, { admin: { promotedByUserId } }): StateProps => {
    // The name stays undefined if nobody is recorded as promoter or that user isn't in the global
    // state.
    const promoter = promotedByUserId ? selectUser(global, promotedByUserId) : undefined;
    return { promoterName: promoter && getUserFullName(promoter) };
  })(AdminRow),
);
