/*
 * Renders a list row that turns the notifications of a chat or forum topic on and off. The muted
 * state is read from the global state and copied into local state, so that a click shows at once,
 * and goes back through a debounced action. Whenever the global value changes, the local copy
 * follows it.
 */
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

type OwnProps = {
  chatId: string;
  /** Set for a topic of a forum. */
  topicId?: number;
};
type StateProps = { isMuted: boolean };

const SEND_DELAY_MS = 500;

/** The switch changes at once. The server only gets the final state after several quick changes. */
const NotificationSwitch = ({ chatId, topicId, isMuted }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isOn, setIsOn] = useState(!isMuted);
  // The ids are dependencies too: if another chat with the same muted state is shown, a local
  // change made for the previous one must not stay visible.
  useDeferredEffect(() => setIsOn(!isMuted), [chatId, topicId, isMuted]);

  const send = useDebouncedFunction(
    (shouldBeMuted: boolean) => {
      if (topicId) getActions().updateTopicMutedState({ chatId, topicId, isMuted: shouldBeMuted });
      else getActions().updateChatMutedState({ chatId, isMuted: shouldBeMuted });
    },
    [chatId, topicId],
    SEND_DELAY_MS,
    true,
  );

  function toggle() {
    setIsOn(!isOn);
    // isOn still has its value from before the click. A row that was on becomes muted, so the old
    // value is already the right isMuted and needs no negation.
    send(isOn);
  }

  return (
    <ListItem icon="unmute" ripple isChecked={isOn} onClick={toggle}>
      <span>{translate('Notifications')}</span>
      <Switcher
        id="group-notifications"
        label={translate(isUserId(chatId) ? 'Toggle User Notifications' : 'Toggle Chat Notifications')}
        checked={isOn}
        inactive
      />
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, topicId }): StateProps => {
    const chat = selectChat(global, chatId);
    const topic = topicId ? chat?.topics?.[topicId] : undefined;
    const { byKey, notifyExceptions } = global.settings;
    // A topic's own setting wins even if it is false, since only null and undefined fall through
    // to the chat. A chat that isn't in the global state counts as not muted.
    return { isMuted: Boolean(topic?.isMuted ?? (chat && getIsChatMuted(chat, byKey, notifyExceptions))) };
  })(NotificationSwitch),
);
