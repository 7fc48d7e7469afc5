import type { SharedContent } from '../shared/serviceWorkerMessages';
import { post } from './windows';

declare const self: ServiceWorkerGlobalScope;

/** Other apps share content by opening the client with a form. Returns `undefined` for other requests. */
export function answerShare(event: FetchEvent): Promise<Response> | undefined {
  return event.request.url.startsWith(`${self.registration.scope}share/`) ? takeShare(event) : undefined;
}

async function takeShare(event: FetchEvent) {
  const { request, resultingClientId } = event;
  const content = request.method === 'POST' ? await readForm(request) : undefined;
  // Without `waitUntil`, the browser could stop this worker, with the files, before the page has loaded.
  if (content) event.waitUntil(handOver(content, resultingClientId));
  return Response.redirect('.');
}

async function readForm(request: Request): Promise<SharedContent | undefined> {
  try {
    const form = await request.formData();
    const readText = (name: string) => form.get(name)?.toString();
    const files = form.getAll('files').filter((value) => typeof value !== 'string');
    const content = { title: readText('title'), text: readText('text'), url: readText('url'), files };
    return content.title || content.text || content.url || files.length ? content : undefined;
  } catch (error) {
    console.warn('[SHARE] Failed to parse input data', error);
    return undefined;
  }
}

/** Waits for the new window, which the browser returns when its page begins to load. */
async function handOver(content: SharedContent, clientId: string) {
  const client = await self.clients.get(clientId);
  if (client) post(client, { type: 'share', payload: content });
}
