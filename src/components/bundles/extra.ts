// Screens and modals that load with this bundle: export each under its name.

export { default as AttachmentModal } from '../composer/attachments/AttachmentModal';
export { default as DropArea } from '../composer/attachments/DropArea';
export { default as ArchivedChats } from '../left/ArchivedChats';
export { default as MessageSelectToolbar } from '../middle/MessageSelectToolbar';
export { default as ContextMenuContainer } from '../middle/message/menu/ContextMenuContainer';
export { default as SponsoredMessageContextMenuContainer } from '../middle/message/menu/SponsoredMessageContextMenuContainer';
export { default as CalendarModal } from '../modals/calendar/CalendarModal';
export { default as HistoryCalendar } from '../modals/calendar/HistoryCalendar';
export { default as DeleteMessageModal } from '../modals/DeleteMessageModal';
export { default as Dialogs } from '../modals/Dialogs';
export { default as DraftRecipientPicker } from '../modals/DraftRecipientPicker';
export { default as ForwardRecipientPicker } from '../modals/ForwardRecipientPicker';
export { default as Notifications } from '../modals/Notifications';
export { default as SafeLinkModal } from '../modals/SafeLinkModal';
export { default as SeenByModal } from '../modals/SeenByModal';
export { default as Settings } from '../settings/Settings';
