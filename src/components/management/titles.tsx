/*
 * Provides screen titles that pick a language key from the global state and translate it when they
 * render.
 */
import Vexel, { memo, useTranslateFunction } from '../../framework';
import { withGlobal } from '../../global';
import { selectIsChannel, selectManagement } from '../../global/selectors';
import type { ManagementScreenProps } from './screens';

type StateProps = { langKey: string };

const Title = ({ langKey }: StateProps) => <>{useTranslateFunction()(langKey)}</>;

/**
 * makeTitle is hoisted and can be called here, but it reads Title immediately, so that constant
 * has to stay above these calls.
 */
export const ChatTypeTitle = makeTitle('ChannelTypeHeader', 'GroupTypeHeader');
export const JoinRequestsTitle = makeTitle('SubscribeRequests', 'MemberRequests');

export const InviteLinkEditorTitle = memo(
  withGlobal<ManagementScreenProps>(
    (global, { chatId }): StateProps => ({
      langKey: selectManagement(global, chatId)?.editingInvite ? 'EditLink' : 'NewLink',
    }),
    // The link is cleared when the screen closes, so the title keeps its last value.
    (_global, { isActive }) => isActive,
  )(Title),
);

/**
 * Chooses between the two keys whenever the state is mapped, so one component serves channels and
 * groups.
 */
function makeTitle(channelKey: string, groupKey: string) {
  return memo(
    withGlobal<ManagementScreenProps>(
      (global, { chatId }): StateProps => ({ langKey: selectIsChannel(global, chatId) ? channelKey : groupKey }),
    )(Title),
  );
}
