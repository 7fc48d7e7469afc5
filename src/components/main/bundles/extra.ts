// Screens and dialogs of this bundle. Each must be exported under its own name.

export { default as ArchivedChats } from '../../left/ArchivedChats';
export { default as DeleteMessageModal } from '../../middle/dialogs/DeleteMessageModal';
export { default as SeenByModal } from '../../middle/dialogs/SeenByModal';
export { default as MessageSelectToolbar } from '../../middle/footer/MessageSelectToolbar';
export { default as ContextMenuContainer } from '../../middle/message/menu/ContextMenuContainer';
export { default as SponsoredMessageContextMenuContainer } from '../../middle/message/menu/SponsoredMessageContextMenuContainer';
export { default as AboutAdsModal } from '../../middle/messageList/sponsored/AboutAdsModal';
export { default as Dialogs } from '../../modals/Dialogs';
export { default as DraftRecipientPicker } from '../../modals/DraftRecipientPicker';
export { default as ForwardRecipientPicker } from '../../modals/ForwardRecipientPicker';
export { default as Notifications } from '../../modals/Notifications';
export { default as SafeLinkModal } from '../../modals/SafeLinkModal';
