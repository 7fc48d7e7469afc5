import Vexel from '../../framework';
import { isUserId } from '../../shared/peerIds';
import ContactEditor from './ContactEditor';
import ChatEditor from './chat/ChatEditor';
import type { ManagementScreenProps } from './screens';

/** The first screen of the management. Contacts have no other screens. */
const FirstScreen = (props: ManagementScreenProps) =>
  isUserId(props.chatId) ? <ContactEditor {...props} /> : <ChatEditor {...props} />;

export default FirstScreen;
