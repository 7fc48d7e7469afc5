import Vexel from '../../framework';
import { isUserId } from '../../shared/peerIds';
import ContactEditor from './ContactEditor';
import ChatEditor from './chat/ChatEditor';
import type { ManagementScreenProps } from './screens';

/** Contacts have no other screen. */
const FirstScreen = (props: ManagementScreenProps) =>
  isUserId(props.chatId) ? <ContactEditor {...props} /> : <ChatEditor {...props} />;

export default FirstScreen;
