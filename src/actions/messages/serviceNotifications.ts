import { addActionHandler } from '../../global';
import { selectChat } from '../../global/selectors';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppMessage } from '../../shared/types';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Creates a note that only exists in the service chat of this device. */
    createServiceNotification: {
      message: AppMessage;
      /** The version of the app, if the note is about its news. */
      version?: string;
    };
  }
}

const MAX_KEPT_NOTES = 1000;
const NOTES_PER_MESSAGE = 1000;

addActionHandler('createServiceNotification', (global, actions, { message, version }) => {
  const chatId = SERVICE_NOTIFICATIONS_USER_ID;
  const notes = global.serviceNotifications;
  const lastId = Math.max(selectChat(global, chatId)?.lastMessage?.id ?? 0, ...notes.map(({ id }) => id));
  // The id is between the server's last message and the next one.
  const id = Math.round(lastId * NOTES_PER_MESSAGE + 1) / NOTES_PER_MESSAGE;
  const note = { ...message, id, chatId, previousLocalId: message.id };

  actions.apiUpdate({ '@type': 'newMessage', id, chatId, message: note });
  return {
    ...global,
    serviceNotifications: [...notes.slice(-MAX_KEPT_NOTES), { id, message: note, version, isUnread: true }],
  };
});
