/**
 * The data that moves from one copy of the client to the other: the entries of the local storage, and the encrypted
 * account of a locked screen.
 */
export type PageStorage = { entries: [key: string, text: string][]; sealed: [address: string, base64: string][] };

// The source of these functions is sent to the page, so they can't use anything else from this module.

export async function readPageStorage(cacheName: string): Promise<PageStorage> {
  const cache = (await caches.has(cacheName)) ? await caches.open(cacheName) : undefined;
  const sealed: PageStorage['sealed'] = [];
  for (const request of (await cache?.keys()) ?? []) {
    const bytes = new Uint8Array(await (await cache!.match(request))!.arrayBuffer());
    let text = '';
    for (const byte of bytes) text += String.fromCharCode(byte);
    sealed.push([request.url, btoa(text)]);
  }
  return { entries: Object.entries(localStorage), sealed };
}

export async function writePageStorage(cacheName: string, { entries, sealed }: PageStorage) {
  localStorage.clear();
  for (const [key, text] of entries) localStorage.setItem(key, text);

  await caches.delete(cacheName);
  if (!sealed.length) return;
  const cache = await caches.open(cacheName);
  for (const [address, base64] of sealed) {
    const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
    await cache.put(address, new Response(bytes));
  }
}
