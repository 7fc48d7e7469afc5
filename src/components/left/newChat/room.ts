import '../../../actions/chats/creation';

export { default as InviteViaLinkModal } from './InviteViaLinkModal';
export { default as NewChat } from './NewChat';
