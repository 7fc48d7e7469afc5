import Vexel, { memo, useDeferredEffect, useStableCallback, useState } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectManagement } from '../../global/selectors';
import { ManagementScreens } from '../../shared/enums';
import ScreenStack from '../common/screens/ScreenStack';
import { MANAGEMENT_SCREENS } from './screens';

type OwnProps = { chatId: string; isActive: boolean; onClose: () => void };
type StateProps = { nextScreen?: ManagementScreens };

/** What the user decides about the open chat, or about a contact. */
const Management = ({ chatId, isActive, onClose, nextScreen }: OwnProps & StateProps) => {
  const [screen, setScreen] = useState(nextScreen ?? ManagementScreens.Initial);
  const [member, setMember] = useState<{ userId: string; isPromotedByCurrentUser?: boolean }>();

  const selectMember = useStableCallback((userId: string, isPromotedByCurrentUser?: boolean) => {
    setMember({ userId, isPromotedByCurrentUser });
  });

  useDeferredEffect(() => {
    if (nextScreen === undefined) return;
    setScreen(nextScreen);
    getActions().requestNextManagementScreen();
  }, [nextScreen]);

  return (
    <ScreenStack
      id="Management"
      screens={MANAGEMENT_SCREENS}
      contentProps={{
        chatId,
        selectedChatMemberId: member?.userId,
        isPromotedByCurrentUser: member?.isPromotedByCurrentUser,
        onChatMemberSelect: selectMember,
      }}
      currentScreen={screen}
      isActive={isActive}
      onScreenSelect={setScreen}
      onClose={onClose}
    />
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({ nextScreen: selectManagement(global, chatId)?.nextScreen }),
  )(Management),
);
