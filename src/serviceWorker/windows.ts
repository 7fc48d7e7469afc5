import type { MessageFromServiceWorker, NotifiedMessage } from '../shared/serviceWorkerMessages';

declare const self: ServiceWorkerGlobalScope;

/** The message of a notification that was clicked while no window was open. The next window opens it. */
let clickedMessage: NotifiedMessage | undefined;

/** Lists the windows of the client, the last used one first. */
function listWindows() {
  return self.clients.matchAll({ type: 'window' });
}

export function post(client: Client, message: MessageFromServiceWorker) {
  client.postMessage(message);
}

export async function askForSound(id: string) {
  const [client] = await listWindows();
  if (client) post(client, { type: 'playNotificationSound', payload: { id } });
}

export async function openMessage(message: NotifiedMessage) {
  const windows = await listWindows();
  if (windows.length) {
    await Promise.all(windows.map((client) => focusMessage(client, message)));
    return;
  }
  clickedMessage = message;
  await self.clients.openWindow(self.registration.scope).catch(() => {});
}

/** Called when the client in a new window is ready. Opens the message that was clicked before. */
export async function welcomeWindow(client: WindowClient) {
  if (!clickedMessage) return;
  const message = clickedMessage;
  clickedMessage = undefined;
  await focusMessage(client, message);
}

/** Opens a message in a window. A page that is still loading gets it later: it listens from its first script on. */
async function focusMessage(client: WindowClient, message: NotifiedMessage) {
  if (message.chatId) post(client, { type: 'focusMessage', payload: message });
  // Fails if the click was too long ago.
  if (!client.focused) await client.focus().catch(() => {});
}
