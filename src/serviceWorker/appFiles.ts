import { APP_FILES_CACHE_PREFIX, LASTING_APP_FILES } from '../shared/appFiles';

const CACHE_NAME = `${APP_FILES_CACHE_PREFIX}-${__RELEASE_ID__}`;
const STEP_TIMEOUT_MS = 3000;

const PAGE_FILES = /\.(html|wasm)$/;

/** Those of the last release stay: its pages may still be open, and load some of their files only now. */
export async function forgetOldAppFiles() {
  const names = (await caches.keys()).filter((name) => name.startsWith(APP_FILES_CACHE_PREFIX) && name !== CACHE_NAME);
  await Promise.all(names.slice(0, -1).map((name) => caches.delete(name)));
}

/** Nothing for what is no file of the app: the browser then loads it as usual. */
export function answerAppFile(request: Request, scope: string): Promise<Response> | undefined {
  const { origin, pathname } = new URL(request.url);
  const { origin: appOrigin, pathname: rootPath } = new URL(scope);
  if (request.method !== 'GET' || origin !== appOrigin) return undefined;

  if (pathname === rootPath || PAGE_FILES.test(pathname)) return answerFromNetwork(request);
  return LASTING_APP_FILES.test(pathname) ? answerFromCache(request) : undefined;
}

async function answerFromNetwork(request: Request) {
  const response = await tryInTime(() => fetch(request));
  if (!response?.ok) return answerFromCache(request);

  void keep(request, response.clone());
  return response;
}

async function answerFromCache(request: Request) {
  // Servers say that a file may vary with who asks for it, which is always the page.
  const options = { cacheName: CACHE_NAME, ignoreVary: true };
  const found = await tryInTime(async () => ({ response: await caches.match(request, options) }));
  if (found?.response?.ok) return found.response;

  const response = await fetch(request).catch(() => Response.error());
  // A page of the last release asks for files that the server may not have any more.
  if (!response.ok) return (await tryInTime(() => caches.match(request, { ignoreVary: true }))) ?? response;
  if (found) void keep(request, response.clone());
  return response;
}

/** Waits for the whole file: a write that stands still would stop everybody who reads from the store. */
async function keep(request: Request, response: Response) {
  try {
    const body = await response.arrayBuffer();
    const cache = await caches.open(CACHE_NAME);
    await cache.put(request, new Response(body, response));
  } catch (error) {
    console.error(error);
  }
}

/** Gives nothing when the step fails or takes too long. */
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
