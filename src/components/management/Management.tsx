import Vexel, {
  memo,
  useDeferredEffect,
  useEffectWithPrevious,
  useMountEffect,
  useStableCallback,
  useState,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectCanManage, selectChat, selectManagement } from '../../global/selectors';
import { ManagementScreens } from '../../shared/enums';
import { isUserId } from '../../shared/peerIds';
import ScreenStack from '../common/screens/ScreenStack';
import { MANAGEMENT_SCREENS } from './screens';

type OwnProps = { chatId: string; isActive: boolean; onClose: () => void };
type StateProps = { canManage: boolean; nextScreen?: ManagementScreens };

/** The management of the open group, channel or contact. */
const Management = ({ chatId, isActive, onClose, canManage, nextScreen }: OwnProps & StateProps) => {
  const [screen, setScreen] = useState(nextScreen ?? ManagementScreens.Initial);
  const [member, setMember] = useState<{ userId: string; isPromotedByCurrentUser?: boolean }>();

  const selectMember = useStableCallback((userId: string, isPromotedByCurrentUser?: boolean) => {
    setMember({ userId, isPromotedByCurrentUser });
  });

  // The details from the last visit may be cached without the records of the members.
  useMountEffect(() => {
    if (!isUserId(chatId)) getActions().loadFullChat({ chatId });
  });

  useDeferredEffect(() => {
    if (nextScreen === undefined) return;
    setScreen(nextScreen);
    getActions().requestNextManagementScreen();
  }, [nextScreen]);

  // The user was dismissed as an administrator, or the chat was deleted.
  useEffectWithPrevious(
    ([couldManage]) => {
      if (couldManage && !canManage) onClose();
    },
    [canManage],
  );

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
    (global, { chatId }): StateProps => ({
      // A group that becomes a supergroup stays open under its new id.
      canManage: selectCanManage(global, chatId) || Boolean(selectChat(global, chatId)?.migratedTo),
      nextScreen: selectManagement(global, chatId)?.nextScreen,
    }),
  )(Management),
);
