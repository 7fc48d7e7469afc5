import Vexel, {
  memo,
  useDebouncedFunction,
  useDeferredEffect,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getIsChatMuted } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';
import Switcher from '../../ui/choices/Switcher';
import ListItem from '../../ui/lists/ListItem';

type OwnProps = { chatId: string };
type StateProps = { isMuted: boolean };

const SEND_DELAY_MS = 500;

/** Turns at once, and tells the server what it has come to rest on. */
const NotificationSwitch = ({ chatId, isMuted }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isOn, setIsOn] = useState(!isMuted);
  useDeferredEffect(() => setIsOn(!isMuted), [chatId, isMuted]);

  const send = useDebouncedFunction(
    (shouldBeMuted: boolean) => getActions().updateChatMutedState({ chatId, isMuted: shouldBeMuted }),
    [chatId],
    SEND_DELAY_MS,
    true,
  );

  function toggle() {
    setIsOn(!isOn);
    send(isOn);
  }

  return (
    <ListItem icon="unmute" ripple isChecked={isOn} onClick={toggle}>
      <span>{translate('Notifications')}</span>
      <Switcher
        id="group-notifications"
        label={isUserId(chatId) ? 'Toggle User Notifications' : 'Toggle Chat Notifications'}
        checked={isOn}
        inactive
        isDecorative
      />
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const chat = selectChat(global, chatId);
    const { byKey, notifyExceptions } = global.settings;
    return { isMuted: Boolean(chat && getIsChatMuted(chat, byKey, notifyExceptions)) };
  })(NotificationSwitch),
);
