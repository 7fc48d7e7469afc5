import type { MessageFromServiceWorker, NotifiedMessage } from '../shared/serviceWorkerMessages';

declare const self: ServiceWorkerGlobalScope;

/** Clicked while no window was open. It is for the next one that is ready. */
let clickedMessage: NotifiedMessage | undefined;

/** Those of this worker's pages, beginning with the one that was used last. */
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

/** The page has come so far that it can take what was clicked before it was there. */
export async function welcomeWindow(client: WindowClient) {
  if (!clickedMessage) return;
  const message = clickedMessage;
  clickedMessage = undefined;
  await focusMessage(client, message);
}

/** Pages listen from their first script on, and the browser keeps what comes before. */
async function focusMessage(client: WindowClient, message: NotifiedMessage) {
  if (message.chatId) post(client, { type: 'focusMessage', payload: message });
  // Browsers allow it only for a moment after the click.
  if (!client.focused) await client.focus().catch(() => {});
}
