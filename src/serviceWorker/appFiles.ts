import { APP_FILES_CACHE_PREFIX, FIRST_SCRIPT, isPage, isRequestedFile, LASTING_APP_FILES } from '../shared/appFiles';

const CACHE_NAME = `${APP_FILES_CACHE_PREFIX}-${__RELEASE_ID__}`;
const STEP_TIMEOUT_MS = 3000;

const PAGE_FILES = /\.(html|wasm)$/;

/** Deletes the files of old releases, except the last one: its pages may still be open and need some of them. */
export async function forgetOldAppFiles() {
  const names = (await caches.keys()).filter((name) => name.startsWith(APP_FILES_CACHE_PREFIX) && name !== CACHE_NAME);
  await Promise.all(names.slice(0, -1).map((name) => caches.delete(name)));
}

/** Returns `undefined` if the request isn't for a file of the app. The browser then handles it. */
export function answerAppFile(request: Request, scope: string): Promise<Response> | undefined {
  const { origin, pathname } = new URL(request.url);
  const { origin: appOrigin, pathname: rootPath } = new URL(scope);
  if (request.method !== 'GET' || origin !== appOrigin) return undefined;

  if (pathname === rootPath || PAGE_FILES.test(pathname)) return answerFromNetwork(request);
  return LASTING_APP_FILES.test(pathname) ? answerFromCache(request) : undefined;
}

async function answerFromNetwork(request: Request) {
  // Many servers don't say how long the page is valid, and browsers then guess days. It would start the old release.
  const { url, redirect } = request;
  const response = await tryInTime(() => fetch(url, { cache: 'no-cache', redirect }));
  if (!response || !isRequestedFile(url, response)) return answerFromCache(request);

  void keep(request, response.clone());
  return response;
}

async function answerFromCache(request: Request) {
  // `ignoreVary`: servers send `Vary` headers, but all requests come from the client's own page.
  const options = { cacheName: CACHE_NAME, ignoreVary: true };
  const found = await tryInTime(async () => ({ response: await caches.match(request, options) }));
  if (found?.response && isRequestedFile(request.url, found.response)) return found.response;

  const response = await fetch(request).catch(() => Response.error());
  // The request may come from a page of the last release, whose files the server may have deleted.
  if (!isRequestedFile(request.url, response)) {
    return (await tryInTime(() => caches.match(request, { ignoreVary: true }))) ?? response;
  }
  if (found) void keep(request, response.clone());
  return response;
}

/** Stores a file once it has arrived completely. A write that waits for the network would block all reads. */
async function keep(request: Request, response: Response) {
  try {
    const body = await response.arrayBuffer();
    // Otherwise it may be the page of a proxy, which would then be the first page without a network.
    if (isPage(response) && !FIRST_SCRIPT.test(new TextDecoder().decode(body))) return;
    const cache = await caches.open(CACHE_NAME);
    await cache.put(request, new Response(body, response));
  } catch (error) {
    console.error(error);
  }
}

/** Returns `undefined` if the step fails or takes too long. */
async function tryInTime<Result>(step: () => Promise<Result>): Promise<Result | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_resolve, reject) => {
    timer = setTimeout(() => reject(new Error('TIMEOUT')), STEP_TIMEOUT_MS);
  });
  try {
    return await Promise.race([step(), timeout]);
  } catch (error) {
    console.error(error);
    return undefined;
  } finally {
    clearTimeout(timer);
  }
}
