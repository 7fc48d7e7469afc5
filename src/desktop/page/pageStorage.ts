/** What a copy of the client needs to go on as the other one: its entries, and the account behind a passcode. */
export type PageStorage = { entries: [key: string, text: string][]; sealed: [address: string, base64: string][] };

// Both run in pages, where nothing of this module exists beside them.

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
