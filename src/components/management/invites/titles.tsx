/*
 * Provides the titles of two management screens: each picks a translation key from the global
 * state, and the shared `Title` translates it.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectIsChannel, selectManagement } from '../../../global/selectors';
import type { ManagementScreenProps } from '../screens';

type StateProps = { langKey: string };

const Title = ({ langKey }: StateProps) => <>{useTranslateFunction()(langKey)}</>;

/**
 * A link under editing in the management state selects the title for editing. Without one, or
 * without any management state, the screen counts as creating a link.
 */
export const InviteLinkEditorTitle = memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      langKey: selectManagement(global, chatId)?.editingInvite ? 'EditLink' : 'NewLink',
    }),
    // The screen forgets its link on the way out.
    (_global, { isActive }) => isActive,
  )(Title),
);

export const JoinRequestsTitle = memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      langKey: selectIsChannel(global, chatId) ? 'SubscribeRequests' : 'MemberRequests',
    }),
  )(Title),
);
