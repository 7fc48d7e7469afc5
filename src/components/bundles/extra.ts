// Screens and modals that load with this bundle: export each under its name.

export { default as ArchivedChats } from '../left/ArchivedChats';
export { default as Dialogs } from '../modals/Dialogs';
export { default as Notifications } from '../modals/Notifications';
export { default as Settings } from '../settings/Settings';
