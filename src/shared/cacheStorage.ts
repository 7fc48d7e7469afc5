import { CACHE_KEY_BASE_URL, IS_DESKTOP_BUILD } from './constants';

// Import this module as a namespace: `cacheApi.fetch`, `cacheApi.save`.

/** The form in which `fetch` returns the content of an entry. */
export enum Type {
  Text = 0,
  Blob = 1,
  Json = 2,
  ArrayBuffer = 3,
}

type CachedResponse = {
  headers: { get(name: string): string | null };
  text(): Promise<string>;
  json(): Promise<unknown>;
  blob(): Promise<Blob>;
  arrayBuffer(): Promise<ArrayBuffer>;
};
type Cache = {
  match(address: string): Promise<CachedResponse | undefined>;
  put(address: string, response: CachedResponse): Promise<void>;
  delete(address: string): Promise<boolean>;
};
type CacheStorage = {
  has(name: string): Promise<boolean>;
  open(name: string): Promise<Cache>;
  delete(name: string): Promise<boolean>;
};

declare const Response: new (body: string | Blob | ArrayBuffer) => CachedResponse;

type CachedValues = {
  [Type.Text]: string;
  [Type.Blob]: Blob;
  [Type.Json]: unknown;
  [Type.ArrayBuffer]: ArrayBuffer;
};

/**
 * Some private windows and all runtimes outside of browsers have no
 * `caches`. Then, `fetch` finds nothing, and `save` does nothing.
 */
const getCaches = () => (globalThis as { caches?: CacheStorage }).caches;

let isSupported: Promise<boolean> | undefined;

/** Some browsers have the API, but every call of it fails. */
export function isCacheApiSupported(): Promise<boolean> {
  isSupported ??= (async () => {
    const caches = getCaches();
    if (!caches) return false;
    try {
      await caches.has('test');
      return true;
    } catch {
      return false;
    }
  })();
  return isSupported;
}

/**
 * Returns the same name in every thread, so that each finds what another one has saved. The key of a web document
 * contains an address from its sender, which is escaped: with "/../" in it, it could lead to the entry of another file.
 */
function getCacheEntryUrl(key: string): string {
  const name = key.startsWith('webDocument:') ? encodeURIComponent(key) : key.replaceAll(':', '_');
  return IS_DESKTOP_BUILD ? `${CACHE_KEY_BASE_URL}/${name}` : name;
}

/** Returns nothing if the entry is missing, and rejects if it can't be read. */
export async function find<ReadType extends Type>(
  storeName: string,
  key: string,
  type: ReadType,
): Promise<CachedValues[ReadType] | undefined> {
  const cache = await getCaches()?.open(storeName);
  const response = await cache?.match(getCacheEntryUrl(key));
  return response && ((await read(response, key, type)) as CachedValues[ReadType] | undefined);
}

/** Returns nothing if the entry is missing or can't be read. The caller then loads the file again. */
export async function fetch<ReadType extends Type>(storeName: string, key: string, type: ReadType) {
  try {
    return await find(storeName, key, type);
  } catch (error) {
    console.warn(error);
    return undefined;
  }
}

async function read(response: CachedResponse, key: string, type: Type) {
  switch (type) {
    case Type.Text:
      return response.text();
    case Type.Json:
      return response.json();
    case Type.ArrayBuffer:
      return response.arrayBuffer();
    case Type.Blob: {
      const contentType = response.headers.get('Content-Type') ?? '';
      // An avatar is always a picture. A text is an error message that was saved by mistake.
      if (key.startsWith('avatar') && contentType.startsWith('text')) return undefined;

      const blob = await response.blob();
      return blob.type ? blob : blob.slice(0, blob.size, contentType);
    }
    default:
      return undefined;
  }
}

export async function save(storeName: string, key: string, value: unknown): Promise<boolean> {
  try {
    const cache = await getCaches()?.open(storeName);
    if (!cache) return false;
    await cache.put(getCacheEntryUrl(key), new Response(isBody(value) ? value : JSON.stringify(value)));
    return true;
  } catch (error) {
    console.warn(error);
    return false;
  }
}

function isBody(value: unknown): value is string | Blob | ArrayBuffer {
  return typeof value === 'string' || value instanceof Blob || value instanceof ArrayBuffer;
}

export async function remove(storeName: string, key: string): Promise<boolean | undefined> {
  try {
    const cache = await getCaches()?.open(storeName);
    return await cache?.delete(getCacheEntryUrl(key));
  } catch (error) {
    console.warn(error);
    return undefined;
  }
}

/** Rejects if the browser can't tell. */
export const has = async (storeName: string) => Boolean(await getCaches()?.has(storeName));

export async function clear(storeName: string): Promise<boolean | undefined> {
  try {
    return await getCaches()?.delete(storeName);
  } catch (error) {
    console.warn(error);
    return undefined;
  }
}
